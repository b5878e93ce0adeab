import type { CrmPromotionTracking, PaymentCode } from '~/models/booking/payment/payment-enums';
import type { BackEndDate } from './booking-records';
import type { ApiAnswer, ApiEnvelope } from './envelope';
import type { ContactMessage, FopMessage } from './session-messages';

/** The messages of the customer manager. */

export interface ApplyCustomerPromotionBody extends ApiEnvelope {
  PromotionId: string;
}

export interface TrackingCustomerPromotionBody extends ApiEnvelope {
  PromotionId: string;
  TrackResult: CrmPromotionTracking;
  TrackDate: BackEndDate;
}

/** What the write operations answer. Without `AcquiredRequest` the warnings say why. */
export interface CustomerWriteAnswer extends ApiAnswer {
  AcquiredRequest: boolean;
}

export interface RetrieveFopAnswer extends ApiAnswer {
  FopList?: FopMessage[] | null;
}

export enum FopOperation {
  ADD = 0,
  MODIFY = 1,
  DELETE = 2,
}

export interface UpsertFopBody extends ApiEnvelope {
  OperationType: FopOperation;
  PaymentMethodCode: PaymentCode | null;
  AccountNumber: string;
  AccountName: string;
  Expiration: BackEndDate;
  /** Of a saved method that is changed or removed. */
  FopId?: number;
}

export interface GetCustomerContactsAnswer extends ApiAnswer {
  Contacts?: ContactMessage[] | null;
}

export interface UpsertCustomerContactsBody extends ApiEnvelope {
  /** The whole address book. */
  Contacts: ContactMessage[];
}
