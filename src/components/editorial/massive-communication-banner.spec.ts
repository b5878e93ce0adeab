/*
 * Checks when the banner appears, when an old message survives, and which language wins. The first
 * test swaps the stubbed answer and changes the language to force each new load; the second holds
 * two requests open and answers them in reverse. Just the interval timers are fake, which RxJS
 * uses for its delay, so whenStable can still settle on real ones.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { of, Subject, throwError } from 'rxjs';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { CacheSvc } from '~/services/api/cache-svc';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { MassiveCommunicationBannerComponent } from './massive-communication-banner';

describe('MassiveCommunicationBannerComponent', () => {
  afterEach(() => vi.useRealTimers());

  it('shows two seconds later what the operator says, and keeps it when there is nothing newer', async () => {
    // of RxJS alone
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const follow = vi.fn();
    // Read at each request; null makes the service fail.
    let answer: Partial<EditorialPage>[] | null = [
      { description: 'Strike', note: '<b>today</b>', deeplink_type: 'home' },
    ];
    await TestBed.configureTestingModule({
      imports: [MassiveCommunicationBannerComponent],
      providers: [
        provideTranslateService(),
        { provide: EditorialCtaRule, useValue: { follow } },
        {
          provide: EditorialSvc,
          useValue: { getEditorialContent: () => (answer ? of({ pages: answer }) : throwError(() => new Error())) },
        },
      ],
    }).compileComponents();
    const fixture = TestBed.createComponent(MassiveCommunicationBannerComponent);
    const view = fixture.nativeElement as HTMLElement;
    const textAfter = async (mSec: number) => {
      vi.advanceTimersByTime(mSec);
      await fixture.whenStable();
      return view.textContent?.trim();
    };
    // The cache has to be emptied before the language changes, or the new load could be served the
    // earlier answer. The wait covers the banner's pause.
    const inLanguage = (language: string, pages: Partial<EditorialPage>[] | null) => {
      answer = pages;
      TestBed.inject(CacheSvc).invalidate();
      TestBed.inject(TranslateService).use(language);
      return textAfter(2_000);
    };

    // 1,999 ms is still too early; the next single millisecond completes the pause.
    expect(await textAfter(1_999)).toBe('');
    expect(await textAfter(1)).toBe('Striketoday');
    view.querySelector('button')?.click();
    expect(follow).toHaveBeenCalledWith(expect.objectContaining({ deeplink_type: 'home' }));

    // The link leads to "home", a place in the app, so the button goes while the text stays.
    fixture.componentRef.setInput('externalOnly', true);
    await fixture.whenStable();
    expect(view.querySelector('button')).toBeNull();
    await inLanguage('it', [{ description: 'Strike', note: 'today', deeplink_type: 'External' }]);
    expect(view.querySelector('button')).not.toBeNull();

    // Neither a failure nor an empty list of pages takes the message away.
    expect(await inLanguage('en', null)).toBe('Striketoday');
    expect(await inLanguage('it', [])).toBe('Striketoday');
    expect(await inLanguage('en', [{ note: 'Works' }])).toBe('Works');
    // This page has a note but no description and no link, so heading and button are both missing.
    expect(view.querySelector('button, h1')).toBeNull();
    // A page without either text does replace the old one, and so clears the banner.
    expect(await inLanguage('it', [{ contents: [] }])).toBe('');
  });

  it('keeps the language that was chosen last, whichever answer comes last', async () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const answers: Subject<object>[] = [];
    // Returns the Subject it has just added: index 0 belongs to the first load, index 1 to the
    // change to "en".
    const getEditorialContent = () => answers[answers.push(new Subject()) - 1];
    await TestBed.configureTestingModule({
      imports: [MassiveCommunicationBannerComponent],
      providers: [
        provideTranslateService(),
        { provide: EditorialCtaRule, useValue: {} },
        { provide: EditorialSvc, useValue: { getEditorialContent } },
      ],
    }).compileComponents();
    const fixture = TestBed.createComponent(MassiveCommunicationBannerComponent);
    TestBed.inject(TranslateService).use('en');
    answers[1].next({ pages: [{ note: 'Strike' }] });
    // The older request answers last; without the ranking by request it would overwrite "Strike".
    answers[0].next({ pages: [{ note: 'Sciopero' }] });
    vi.advanceTimersByTime(2_000);
    await fixture.whenStable();
    expect((fixture.nativeElement as HTMLElement).textContent).toContain('Strike');
  });
});
