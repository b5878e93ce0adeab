import { isChosen, toHoursRange, toMinutes, withChoice } from './filter-choices';
import { ProductClass } from '~/models/booking/fares/product-catalogue';

const { Kelvra, Ombrisk, Faldeno, Quillor, Brenvik, Brenvik2 } = ProductClass;

describe('the choices of the search filter', () => {
  it.each([
    ['00:00|23:59', [0, 1439]],
    ['06:30|21:00', [390, 1260]],
  ])('have the hours %s as minutes, and back', (hoursRange, minutes) => {
    expect(toMinutes(hoursRange)).toEqual(minutes);
    expect(toHoursRange(minutes)).toBe(hoursRange);
  });

  it.each([
    ['adds a class in its place', [Faldeno, Quillor], Kelvra, true, [Kelvra, Faldeno, Quillor]],
    ['takes both classes of Brenvik away', [Ombrisk, Brenvik, Brenvik2], Brenvik, false, [Ombrisk]],
    ['completes Brenvik with any change', [Brenvik2], Ombrisk, true, [Ombrisk, Brenvik, Brenvik2]],
    ['may leave nothing', [Kelvra], Kelvra, false, []],
  ])('%s', (_, classes, product, isOn, expected) => {
    expect(withChoice(classes, product, isOn)).toEqual(expected);
  });

  it('show Brenvik when either of its classes is there', () => {
    expect([isChosen([Brenvik2], Brenvik), isChosen([Quillor], Brenvik)]).toEqual([true, false]);
  });
});
