/*
 * Checks the slideshow against stubbed services, with time and layout under the control of the
 * test. The open function builds the component and returns helpers that answer a chosen request
 * and read pictures, dots and arrows. Requests are subjects, so that a test can let them succeed,
 * fail or overtake each other. Timers are faked, and change detection has to run after each step,
 * because the effect that sets the next timer runs with it.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import type { SliderContent } from '~/models/api/content-server-messages';
import { SlideshowContext } from '~/models/editorial/slideshow-context';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { PlatformInfo } from '~/services/device/platform-info';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { StackView } from '~/services/ui/navigation/stack-view';
import { SlideshowComponent } from './slideshow';

/**
 * Width given to the track. Slides are placed at multiples of it, so the third one, index 2,
 * starts at 780.
 */
const WIDTH = 390;
/**
 * The spaces around the type are there to show that it is trimmed before it is followed. The
 * second slide has no link.
 */
const two = [
  { img_smartphone_b64: 'a.svg', deeplink_type: ' external ', deeplink_params: 'x' },
  { img_smartphone_b64: 'b.svg' },
];

describe('SlideshowComponent', () => {
  // One subject per request, in the order in which they were asked for.
  let answers: Subject<SliderContent>[];
  const taps: string[] = [];
  const shown = signal(true);
  const isAnonymousUser = vi.fn(() => true);

  // Resets what the tests share, then builds the component. A test that calls it a second time
  // must reset the TestBed in between, as a module in use can't be configured again.
  function open(inputs: { context?: SlideshowContext; hideIfEmpty?: boolean } = {}) {
    answers = [];
    taps.length = 0;
    shown.set(true);
    const ask = () => {
      answers.push(new Subject());
      return answers[answers.length - 1];
    };
    // Only the home and the partners content are stubbed, so other contexts can't be opened here.
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: PlatformInfo, useValue: { isTablet: false } },
        { provide: StackView, useValue: { shown } },
        { provide: EditorialSvc, useValue: { getHomeSliderContent: ask, getPartnersSliderContent: ask } },
        { provide: AnalyticsSvc, useValue: { trackEventHomeClick: (action: string) => taps.push(action) } },
        {
          provide: EditorialCtaRule,
          useValue: { followForCustomer: (action: object) => taps.push(JSON.stringify(action)) },
        },
        {
          provide: AuthSvc,
          useValue: { isAnonymousUser, isCustomerLogged: () => false, currentInfo: { Agent: null } },
        },
      ],
    });
    const fixture = TestBed.createComponent(SlideshowComponent);
    // Inputs have to be set before the first change detection, since ngOnInit picks the content by
    // them.
    Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    fixture.detectChanges();
    const view = fixture.nativeElement as HTMLElement;
    const track = view.querySelector<HTMLElement>('.slides')!;
    Object.defineProperty(track, 'clientWidth', { value: WIDTH });
    // Scrolls at once and sends the scroll event itself, so that the component learns its new
    // position within the same step.
    track.scrollTo = (({ left = 0 }: ScrollToOptions) => {
      track.scrollLeft = left;
      track.dispatchEvent(new Event('scroll'));
      fixture.detectChanges();
    }) as typeof track.scrollTo;
    const pictures = () => [...view.querySelectorAll('img')].map((image) => image.getAttribute('src'));
    // Answers the newest request unless another index is given. Positions are set after rendering,
    // when the slides exist, and stay configurable because a later answer may keep the same
    // elements.
    const answer = (content: SliderContent, call = answers.length - 1) => {
      answers[call].next(content);
      answers[call].complete();
      fixture.detectChanges();
      [...track.children].forEach((slide, index) =>
        Object.defineProperty(slide, 'offsetLeft', { value: index * WIDTH, configurable: true }),
      );
    };
    const current = () => [...view.querySelectorAll('.dots i')].findIndex((dot) => dot.className === 'current');
    const arrows = () => [...view.querySelectorAll<HTMLElement>('.arrow:not(.away)')];
    return { fixture, view, pictures, answer, current, arrows };
  }

  // Before any component exists, so that its timers are the fake ones too.
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('shows the slides for whoever has logged in before they come', () => {
    const { pictures, answer } = open();
    // Set after the request has gone out: the slide for loyalty customers appears only if the
    // audience is determined when the answer comes.
    isAnonymousUser.mockReturnValueOnce(false);
    answer({ slides: [{ img_smartphone_b64: 'c.svg', restrictions: ['loyalty'] }] });
    expect(pictures()).toEqual(['c.svg']);
  });

  it('shows the slides for whoever reads, its own picture without any, or nothing at all', () => {
    const forCustomers = { img_smartphone_b64: 'c.svg', restrictions: ['loyalty'] };
    const { pictures, answer } = open();
    const own = pictures();
    expect(own).toHaveLength(1);
    // The restricted slide is dropped for an anonymous reader, the two without restrictions
    // remain.
    answer({ slides: [forCustomers, ...two] });
    expect(pictures()).toEqual(['a.svg', 'b.svg']);

    TestBed.resetTestingModule();
    const other = open();
    other.answer({ slides: [forCustomers] });
    expect(other.pictures()).toEqual(own);

    TestBed.resetTestingModule();
    // With hideIfEmpty nothing stands in for the filtered slides, and the component hides itself
    // instead of showing its own picture.
    const hidden = open({ context: SlideshowContext.Partners, hideIfEmpty: true });
    expect(hidden.view.querySelector('.partners-ctx.has-header:not(.hide)')).not.toBeNull();
    hidden.answer({ slides: [forCustomers] });
    expect(hidden.view.querySelector('.hide')).not.toBeNull();
  });

  // 500 is raised to the minimum of 2000, the text '8000' is read as a number, and without a speed
  // the pictures never move, which null stands for.
  it.each([
    [500, 2000],
    ['8000', 8000],
    [undefined, null],
  ])('with speed %s moves on after %s ms, up to the last slide and only while it is seen', (speed, pause) => {
    const { fixture, answer, current } = open();
    // Three slides, so the last index is 2.
    answer({ speed, slides: [...two, ...two.slice(1)] });
    const wait = (time: number) => {
      vi.advanceTimersByTime(time);
      fixture.detectChanges();
    };
    if (pause === null) {
      wait(60_000);
      expect(current()).toBe(0);
      return;
    }
    wait(pause - 1);
    expect(current()).toBe(0);
    wait(1);
    expect(current()).toBe(1);
    // While the view is hidden three pauses pass without a step.
    shown.set(false);
    fixture.detectChanges();
    wait(3 * pause);
    expect(current()).toBe(1);
    shown.set(true);
    fixture.detectChanges();
    // One pause leads from 1 to 2. The further three change nothing, as there is no slide 3.
    wait(pause);
    wait(3 * pause);
    expect(current()).toBe(2);
  });

  it('follows a tap, and has arrows only where there is more', () => {
    const { view, answer, arrows, current } = open();
    // The built-in picture has no link, so a tap on it does nothing.
    view.querySelector('img')!.click();
    expect(taps).toEqual([]);
    answer({ slides: two });
    view.querySelector<HTMLElement>('.slides button')!.click();
    expect(taps).toEqual(['Hero', JSON.stringify({ deeplink_type: 'external', deeplink_params: 'x' })]);

    expect(arrows()).toHaveLength(1);
    arrows()[0].click();
    expect(current()).toBe(1);
    expect(arrows()).toHaveLength(1);
    arrows()[0].click();
    expect(current()).toBe(0);
  });

  it('stays still once it was touched, and keeps the focus where an arrow has led to the end', () => {
    const { fixture, view, answer, current } = open();
    answer({ speed: 2000, slides: [...two, ...two] });
    view.querySelector('.frame')!.dispatchEvent(new Event('pointerdown'));
    fixture.detectChanges();
    vi.advanceTimersByTime(60_000);
    expect(current()).toBe(0);

    const [, next] = view.querySelectorAll<HTMLElement>('.arrow');
    next.focus();
    // Four turns with four slides: the first three lead to index 3, the last finds no slide and
    // changes nothing. The arrow is marked as disabled by ARIA only, and so keeps the focus.
    for (let turns = 0; turns < 4; turns++) next.click();
    expect([current(), next.ariaDisabled, document.activeElement]).toEqual([3, 'true', next]);
  });

  it('loads again in another language, and keeps what it has when that fails', () => {
    const { fixture, pictures, answer, view } = open();
    answer({ slides: two });
    TestBed.inject(TranslateService).use('en');
    fixture.detectChanges();
    expect(answers).toHaveLength(2);
    expect(view.querySelector('ion-spinner')).not.toBeNull();
    // The failed second request must take away the spinner and leave the slides of the first.
    answers[1].error(new Error('offline'));
    fixture.detectChanges();
    expect(pictures()).toEqual(['a.svg', 'b.svg']);
    expect(view.querySelector('ion-spinner')).toBeNull();
  });

  it('shows its own picture in place of one that is missing or lost, and tries that but once', () => {
    const { pictures, answer, view } = open();
    const [own] = pictures();
    // Without a phone picture the tablet one is used, and a slide with neither has an empty
    // source.
    answer({ slides: [{ img_tablet_b64: 'tablet.svg' }, {}] });
    expect(pictures()).toEqual(['tablet.svg', '']);
    const [, second] = view.querySelectorAll('img');
    second.dispatchEvent(new Event('error'));
    expect(pictures()).toEqual(['tablet.svg', own]);
    // Watches the setter, as writing the same source again could raise the error event again
    // without end.
    const set = vi.spyOn(second, 'src', 'set');
    second.dispatchEvent(new Event('error'));
    expect(set).not.toHaveBeenCalled();
  });

  it('drops an answer that comes after that of a later request', () => {
    const { pictures, answer } = open();
    TestBed.inject(TranslateService).use('en');
    // The second request is answered first. The late answer of the first would leave only 'b.svg'.
    answer({ slides: two }, 1);
    answer({ slides: two.slice(1) }, 0);
    expect(pictures()).toEqual(['a.svg', 'b.svg']);
  });
});
