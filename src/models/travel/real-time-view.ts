import type { LocalDateTime } from '~/models/common/date-helper';
import type { Station } from '~/models/reference/station';

/** The back end's own numbers. */
export enum TrainRunningState {
  IN_TIME = 0,
  AHEAD = 1,
  LATE = 2,
  /** Not departed yet. */
  DEP_DELAY = 3,
  ARRIVED = 4,
  /** The information is not up to date. */
  WARNING = 5,
}

/** Where a stop stands, seen from the train. */
export enum StationPosition {
  PASSED = 'passed',
  CURRENT = 'current',
  NEXT = 'next',
  LAST = 'last',
}

type StopStation = Pick<Station, 'code' | 'name'>;

/** How a train is running. Times are those of Italy's clocks. */
export interface RealTimeView {
  readonly depTime: LocalDateTime | null;
  readonly arrTime: LocalDateTime | null;
  readonly depStation: StopStation;
  readonly arrStation: StopStation;
  readonly runningState: TrainRunningState;
  /** Minutes, whatever the state. */
  readonly delayAmount: number;
  readonly trainNumber: string | number;
  readonly trainOrientation: string;
  /** Every stop of the train. */
  readonly firstSegment: readonly RealTimeStop[];
}

export interface RealTimeStop {
  /** As expected now. */
  readonly depTime?: LocalDateTime;
  readonly arrTime?: LocalDateTime;
  readonly actDepTime?: LocalDateTime;
  readonly actArrTime?: LocalDateTime;
  readonly station: StopStation;
  readonly stationPosition: StationPosition;
  /** Known for the stop that a running train reaches next. */
  readonly actArrPlatform?: string;
}
