import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { createSearchPanelData } from '~/models/booking/booking-state';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { Currency } from '~/models/common/currency';
import type { Carnet } from '~/models/shop/carnet';
import { createStation } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { findSearchProblems, renewDates, SearchField } from './search-problems';

const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });
const route = { dep: createStation('RMT'), arr: createStation('MC_') };

describeInEveryZone('a search form', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-10T22:30:00Z') }));
  afterEach(() => void vi.useRealTimers());

  it('names what is missing, from top to bottom', () => {
    const empty = { ...createSearchPanelData(), identity, paxs: { ...ONE_ADULT, adult: 0, child: 2 } };
    expect(findSearchProblems(empty)).toEqual([SearchField.Departure, SearchField.Arrival, SearchField.Passengers]);
    expect(findSearchProblems({ ...empty, route, paxs: { ...ONE_ADULT, adult: 0, senior: 1 } })).toEqual([]);
  });

  it('refuses a day that is over, but neither today here nor today in Italy', () => {
    const isRefused = (outbound: Date) =>
      findSearchProblems({ ...createSearchPanelData(), identity, route, dates: { outbound, inbound: null } }).length >
      0;
    const [here, italy] = [new Date(), new Date(2027, 5, 11)];
    expect([here, italy, new Date(2027, 5, 9)].map(isRefused)).toEqual([false, false, true]);
  });

  it('refuses a day on which the carnet that pays is not valid', () => {
    const asset = { carnetId: 'CRN', validDates: [new Date(2027, 5, 13)] } as unknown as Carnet;
    const onCarnet = new BookingIdentity({ ...identity, currency: Currency.Carnet, asset });
    const findProblems = (day: number) =>
      findSearchProblems({
        ...{ ...createSearchPanelData(), identity: onCarnet, route },
        dates: { outbound: new Date(2027, 5, day, 9), inbound: null },
      });
    expect([12, 13].map(findProblems)).toEqual([[SearchField.Dates], []]);
  });

  it('moves days that are over to the next ones of the carnet that pays', () => {
    const june = (date: number) => new Date(2027, 5, date);
    const renew = (inbound: Date | null) => renewDates({ outbound: june(9), inbound }, [june(9), june(13), june(14)]);
    expect([null, june(12), june(15)].map(renew)).toEqual([
      { outbound: june(13), inbound: null },
      { outbound: june(13), inbound: june(13) },
      { outbound: june(13), inbound: june(15) },
    ]);
  });
});
