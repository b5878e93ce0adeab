import { startOfDay } from '../../src/models/booking/search/calendar-days';
import type { LocalDateTime } from '../../src/models/common/date-helper';
import { DateHelper } from '../../src/models/common/date-helper';

/** The operator's clock. It follows the real one until a test stops it or moves it on. */
export class Clock {
  #read = () => Date.now();

  now(): Date {
    return new Date(this.#read());
  }

  italy(): LocalDateTime {
    return inItaly(this.#read());
  }

  stopAt(moment: Date | string): void {
    const stopped = new Date(moment).getTime();
    this.#read = () => stopped;
  }

  advance(milliseconds: number): void {
    const read = this.#read;
    this.#read = () => read() + milliseconds;
  }

  followRealTime(): void {
    this.#read = () => Date.now();
  }
}

/** What Italy's clocks show at the moment: all days and train times are counted by them. */
export const inItaly = (moment: number): LocalDateTime => DateHelper.maintainItalyHHmmssInLocal(moment);

/** The beginning of the moment's day in Italy. */
export const dayOf = (moment: number): LocalDateTime => startOfDay(inItaly(moment));

export const isSameDay = (a: number, b: number): boolean => Number(dayOf(a)) === Number(dayOf(b));

/** A date in the form that the operator sends. */
export const wireDate = (moment: number): string => `/Date(${moment}+0000)/`;
