import { startOfDay } from '~/models/common/days';
import { JourneySide } from '~/models/reference/journey-enums';

export interface SelectableDays {
  readonly first: Date;
  /** Without one there is no end. */
  readonly last: Date | null;
  /** The only days that count, where not all do. */
  readonly only?: readonly Date[] | null;
}

/** Why a day can't be picked. */
enum DayBlock {
  Past = 'PAST',
  NotOnSale = 'NOT_ON_SALE',
  NotCovered = 'NOT_COVERED',
}

/** What `days` says about each day. */
export function dayBlocks({ first, last, only }: SelectableDays): (day: Date) => DayBlock | null {
  const earliest = startOfDay(first);
  const latest = last && startOfDay(last);
  const covered = only && new Set(only.map((day) => startOfDay(day).getTime()));
  return (day) => {
    if (day < earliest) return DayBlock.Past;
    if (latest && day > latest) return DayBlock.NotOnSale;
    return !covered || covered.has(startOfDay(day).getTime()) ? null : DayBlock.NotCovered;
  };
}

export interface DayRange {
  readonly start: Date;
  readonly end: Date;
}

/** The range once a day is picked for one of its ends. A day before the start can only be a new start. */
export function pickInRange({ start, end }: DayRange, side: JourneySide, day: Date): DayRange {
  if (side === JourneySide.Inbound && day >= start) return { start, end: day };
  return { start: day, end: day > end ? day : end };
}
