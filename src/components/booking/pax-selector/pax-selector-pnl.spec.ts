import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { StationClass } from '~/models/reference/station';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { Windows } from '~/services/ui/overlays/windows';
import { createStation } from '~/testing/booking-fixtures';
import type { PaxSearchForm } from './pax-selector-pnl';
import { PaxSelectorPnlComponent } from './pax-selector-pnl';

const route = { stationFrom: createStation('RMT'), stationTo: createStation('MC_') };

describe('PaxSelectorPnlComponent', () => {
  let answer: JourneyPaxs | undefined;
  const showToast = vi.fn();
  const open = vi.fn((..._args: unknown[]) => Promise.resolve({ willClose: Promise.resolve(answer) }));

  beforeEach(() => {
    answer = undefined;
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AlertUI, useValue: { showToast } },
        { provide: Windows, useValue: { open } },
      ],
    });
  });

  function show(paxs: Partial<JourneyPaxs>, inputs: object = route) {
    const fixture = TestBed.createComponent(PaxSelectorPnlComponent);
    for (const [name, value] of Object.entries({ paxsData: paxs, ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    fixture.detectChanges();
    const given: JourneyPaxs[] = [];
    fixture.componentInstance.update.subscribe(({ payload }) => given.push(payload));
    const page = fixture.nativeElement as HTMLElement;
    const [minus, plus] = page.querySelectorAll<HTMLElement>('stepper-button button');
    const lines = [...page.querySelectorAll('.row > span')].map((line) =>
      line.textContent?.trim().replace(/\s+/g, ' '),
    );
    return { panel: fixture.componentInstance, page, minus, plus, lines, given };
  }

  it.each<[string, Partial<JourneyPaxs>, Partial<JourneyPaxs>[]]>([
    ['below the limit', { adult: 8 }, [{ adult: 7 }, { adult: 9 }]],
    ['at the limit', { adult: 9 }, [{ adult: 8 }]],
    ['up to it with others', { adult: 5, senior: 4 }, [{ adult: 4, senior: 4 }]],
    ['in place of a child', { adult: 8, child: 1 }, [{ adult: 7, child: 1 }, { adult: 9 }]],
    [
      'the last one takes children and dogs along',
      { adult: 1, child: 1, pet: 1 },
      [{ adult: 0 }, { adult: 2, child: 1, pet: 1 }],
    ],
  ])('counts adults: %s', (_, paxs, expected) => {
    const { minus, plus, given } = show(paxs);
    minus.click();
    plus.click();
    expect(given).toEqual(expected.map((counts) => ({ ...ONE_ADULT, ...counts })));
    expect(plus.getAttribute('aria-disabled')).toBe(String(expected.length === 1));
  });

  it.each([
    [{ adult: 1, pet: 1 }, ['1 BOOKING.ADT.one', 'BOOKING.SEARCH.MORE_PAXS']],
    [{ adult: 2, infant: 1 }, ['2 BOOKING.ADT.more', '1 BOOKING.PAX.one']],
    [{ adult: 0, young: 1, senior: 1, child: 1 }, ['0 BOOKING.ADT.more', '3 BOOKING.PAX.more']],
  ])('tells who travels: %o', (paxs, expected) => {
    expect(show(paxs).lines).toEqual(expected);
  });

  it('asks for the route first, also at the limit', async () => {
    const { panel, plus, given } = show({ adult: 9 }, { stationFrom: route.stationFrom });
    plus.click();
    await panel.openDetails();
    expect(showToast).toHaveBeenCalledTimes(2);
    expect([open.mock.calls, given]).toEqual([[], []]);
  });

  it.each<[string, PaxSearchForm['value'], boolean]>([
    ['at public fares', { employeeOfferType: '-1', loyaltySelected: false }, true],
    ['on a staff offer, the first of which is 0', { employeeOfferType: '0' }, false],
    ['for points', { employeeOfferType: -1, loyaltySelected: true }, false],
    ['on a carnet', { isBuyWithCarnet: true }, false],
  ])('%s: dogs may come along: %o %s', async (_, value, isPetSelectable) => {
    const stationTo = createStation('CTZ', StationClass.BUS);
    await show({ adult: 1 }, { ...route, stationTo, searchFormRef: { value } }).panel.openDetails();
    expect(open.mock.calls[0][1]).toEqual({
      paxs: ONE_ADULT,
      isPetSelectable,
      isWhitelabelCtx: false,
      isTrainAndBus: true,
    });
  });

  it('passes on what the window gives, once for a double tap, and nothing when it was left', async () => {
    answer = { ...ONE_ADULT, child: 2, assignedByMap: true, passengers: [{} as never] };
    const { panel, given } = show({ adult: 1 });
    await Promise.all([panel.openDetails(), panel.openDetails()]);
    answer = undefined;
    await panel.openDetails();
    expect(given).toEqual([{ ...ONE_ADULT, child: 2, assignedByMap: true }]);
  });
});
