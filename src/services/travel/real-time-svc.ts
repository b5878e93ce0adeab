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
  getTirvoRealTime(request: RealTimeFields, options: ApiCallOptions = {}): Observable<RetrieveTirvoRealTimeAnswer> {
    return defer(() => {
      const body = this.createRealTimeApiReq(request);
      return this.post<RetrieveTirvoRealTimeBody, RetrieveTirvoRealTimeAnswer>(
        ENV.api.travel.retrieveTirvoRealTime,
        () => body,
        { timeoutRetries: 2, ...options },
      ).pipe(tap(({ Signature }) => this.renewSignature(Signature, body.Signature)));
    });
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

  /** Trains are followed in the background: a late answer must not touch a session that was opened meanwhile. */
  private renewSignature(received: string | null | undefined, sent: string | null | undefined): void {
    if (!received || sent !== this.auth.currentInfo.Signature) return;
    this.auth.setStorage({ Signature: received }, false).catch(() => undefined);
  }
}
