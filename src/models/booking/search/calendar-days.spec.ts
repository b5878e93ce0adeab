import { DateHelper } from '~/models/common/date-helper';
import { JourneySide } from '~/models/reference/journey-enums';
import { describeInEveryZone } from '~/testing/device-zone';
import { weeksOf } from '~/models/common/days';
import { dayBlocks, pickInRange } from './calendar-days';
import { SearchRequest } from './search-request';

const day = (text: string): Date => new Date(`${text}T00:00`);

describeInEveryZone('Calendar days', () => {
  it.each<[string, string | null, string[] | null, Record<string, string | null>]>([
    ['today, whatever the hour', null, null, { '2026-06-09': 'PAST', '2026-06-10': null, '2030-01-01': null }],
    ['until the last day on sale', '2026-06-12', null, { '2026-06-12': null, '2026-06-13': 'NOT_ON_SALE' }],
    [
      'the days of a carnet, none gone by',
      null,
      ['2026-06-08', '2026-06-11'],
      { '2026-06-08': 'PAST', '2026-06-10': 'NOT_COVERED', '2026-06-11': null, '2027-06-11': 'NOT_COVERED' },
    ],
  ])('can be picked: %s', (_, last, only, expected) => {
    const blockOf = dayBlocks({
      first: new Date('2026-06-10T23:30'),
      last: last ? day(last) : null,
      only: only?.map(day),
    });
    expect(Object.keys(expected).map((date) => blockOf(day(date)))).toEqual(Object.values(expected));
  });

  it('are asked for as the same days in Italy', () => {
    const request = new SearchRequest();
    request.composeDates(weeksOf(day('2026-06-01'))[1][2]!);
    const inItaly = (json: string | null) => DateHelper.JsonToFormat(json, 'YYYY-MM-DD HH:mm', true);
    expect(inItaly(request.IntervalStartDateTime)).toBe('2026-06-10 00:00');
    expect(inItaly(request.IntervalEndDateTime)).toBe('2026-06-10 23:59');
  });
});

describe('a range of days', () => {
  const { Outbound, Inbound } = JourneySide;
  const june = (date: number) => new Date(2026, 5, date);

  it.each([
    ['a later return', Inbound, 20, [12, 20]],
    ['a return on the same day', Inbound, 12, [12, 12]],
    ['before the start: another start', Inbound, 10, [10, 15]],
    ['an earlier start', Outbound, 10, [10, 15]],
    ['a later start', Outbound, 14, [14, 15]],
    ['a start after the return takes it along', Outbound, 20, [20, 20]],
  ])('takes %s', (_, side, picked, [start, end]) => {
    const range = pickInRange({ start: june(12), end: june(15) }, side, june(picked));
    expect(range).toEqual({ start: june(start), end: june(end) });
  });
});
