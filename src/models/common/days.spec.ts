import { describeInEveryZone } from '~/testing/device-zone';
import { DateHelper } from './date-helper';
import { addDays, addMonths, weeksOf } from './days';

const day = (text: string): Date => new Date(`${text}T00:00`);
const text = (date: Date | null): string => DateHelper.DateToFormat(date, 'YYYY-MM-DD HH:mm');
const midnight = (date: string): string => `${date} 00:00`;

describeInEveryZone('Days', () => {
  it.each([
    ['2026-03-07', '2026-03-09'],
    ['2026-03-28', '2026-03-30'],
    ['2026-10-24', '2026-10-26'],
    ['2026-10-31', '2026-11-02'],
  ])('two days after %s, when the clocks change, is midnight of %s', (from, to) => {
    expect(text(addDays(day(from), 2))).toBe(midnight(to));
  });

  it.each([
    ['2026-01-31', 1, '2026-02-28'],
    ['2026-12-15', 1, '2027-01-15'],
    ['2026-03-31', -1, '2026-02-28'],
  ])('%s moved by %i month is %s', (from, count, to) => {
    expect(text(addMonths(day(from), count))).toBe(midnight(to));
  });

  it.each([
    ['2027-02-10', 4, 0],
    ['2026-08-01', 6, 5],
    ['2026-03-31', 6, 6],
    ['2027-01-10', 5, 4],
  ])('the month of %s has %i weeks from Monday on, after a gap of %i', (month, count, gap) => {
    const weeks = weeksOf(day(month));
    expect(weeks.map((week) => week.length)).toEqual(Array(count).fill(7));
    expect(weeks[0].findIndex((first) => first !== null)).toBe(gap);
    const days = weeks.flat().filter((date) => date !== null);
    expect(days.map((date) => date.getDate())).toEqual(days.map((_, index) => index + 1));
  });
});
