import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { LoyaltyHistoryFilter } from '~/models/loyalty/loyalty-history-filter';
import { LoyaltyPointsRequest } from '~/models/loyalty/loyalty-points-request';
import { LoyaltyTransactionType } from '~/models/loyalty/loyalty-transaction-type';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { LoyaltyHistoryFilterContent } from './loyalty-history-filter-content';

describe('LoyaltyHistoryFilterContent', () => {
  const close = vi.fn<(filter: LoyaltyHistoryFilter) => void>();

  beforeEach(() => vi.useFakeTimers({ now: new Date(2027, 2, 10, 15), toFake: ['Date'] }));
  afterEach(() => void vi.useRealTimers());

  async function open(filters?: LoyaltyHistoryFilter) {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: OpenWindow, useValue: { close } }],
    });
    const fixture = TestBed.createComponent(LoyaltyHistoryFilterContent);
    if (filters) fixture.componentRef.setInput('params', { filters });
    await fixture.whenStable();
    const all = <Found extends Element>(selector: string) => [
      ...(fixture.nativeElement as HTMLElement).querySelectorAll<Found>(selector),
    ];
    const days = () => all<HTMLInputElement>('input');
    return {
      days,
      type: async (position: number, day: string) => {
        days()[position].value = day;
        days()[position].dispatchEvent(new Event('change'));
        days()[position].dispatchEvent(new Event('blur'));
        await fixture.whenStable();
      },
      tap: async (selector: string) => {
        all(selector)[0].dispatchEvent(new Event('click'));
        await fixture.whenStable();
      },
      choose: (value: LoyaltyTransactionType) =>
        all('ion-segment')[0].dispatchEvent(new CustomEvent('ionChange', { detail: { value } })),
    };
  }
  const APPLY = 'ion-footer ion-button';
  const CLOSE = 'tv-window-header ion-buttons[slot="end"] > button';

  it.each([
    ['2027-03-01', '2027-03-10'],
    ['2027-03-10', '2027-03-01'],
  ])('gives a period from the start of its first day to the end of today: %s, %s', async (from, to) => {
    const { type, tap, choose, days } = await open();
    await type(0, from);
    await type(1, to);
    expect(days().map(({ value }) => value)).toEqual([from, to]);
    choose(LoyaltyTransactionType.Debit);
    await tap(APPLY);
    const request = new LoyaltyPointsRequest();
    request.compose('1', close.mock.lastCall![0]);
    const at = (time: string) => `/Date(${Date.parse(`${time}+01:00`)}+0000)/`;
    expect(request.LoyaltyTransactionFilter).toEqual({
      TransactionStartDate: at('2027-03-01T00:00'),
      TransactionEndDate: at('2027-03-10T23:59'),
      TransactionsType: 0,
    });
    expect(days().map(({ min, max }) => [min, max])).toEqual([
      ['2022-03-10', '2027-03-10'],
      ['2022-03-10', '2027-03-10'],
    ]);
  });

  it('opened and closed is no change, and a day out of reach is none either', async () => {
    const filters = new LoyaltyHistoryFilter({
      dateRange: { from: new Date(2027, 1, 1), to: new Date(2027, 1, 8, 23, 59, 59, 999) },
      transactionType: LoyaltyTransactionType.Credit,
    });
    const { tap, type, days } = await open(filters);
    await type(0, '0002-02-03');
    await type(1, '2027-03-11');
    expect(days().map(({ value }) => value)).toEqual(['2027-02-01', '2027-02-08']);
    await tap(CLOSE);
    expect(LoyaltyHistoryFilter.AreEqual(close.mock.lastCall![0], filters)).toBe(true);

    await tap('tv-window-header ion-button');
    expect(days().map(({ value }) => value)).toEqual(['', '']);
    await tap(CLOSE);
    expect(close.mock.lastCall![0]).toEqual(new LoyaltyHistoryFilter());
  });
});
