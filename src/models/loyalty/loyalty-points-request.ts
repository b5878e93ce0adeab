import type { GetLoyaltyPointsBody } from '~/models/api/customer-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import { BaseModel } from '~/models/common/base-model';

/** Asks what a customer has in the loyalty programme, without the movements of points. */
export class LoyaltyPointsRequest extends BaseModel implements Omit<GetLoyaltyPointsBody, keyof ApiEnvelope> {
  CustomerId = '';
  ShowTransaction = false;
  LoyaltyTransactionFilter = null;

  constructor(record?: Partial<LoyaltyPointsRequest>) {
    super();
    this.assign(record);
  }

  compose(customerId: string): void {
    this.CustomerId = customerId;
  }
}
