import { DateTime } from 'luxon';

/** The operator's clock. It follows the real one until a test stops it or moves it on. */
export class Clock {
  #read = () => Date.now();

  now(): Date {
    return new Date(this.#read());
  }

  /** The same moment as Italy's clocks show it: all days and train times are counted here. */
  italy(): DateTime {
    return DateTime.fromMillis(this.#read(), { zone: 'Europe/Rome' });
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

/** A date in the form that the operator sends. */
export const wireDate = (moment: DateTime | number): string => `/Date(${moment.valueOf()}+0000)/`;
