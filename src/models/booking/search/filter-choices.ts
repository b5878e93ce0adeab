import { TimeFormatter } from '~/models/common/time-formatter';
import { isBrenvik } from '~/models/booking/fares/brenvik';
import { ProductClass } from '~/models/booking/fares/product-catalogue';

/** What the search filter stores, as the controls that change it need it. */

/** From "06:30|21:00" to minutes of the day. */
export const toMinutes = (hoursRange: string): number[] =>
  hoursRange.split('|').map((time) => TimeFormatter.from(time));

export const toHoursRange = (minutes: readonly number[]): string =>
  minutes.map((value) => TimeFormatter.to(value)).join('|');

const isOneChoice = (a: ProductClass, b: ProductClass): boolean => a === b || (isBrenvik(a) && isBrenvik(b));

/** Both classes of Brenvik are one choice. */
export const isChosen = (classes: readonly ProductClass[], product: ProductClass): boolean =>
  classes.some((candidate) => isOneChoice(candidate, product));

/** The classes in their usual order, by which filters are compared. */
export const withChoice = (classes: readonly ProductClass[], product: ProductClass, isOn: boolean): ProductClass[] =>
  Object.values(ProductClass).filter((candidate) =>
    isOneChoice(candidate, product) ? isOn : isChosen(classes, candidate),
  );
