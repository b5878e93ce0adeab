import type { CrmPromotionTracking, PaymentCode } from '~/models/booking/payment/payment-enums';
import type { InteractionChannel } from '~/models/ticket/ancillary-offers';
import type { CustomerAddress, Gender } from '~/models/customer/customer-profile';
import type { CustomerOperationType, CustomerType } from '~/models/customer/customer-upsert-request';
import type { BackEndDate, LoyaltyBenefitData } from './booking-records';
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

/** A registration or a change of a customer's own record. */
export interface UpsertCustomerBody extends ApiEnvelope {
  OperationType: CustomerOperationType;
  Customer: {
    /** Null for a registration. */
    CustomerId: string | null;
    FirstName: string;
    LastName: string;
    Gender: Gender | null;
    /** The date of birth. */
    DOB: BackEndDate | null;
    Address: CustomerAddress;
    Consensus: {
      ConsensusForProcessingOfPersonalData: boolean;
      ConsensusToMarketingInformation: boolean;
      ConsensusToThirdPartyPrivacy: boolean;
      ConsensusToProfiling: boolean;
    };
    LoginCredentials: { UserId: string; Password: string; Domain: string };
    MobilePhone?: string;
    InvitationCode?: string | null;
  };
  RequestedCustomerType?: CustomerType;
}

export interface UpsertCustomerAnswer extends ApiAnswer {
  AcquiredRequest?: boolean;
  CustomerId?: string;
}

export enum FopOperation {
  ADD = 0,
  MODIFY = 1,
  DELETE = 2,
}

export interface UpsertFopBody extends ApiEnvelope {
  OperationType: FopOperation;
  PaymentMethodCode: PaymentCode | '';
  AccountNumber: string;
  AccountName: string;
  Expiration: BackEndDate;
  /** Of a saved method that is changed or removed. */
  FopId: string | null;
}

export interface GetCustomerContactsAnswer extends ApiAnswer {
  Contacts?: ContactMessage[] | null;
}

export interface UpsertCustomerContactsBody extends ApiEnvelope {
  /** The whole address book. */
  Contacts: ContactMessage[];
}

export interface GetLoyaltyPointsBody extends ApiEnvelope {
  CustomerId: string;
  /** Whether the movements of points are wanted too. */
  ShowTransaction: boolean;
  LoyaltyTransactionFilter: object | null;
}

export interface GetLoyaltyPointsAnswer extends ApiAnswer {
  LoyaltyBenefits?: LoyaltyBenefitData | LoyaltyBenefitData[] | null;
}

/** What the traveller did with an offered upgrade. */
export enum UpgradeTrackingOperation {
  View = 0,
  Cancel = 1,
  Confirm = 2,
  Purchase = 3,
}

export interface TrackingUpgradeBody extends ApiEnvelope {
  IdPromotionList: string | null;
  Operation: UpgradeTrackingOperation;
  AcquisitionChannel?: InteractionChannel;
  InteractionChannel?: InteractionChannel;
  /** In euro. */
  TotalUpgradeAmount: number;
  PointsAmount: number;
  IsLoyaltyUpgrade: boolean;
}
