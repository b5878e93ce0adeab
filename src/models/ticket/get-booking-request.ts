import { BaseModel } from '~/models/common/base-model';

/** What finds a booking: its code and the name of somebody who travels. */
export class GetBookingRequest extends BaseModel {
  PNR = '';
  FirstName = '';
  LastName = '';

  constructor(source?: Partial<GetBookingRequest> | null) {
    super();
    this.assign(source);
  }

  compose(pnr: string, firstName: string, lastName: string): void {
    this.assign({ PNR: pnr, FirstName: firstName, LastName: lastName });
  }
}
