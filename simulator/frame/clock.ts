import { DateTime } from 'luxon';

/** The operator's clock. It follows the real one until a test stops it or moves it on. */
export class Clock {
  #read = () => Date.now();

  now(): Date {
    return new Date(this.#read());
  }

  italy(): DateTime {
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

/**
 * What Italy's clocks show at the moment: all days and train times are counted by them. The app has date code of its
 * own, so that either notices when the other is wrong.
 */
export const inItaly = (moment: number): DateTime => DateTime.fromMillis(moment, { zone: 'Europe/Rome' });

/** The beginning of the moment's day in Italy. */
export const dayOf = (moment: number): DateTime => inItaly(moment).startOf('day');

/** As the app names a whole day: until its last minute. */
export const endOfDay = (day: DateTime): number => day.endOf('day').startOf('minute').toMillis();

export const isSameDay = (a: number, b: number): boolean => Number(dayOf(a)) === Number(dayOf(b));

/** A date in the form that the operator sends. */
export const wireDate = (moment: number): string => `/Date(${moment}+0000)/`;

/** The moment of a date in the form that the app sends. */
export const readWireDate = (text: string): number => Number(/-?\d+/.exec(text)?.[0]);
