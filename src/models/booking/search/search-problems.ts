import type { BookingState } from '~/models/booking/booking-state';
import { findFirstDay, startOfDay } from '~/models/common/days';
import { DateHelper } from '~/models/common/date-helper';
import type { SearchDates } from './route';

/** The fields of the search form, from top to bottom. */
export enum SearchField {
  Departure = 'DEPARTURE',
  Arrival = 'ARRIVAL',
  Dates = 'DATES',
  Passengers = 'PASSENGERS',
  Promocode = 'PROMOCODE',
}

/** The fields of which the choice keeps a search from starting. */
export function findSearchProblems({
  identity,
  route,
  dates,
  paxs,
}: Pick<BookingState, 'identity' | 'route' | 'dates' | 'paxs'>): SearchField[] {
  const problems: [SearchField, boolean][] = [
    [SearchField.Departure, !route.dep],
    [SearchField.Arrival, !route.arr],
    [SearchField.Dates, isPast(dates.outbound) || !isCovered(dates.outbound, identity.carnet?.validDates)],
    [SearchField.Passengers, paxs.adult + paxs.senior + paxs.young === 0],
  ];
  return problems.filter(([, isWrong]) => isWrong).map(([field]) => field);
}

/** Both here and in Italy: near midnight, one of them is already a day ahead. */
function isPast(day: Date): boolean {
  const today = Math.min(Date.now(), DateHelper.NowInItaly().getTime());
  return day < startOfDay(new Date(today));
}

/** The carnet that pays has only some days. */
const isCovered = (day: Date, validDates?: readonly Date[]): boolean =>
  !validDates || validDates.some((valid) => startOfDay(valid).getTime() === startOfDay(day).getTime());

/**
 * For a new search. The app may have lain open overnight since the days were chosen: those that are over become today or,
 * where a carnet pays, its next day.
 */
export function renewDates({ outbound, inbound }: SearchDates, validDates?: readonly Date[]): SearchDates {
  if (!isPast(outbound)) return { outbound, inbound };
  const next = findFirstDay(validDates);
  return { outbound: next, inbound: inbound && inbound < next ? next : inbound };
}
