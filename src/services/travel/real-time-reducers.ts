import { Injectable } from '@angular/core';
import type { RetrieveTirvoRealTimeAnswer, TrainLeg, TrainSchedule, TrainStop } from '~/models/api/travel-messages';
import type { LocalDateTime } from '~/models/common/date-helper';
import { DateHelper } from '~/models/common/date-helper';
import type { RealTimeStop, RealTimeView } from '~/models/travel/real-time-view';
import { StationPosition, TrainRunningState } from '~/models/travel/real-time-view';

const toTime = (text?: string): LocalDateTime | undefined => DateHelper.JsonToDate(text, true) ?? undefined;

/** Builds what the app shows of running trains. */
@Injectable({ providedIn: 'root' })
export class RealTimeReducers {
  /** One for each train. Throws when the answer lacks what a train needs. */
  createRealTimeView({ TrainSchedule: trains }: RetrieveTirvoRealTimeAnswer): RealTimeView[] {
    return (trains ?? []).map((train) => {
      const runningState = this.findRunningState(train);
      return {
        depTime: DateHelper.JsonToDate(train.DepartureDate, true),
        arrTime: DateHelper.JsonToDate(train.ArrivalDate, true),
        depStation: { code: train.DepartureStation, name: train.DepartureStationDescription },
        arrStation: { code: train.ArrivalStation, name: train.ArrivalStationDescription },
        runningState,
        delayAmount: train.Distruption.DelayAmount,
        trainNumber: train.RfiTrainNumber,
        trainOrientation: train.Leg.TrainOrientation,
        firstSegment: this.buildStationItinerary(train.Station, train.Leg, runningState),
      };
    });
  }

  buildStationItinerary(
    stations: readonly TrainStop[],
    leg: TrainLeg,
    runningState: TrainRunningState,
  ): RealTimeStop[] {
    const isArrived = runningState === TrainRunningState.ARRIVED;
    const last = stations.length - 1;
    const isNextStop = (index: number) => stations[index]?.LocationCode === leg.ArrivalStation;
    let isCurrentSeen = false;

    const findPosition = (index: number): StationPosition => {
      if (isArrived) return index === last ? StationPosition.CURRENT : StationPosition.PASSED;
      if (index === last) return StationPosition.LAST;
      if (isNextStop(index + 1)) {
        isCurrentSeen = true;
        return StationPosition.CURRENT;
      }
      return isCurrentSeen ? StationPosition.NEXT : StationPosition.PASSED;
    };

    return stations.map((stop, index) => ({
      depTime: toTime(stop.EstimatedDepartureTime),
      arrTime: toTime(stop.EstimatedArrivalTime),
      actDepTime: toTime(stop.ActualDepartureTime),
      actArrTime: toTime(stop.ActualArrivalTime),
      station: { code: stop.LocationCode, name: stop.LocationDescription },
      stationPosition: findPosition(index),
      actArrPlatform: !isArrived && isNextStop(index) ? leg.ActualArrivalPlatform : undefined,
    }));
  }

  private findRunningState({ Distruption: report, ArrivalStation }: TrainSchedule): TrainRunningState {
    if (report.LocationCode === ArrivalStation) return TrainRunningState.ARRIVED;
    return report.Warning ? TrainRunningState.WARNING : report.RunningState;
  }
}
