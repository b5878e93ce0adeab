import { Injectable } from '@angular/core';
import { defer, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { RetrieveTirvoRealTimeAnswer, RetrieveTirvoRealTimeBody } from '~/models/api/travel-messages';
import type { RealTimeFields } from '~/models/travel/real-time-request';
import { RealTimeSearchType } from '~/models/travel/real-time-request';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SessionApiBase } from '~/services/api/session-api-base';

/** The client of the travel manager, which knows how trains are running. */
@Injectable({ providedIn: 'root' })
export class RealTimeSvc extends SessionApiBase {
  /**
   * Repairs a lost session `invalidSessionRetries` times. Who follows a train may call nothing else for hours, and would
   * never hear of it again.
   */
  getTirvoRealTime(request: RealTimeFields, options: ApiCallOptions = {}): Observable<RetrieveTirvoRealTimeAnswer> {
    return defer(() => {
      const { bookingSession } = this.auth;
      return this.post<RetrieveTirvoRealTimeBody, RetrieveTirvoRealTimeAnswer>(
        ENV.api.travel.retrieveTirvoRealTime,
        () => this.createRealTimeApiReq(request),
        { timeoutRetries: 2, ...options },
      ).pipe(tap(({ Signature }) => this.auth.renewSignature(Signature, bookingSession)));
    }).pipe(this.relogin(options.invalidSessionRetries ?? 0));
  }

  createRealTimeApiReq({
    searchType,
    stationFrom,
    stationTo,
    trainNumber,
  }: RealTimeFields): Required<RetrieveTirvoRealTimeBody> {
    const { Signature, SourceSystem } = this.envelope();
    const isRoute = searchType === RealTimeSearchType.ROUTE;
    return {
      Signature,
      Leg: isRoute ? { ArrivalStation: stationTo?.code, DepartureStation: stationFrom?.code } : null,
      TrainSchedule: searchType === RealTimeSearchType.TRAIN ? { TrainNumber: trainNumber } : null,
      SourceSystem,
    };
  }
}
