import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { addDays, startOfDay } from '~/models/common/days';
import type { SelectableDays } from '~/models/booking/search/calendar-days';
import type { SearchDates } from '~/models/booking/search/route';
import type { LocalDateTime } from '~/models/common/date-helper';
import { DateHelper } from '~/models/common/date-helper';
import { JourneySide } from '~/models/reference/journey-enums';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';

/** The journey that is moved in time, and where to. */
export interface ChangeTimeSearch {
  readonly journeySide: JourneySide;
  /** The days on which the ticket's journeys leave. */
  readonly searchRangeDate: SearchDates;
  readonly days: SelectableDays;
}

/** Null when no ticket is changed. */
export function readChangeTime(identity: BookingIdentity): ChangeTimeSearch | null {
  const { ticket } = identity;
  const journey = ticket?.getJourneys().find(({ key }) => key === identity.assetParams?.sellKeys[0]);
  const journeySide = journey && ticket?.getJourneySideByKey(journey.key);
  if (!ticket || !journeySide) return null;
  const days = identity.isSessionEditJourneyChangeTime(Currency.Euro)
    ? getSelectableRange(ticket, journey, journeySide)
    : { first: DateHelper.NowInItaly(), last: null };
  return { journeySide, searchRangeDate: ticket.getDepartureDates(), days };
}

/** The journey's own day and some days before: never a later one, nor one before today or the way there. */
function getSelectableRange(ticket: Ticket, journey: TicketJourney, side: JourneySide): SelectableDays {
  const offered = journey.changeTimeData?.searchableDaysAmount ?? 0;
  const between = side === JourneySide.Inbound && ticket.journeyOut ? ticket.journeyOut.arrTime : null;
  const count = between ? Math.min(offered, countWholeDays(between, journey.depTime)) : offered;
  const last = startOfDay(journey.depTime);
  const [earliest, today] = [addDays(last, -count), startOfDay(DateHelper.NowInItaly())];
  return { first: earliest < today ? today : earliest, last };
}

/** By the clock: a day may have an hour more or less. */
function countWholeDays(from: LocalDateTime, until: LocalDateTime): number {
  const asUtc = (date: Date) => date.getTime() - date.getTimezoneOffset() * 60_000;
  return Math.floor((asUtc(until) - asUtc(from)) / 86_400_000);
}
