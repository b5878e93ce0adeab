import type { BackEndDate } from '~/models/api/booking-records';
import { DateHelper } from '~/models/common/date-helper';
import type { LocalDateTime } from '~/models/common/date-helper';

const instantOf = (date: BackEndDate) => DateHelper.JsonToDate(date) ?? new Date(NaN);

/** The time on Italy's clocks; an invalid date for none. */
export const readTime = (date: BackEndDate): LocalDateTime => DateHelper.JsonToDate(date, true) ?? new Date(NaN);

/** Counted between instants: the clocks of Italy or of the device may change on the way. */
export const readMinutes = (from: BackEndDate, to: BackEndDate): number =>
  (instantOf(to).getTime() - instantOf(from).getTime()) / 60_000;

/** "2h 5m" */
export const readDuration = (from: BackEndDate, to: BackEndDate): string =>
  DateHelper.getDuration(instantOf(to), instantOf(from));
