import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Language } from '~/config/language';
import { DateHelper } from '~/models/common/date-helper';
import { JourneySide } from '~/models/reference/journey-enums';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import type { DateSheetParams } from './date-sheet';
import { DateSheet } from './date-sheet';

const { Outbound, Inbound } = JourneySide;
const june = (date: number) => new Date(2026, 5, date);

describe('DateSheet', () => {
  const close = vi.fn();
  let showMonth: () => void;

  beforeEach(() => {
    close.mockClear();
    DateHelper.setLocale(Language.EN);
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(notify: (entries: object[]) => void) {
          showMonth = () => notify([{ isIntersecting: true }]);
        }
        observe = vi.fn();
        disconnect = vi.fn();
      },
    );
    Element.prototype.scrollIntoView = vi.fn();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: OpenWindow, useValue: { close } }],
    });
  });
  afterEach(() => {
    DateHelper.setLocale(Language.IT);
  });

  async function open(params: Partial<DateSheetParams>) {
    const fixture = TestBed.createComponent(DateSheet);
    const days = { first: june(10), last: new Date(2026, 8, 15) };
    fixture.componentRef.setInput('params', { days, range: {}, isRange: false, side: Outbound, ...params });
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const dayNamed = (name: string) => page.querySelector<HTMLElement>(`[aria-label^="${name}"]`);
    const act = async (action: () => void) => {
      action();
      await fixture.whenStable();
    };
    return {
      page,
      dayNamed,
      focused: () => page.querySelector('[tabindex="0"]')?.getAttribute('aria-label'),
      tap: (name: string) => act(() => dayNamed(name)!.click()),
      press: (key: string) =>
        act(() =>
          page.querySelector('[tabindex="0"]')!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true })),
        ),
      scroll: () => act(showMonth),
    };
  }

  it('closes with the single day that is tapped', async () => {
    const { tap } = await open({});
    await tap('Friday 12 June');
    expect(close.mock.calls).toEqual([[[june(12)]]]);
  });

  it.each<[string, JourneySide, string[], number[] | null]>([
    ['the return', Inbound, ['Saturday 20 June'], [12, 20]],
    ['another way out, the return stays open', Outbound, ['Sunday 14 June'], null],
    ['both, one after the other', Outbound, ['Sunday 14 June', 'Saturday 20 June'], [14, 20]],
    ['an earlier way out, then the return', Inbound, ['Thursday 11 June', 'Thursday 11 June'], [11, 11]],
  ])('of a range takes %s', async (_, side, taps, expected) => {
    const { tap } = await open({ isRange: true, side, range: { start: june(12), end: june(15) } });
    for (const name of taps) await tap(name);
    expect(close.mock.calls).toEqual(expected ? [[expected.map(june)]] : []);
  });

  it('takes days by the calendar, not by the hour', async () => {
    const morning = new Date(2026, 5, 12, 9, 30);
    const { tap } = await open({ isRange: true, side: Inbound, range: { start: morning, end: morning } });
    await tap('Friday 12 June');
    expect(close.mock.calls).toEqual([[[june(12), june(12)]]]);
  });

  it.each([
    ['a day on sale', june(12), 'false'],
    ['no day', undefined, 'true'],
    ['a day not on sale', new Date(2026, 9, 1), 'true'],
  ])('can be left with %s as it is', async (_, start, isDisabled) => {
    const { page } = await open({ range: { start } });
    const done = page.querySelector<HTMLElement & { disabled: boolean }>('tv-cta ion-button');
    expect(String(done?.disabled)).toBe(isDisabled);
  });

  it('says why a day can not be picked', async () => {
    const { page, dayNamed, tap } = await open({});
    expect(dayNamed('Tuesday 9 June')?.getAttribute('aria-disabled')).toBe('true');
    await tap('Tuesday 9 June');
    expect(page.querySelector('[role="status"]')?.textContent).toBe('Tuesday 9 June, BOOKING.CALENDAR.PAST');
    expect(close).not.toHaveBeenCalled();
  });

  it('is walked through by keys, within the days on sale', async () => {
    const { focused, press } = await open({ range: { start: june(12) } });
    const steps = {
      ArrowRight: 'Saturday 13 June',
      ArrowDown: 'Saturday 20 June',
      Home: 'Monday 15 June',
      ArrowLeft: 'Sunday 14 June',
      PageDown: 'Tuesday 14 July',
      End: 'Sunday 19 July',
      ArrowUp: 'Sunday 12 July',
      PageUp: 'Friday 12 June, Actions.from',
    };
    for (const [key, name] of Object.entries(steps)) {
      await press(key);
      expect([key, focused()]).toEqual([key, name]);
    }
    await press('PageUp');
    expect(focused()).toBe('Wednesday 10 June');
    for (let month = 0; month < 4; month++) await press('PageDown');
    expect(focused()).toBe('Tuesday 15 September');
  });

  it('adds months while the last one is in sight, to the last on sale', async () => {
    const { page, scroll } = await open({});
    const months = () => [...page.querySelectorAll('caption')].map((month) => month.textContent?.trim());
    expect(months()).toEqual(['June 2026']);
    await scroll();
    await scroll();
    expect(months()).toEqual(['June 2026', 'July 2026', 'August 2026', 'September 2026']);
  });
});
