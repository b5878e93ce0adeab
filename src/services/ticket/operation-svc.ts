import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { AssignCongiuntiSeatsAnswer, AssignCongiuntiSeatsBody } from '~/models/api/operation-messages';
import { ApiBase } from '~/services/api/api-base';
import type { ApiCallOptions } from '~/services/api/api-call-options';

export interface AssignCongiuntiSeatsRequest {
  readonly pnr: string;
  /** Of the booking's first passenger. */
  readonly name: string;
  readonly surname: string;
}

/** The client of the operation manager. */
@Injectable({ providedIn: 'root' })
export class OperationSvc extends ApiBase {
  /** Gives the passengers other seats, where the fare allows it. */
  assignCongiuntiSeats(
    { pnr, name, surname }: AssignCongiuntiSeatsRequest,
    options: ApiCallOptions = {},
  ): Observable<AssignCongiuntiSeatsAnswer> {
    return this.post<AssignCongiuntiSeatsBody, AssignCongiuntiSeatsAnswer>(
      ENV.api.operation.assignCongiuntiSeats,
      () => ({ PNR: pnr, FirstName: name, LastName: surname, SourceSystem: ApiBase.SOURCE_SYSTEM }),
      options,
    );
  }
}
