import { Language } from '~/config/language';
import { describeInEveryZone } from '~/testing/device-zone';
import type { ItalyDateTime, LocalDateTime } from './date-helper';
import { DateHelper } from './date-helper';

const json = (...utc: Parameters<typeof Date.UTC>) => `/Date(${Date.UTC(...utc)}+0000)/`;
const full = 'YYYY-MM-DD HH:mm:ss.SSS';

describeInEveryZone('DateHelper', () => {
  it.each([
    ['winter', json(2026, 0, 12, 9, 30), '2026-01-12 10:30:00.000'],
    ['summer, after midnight in Italy only', json(2026, 5, 9, 22, 15, 7, 8), '2026-06-10 00:15:07.008'],
    ['before the clocks go forward', json(2026, 2, 29, 0, 59), '2026-03-29 01:59:00.000'],
    ['after the clocks went forward', json(2026, 2, 29, 1, 0), '2026-03-29 03:00:00.000'],
    ['the evening when the clocks went back', json(2026, 9, 25, 20, 0), '2026-10-25 21:00:00.000'],
    ['a birth date before summer time was common', json(1965, 6, 14, 23, 0), '1965-07-15 00:00:00.000'],
    ['the year 1, sent for no date', '/Date(-62135596800000+0000)/', '0001-01-01 00:49:00.000'],
  ])("reads Italy's clock: %s", (_, text, shown) => {
    expect(DateHelper.JsonToFormat(text, full, true)).toBe(shown);
  });

  it.each([
    ['seconds are dropped', '2026-06-10T10:15:42.500', '', json(2026, 5, 10, 8, 15)],
    ['first minute', '2026-06-10T10:15', 'startOf', json(2026, 5, 9, 22, 0)],
    ['last minute', '2026-06-10T10:15', 'endOf', json(2026, 5, 10, 21, 59)],
    ['start of the short day', '2026-03-29T12:00', 'startOf', json(2026, 2, 28, 23, 0)],
    ['end of the short day', '2026-03-29T00:00', 'endOf', json(2026, 2, 29, 21, 59)],
    ['start of the long day', '2026-10-25T12:00', 'startOf', json(2026, 9, 24, 22, 0)],
    ['end of the long day', '2026-10-25T00:00', 'endOf', json(2026, 9, 25, 22, 59)],
    ['noon of the long day', '2026-10-25T12:00', '', json(2026, 9, 25, 11, 0)],
  ] as const)("writes the local day and time as Italy's: %s", (_, local, mode, text) => {
    expect(DateHelper.DateToJsonItaly(new Date(local), mode)).toBe(text);
  });

  it('reads what it wrote, hour by hour over the days when the clocks change', () => {
    for (const day of [Date.UTC(2026, 2, 28, 12), Date.UTC(2026, 9, 25, 2)]) {
      for (let hour = 0; hour < 36; hour++) {
        const text = `/Date(${day + hour * 3_600_000}+0000)/`;
        expect(DateHelper.DateToJsonItaly(DateHelper.JsonToDate(text, true)!)).toBe(text);
      }
    }
  });

  it("gives Italy's present time, and its instant back", () => {
    vi.useFakeTimers({ now: Date.UTC(2026, 6, 1, 22, 5) });
    expect(DateHelper.DateToFormat(DateHelper.NowInItaly(), full)).toBe('2026-07-02 00:05:00.000');
    expect(DateHelper.getUTCTimestamp(DateHelper.NowInItaly())).toBe(Date.now());
    vi.useRealTimers();
  });

  it.each([
    ['20240229', 'YYYYMMDD', true],
    ['20240231', 'YYYYMMDD', false],
    ['2024022', 'YYYYMMDD', false],
    ['202402290', 'YYYYMMDD', false],
    ['tomorrow', 'YYYYMMDD', false],
    ['', 'YYYYMMDD', false],
    ['31/12/2026', 'DD/MM/YYYY', true],
    ['31-12-2026', 'DD/MM/YYYY', false],
    ['1/12/2026', 'DD/MM/YYYY', false],
  ])('parses strictly: "%s" as %s', (text, format, valid) => {
    expect(DateHelper.FormatIsValid(text, format)).toBe(valid);
    expect(DateHelper.DateToFormat(DateHelper.FormatToDate(text, format), format)).toBe(valid ? text : '');
  });

  it.each([
    ['2026-01-13T00:20', 0, true],
    ['2026-01-13T00:20', 20, true],
    ['2026-01-13T00:20', 30, false],
    ['2026-01-13T00:00', 0, true],
    ['2026-01-12T23:59', 0, false],
  ])('tells an arrival after midnight: %s, at least %s minutes', (arrival, minMinutes, expected) => {
    expect(DateHelper.isAfterNextDateMidnight(new Date('2026-01-12T22:00'), new Date(arrival), minMinutes)).toBe(
      expected,
    );
  });
});

describe('DateHelper', () => {
  it('reads the first number as the instant, whatever offset follows', () => {
    expect(DateHelper.JsonToDate('/Date(1768210200000+0100)/')).toEqual(new Date(1768210200000));
    expect(DateHelper.JsonToDate('/Date(-86400000+0000)/')?.toISOString()).toBe('1969-12-31T00:00:00.000Z');
    for (const text of [undefined, null, '', 'no date', '/Date(99999999999999999+0000)/']) {
      expect(DateHelper.JsonToDate(text, true)).toBeNull();
    }
  });

  it("names months and days in the app's language", () => {
    const date = new Date(2026, 8, 2, 8, 5, 6, 7);
    expect(DateHelper.DateToFormat(date, 'dddd DD MMMM, ddd D MMM')).toBe('mercoledì 02 settembre, mer 2 set');
    DateHelper.setLocale(Language.EN);
    expect(DateHelper.DateToFormat(date, 'dddd DD MMMM, ddd D MMM')).toBe('Wednesday 02 September, Wed 2 Sep');
    expect(DateHelper.fromTimestampToFormat(date.getTime(), 'DDMMMYY HH:mm:ss.SSS')).toBe('02Sep26 08:05:06.007');
    DateHelper.setLocale(Language.IT);
    expect(DateHelper.formatToISO8601(date)).toBe('2026-09-02T00:00:00.000Z');
  });

  it("keeps an instant and a time on Italy's clock apart for the compiler", () => {
    expectTypeOf<LocalDateTime>().not.toExtend<ItalyDateTime>();
    expectTypeOf<ItalyDateTime>().not.toExtend<LocalDateTime>();
  });

  it('gives the empty text for what is no date', () => {
    expect(DateHelper.DateToFormat(new Date(NaN))).toBe('');
    expect(DateHelper.DateToFormat(DateHelper.maintainItalyHHmmssInLocal(NaN))).toBe('');
    expect(DateHelper.JsonToFormat(undefined)).toBe('');
    expect(DateHelper.isAfterNextDateMidnight(new Date(0), null)).toBe(false);
  });

  it.each([
    [26 * 60 + 5, '2h 5m'],
    [155, '2h 35m'],
    [120, '2h'],
    [45, '45m'],
    [0, ''],
    [-10, ''],
  ])('writes %s minutes as "%s"', (minutes, text) => {
    expect(DateHelper.getDuration(new Date(minutes * 60_000), new Date(0))).toBe(text);
  });
});
