import type { ManageLoungeBody } from '~/models/api/booking-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import { AncillaryOperation } from '~/models/booking/hold/ancillary-service';
import { BaseModel } from '~/models/common/base-model';
import type { LoungeEligibleData } from './ancillary-offers';
import { LoungeCostType } from './ancillary-offers';

/** Asks for access to the lounges where the journeys of a ticket begin. */
export class ManageLoungeRequest extends BaseModel implements Omit<ManageLoungeBody, keyof ApiEnvelope> {
  PNR = '';
  DepartureStation: string[] = [];
  CostType = LoungeCostType.Automatic;
  OperationType = AncillaryOperation.Add;

  compose({ pnr, departureStations, costType }: LoungeEligibleData): void {
    this.assign({ PNR: pnr, DepartureStation: [...departureStations], CostType: costType });
  }
}
