import type { TrainSchedule } from '~/models/api/travel-messages';
import { DateHelper } from '~/models/common/date-helper';
import { TrainRunningState } from '~/models/travel/real-time-view';
import { RealTimeReducers } from './real-time-reducers';

const reducers = new RealTimeReducers();

const train = (stops: string, next: string, report: Partial<TrainSchedule['Distruption']> = {}): TrainSchedule => ({
  DepartureStation: stops[0],
  DepartureStationDescription: 'First',
  ArrivalStation: stops[stops.length - 1],
  ArrivalStationDescription: 'Final',
  DepartureDate: '/Date(1768203000000+0000)/',
  RfiTrainNumber: '9951',
  Distruption: { LocationCode: 'elsewhere', RunningState: TrainRunningState.LATE, DelayAmount: 12, ...report },
  Leg: { TrainOrientation: 'Coach 1 ahead', ArrivalStation: next, ActualArrivalPlatform: '7' },
  Station: [...stops].map((code) => ({ LocationCode: code, LocationDescription: code })),
});

/** "A passed, B current, C next 7" */
const stopsOf = (schedule: TrainSchedule) =>
  reducers
    .createRealTimeView({ TrainSchedule: [schedule] })[0]
    .firstSegment.map(({ station, stationPosition, actArrPlatform }) =>
      [station.code, stationPosition, actArrPlatform].filter(Boolean).join(' '),
    )
    .join(', ');

it.each([
  ['in the middle', train('ABCDE', 'C'), 'A passed, B current, C next 7, D next, E last'],
  ['before its last stop', train('ABC', 'C'), 'A passed, B current, C last 7'],
  ['before it has left', train('ABC', 'A'), 'A passed 7, B passed, C last'],
  ['somewhere unknown', train('ABC', 'X'), 'A passed, B passed, C last'],
  ['at its end', train('ABC', 'C', { LocationCode: 'C' }), 'A passed, B passed, C current'],
])('places the stops of a train that is %s', (_, schedule, stops) => {
  expect(stopsOf(schedule)).toBe(stops);
});

it.each([
  ['what the back end says', {}, TrainRunningState.LATE],
  ['not updated', { Warning: true }, TrainRunningState.WARNING],
  ['arrived, updated or not', { Warning: true, LocationCode: 'C' }, TrainRunningState.ARRIVED],
])('tells the running state: %s', (_, report, runningState) => {
  const [view] = reducers.createRealTimeView({ TrainSchedule: [train('ABC', 'B', report)] });
  expect(view).toMatchObject({ runningState, delayAmount: 12, trainNumber: '9951', arrTime: null });
  expect(DateHelper.DateToFormat(view.depTime, 'HH:mm')).toBe('08:30');
});

it('shows no train where none is known, and fails on one that cannot be read', () => {
  expect(reducers.createRealTimeView({})).toEqual([]);
  const broken = { ...train('ABC', 'B'), Station: undefined } as unknown as TrainSchedule;
  expect(() => reducers.createRealTimeView({ TrainSchedule: [train('ABC', 'B'), broken] })).toThrow();
});
