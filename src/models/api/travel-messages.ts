import type { TrainRunningState } from '~/models/travel/real-time-view';
import type { ApiAnswer, ApiEnvelope } from './envelope';

/** The messages of the travel manager. */

export interface RetrieveTirvoRealTimeBody extends ApiEnvelope {
  /** The route to look at. */
  Leg: { ArrivalStation?: string; DepartureStation?: string } | null;
  /** The train to look at. */
  TrainSchedule: { TrainNumber: string | number | null } | null;
}

export interface RetrieveTirvoRealTimeAnswer extends ApiAnswer {
  TrainSchedule?: TrainSchedule[] | null;
}

/** Dates are texts such as "/Date(1768203000000+0000)/". */
export interface TrainSchedule {
  DepartureDate?: string;
  ArrivalDate?: string;
  DepartureStation: string;
  DepartureStationDescription: string;
  ArrivalStation: string;
  ArrivalStationDescription: string;
  RfiTrainNumber: string | number;
  /** Spelled so by the back end. */
  Distruption: {
    /** Where the train was reported last. */
    LocationCode?: string;
    /** The information is not up to date. */
    Warning?: boolean;
    RunningState: TrainRunningState;
    DelayAmount: number;
  };
  Leg: TrainLeg;
  /** In running order. */
  Station: TrainStop[];
}

/** The leg that the train is running on. */
export interface TrainLeg {
  TrainOrientation: string;
  ArrivalStation: string;
  ActualArrivalPlatform?: string;
}

export interface TrainStop {
  LocationCode: string;
  LocationDescription: string;
  EstimatedDepartureTime?: string;
  EstimatedArrivalTime?: string;
  ActualDepartureTime?: string;
  ActualArrivalTime?: string;
}
