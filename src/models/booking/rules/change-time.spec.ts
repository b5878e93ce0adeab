import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { JourneySide } from '~/models/reference/journey-enums';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { createTicket } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { readChangeTime } from './change-time';

const june = (date: number, hours = 0) => new Date(2026, 5, date, hours);
const journey = (key: string, depTime: Date, searchableDaysAmount: number) =>
  ({
    key,
    depTime,
    arrTime: new Date(depTime.getTime() + 3 * 3_600_000),
    changeTimeData: { searchableDaysAmount },
  }) as TicketJourney;

function read(key: string, daysOffered: number, currency = Currency.Euro) {
  const journeys = [journey('out', june(12, 9), daysOffered), journey('back', june(15, 18), daysOffered)];
  const asset = createTicket({
    journeyOut: journeys[0],
    journeyIn: journeys[1],
    getJourneys: () => journeys,
    getJourneySideByKey: (sellKey) => (sellKey === 'out' ? JourneySide.Outbound : JourneySide.Inbound),
    getDepartureDates: () => ({ outbound: journeys[0].depTime, inbound: journeys[1].depTime }),
  });
  const subIntent = SessionIntent.EditJourneyChangeTime;
  const assetParams = { sellKeys: [key], targetSides: [null] };
  return readChangeTime(
    new BookingIdentity({ intent: SessionIntent.EditJourney, subIntent, currency, asset, assetParams }),
  );
}

describeInEveryZone('The days to which a journey can be moved', () => {
  beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-09T22:30:00Z'), toFake: ['Date'] }));
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['its own day only', 'out', 0, 12, 12],
    ['some days before', 'out', 1, 11, 12],
    ['no day before today in Italy', 'out', 7, 10, 12],
    ['no day before the way there has ended', 'back', 7, 12, 15],
  ])('are %s', (_, key, offered, first, last) => {
    expect(read(key, offered)?.days).toEqual({ first: june(first), last: june(last) });
  });

  it('are not limited when points are paid, but still those of the journey', () => {
    expect(read('back', 7, Currency.LoyaltyPoint)).toMatchObject({
      journeySide: JourneySide.Inbound,
      searchRangeDate: { outbound: june(12, 9), inbound: june(15, 18) },
      days: { last: null },
    });
  });

  it('are none without a ticket', () => {
    expect(readChangeTime(new BookingIdentity({ intent: SessionIntent.BuyTicket }))).toBeNull();
  });
});
