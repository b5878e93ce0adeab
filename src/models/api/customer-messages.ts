import type { CrmPromotionTracking, PaymentCode } from '~/models/booking/payment/payment-enums';
import type { InteractionChannel } from '~/models/ticket/ancillary-offers';
import type { CustomerAddress, CustomerProfile, Gender } from '~/models/customer/customer-profile';
import type { CustomerOperationType, CustomerType } from '~/models/customer/customer-upsert-request';
import type { FieldsOf } from '~/models/common/base-model';
import type { LoyaltyTransactionType } from '~/models/loyalty/loyalty-transaction-type';
import type { PersonType } from '~/models/shop/invoice-profile';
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

/** The customer's whole record, at the top level of the answer. */
export type RetrieveCustomerAnswer = ApiAnswer & Partial<FieldsOf<CustomerProfile>>;

export interface DeleteCustomerProfileBody extends ApiEnvelope {
  CustomerID: string;
  Email: string;
}

/** Asks for a new user name or, with a mailed link's token and empty names, what the link stands for. */
export interface RequestChangeUsernameBody extends ApiEnvelope {
  OldUsername: string;
  NewUsername: string;
  MoveTier?: boolean;
  Token?: string;
  Culture: number;
}

export interface RequestChangeUsernameAnswer extends ApiAnswer {
  AcquiredRequest?: boolean;
  OldUsername?: string;
  NewUsername?: string;
}

export interface ChangeUsernameBody extends ApiEnvelope {
  Password: string;
  Token: string;
}

export enum CorporateAssociationOperation {
  Associate = 0,
  Dissociate = 1,
}

/** Asks to join or leave a business account or, with a mailed link's token alone, what the link stands for. */
export interface RequestManageCorporateToCustomerAssociationBody extends ApiEnvelope {
  CustomerId?: string;
  CorporateEmail?: string;
  Operation?: CorporateAssociationOperation;
  Token?: string;
  Culture: number;
}

export interface RequestManageCorporateToCustomerAssociationAnswer extends ApiAnswer {
  AcquiredRequest?: boolean;
  CustomerId?: string;
  CorporateEmail?: string;
}

export interface ManageCorporateToCustomerAssociationBody extends ApiEnvelope {
  Token: string;
}

/** The back end's numbers of a place come as they are in the profile. */
export interface InvoiceAddress {
  Nation: string | number;
  City: string;
  Province: string | number;
  StreetType: string | number;
  StreetName: string;
  HouseNumber: string;
  ZipCode: string;
}

/** Whom the customer has invoices made out to. */
export interface InvoiceProfileMessage {
  Name?: string;
  SurnameLegalName: string;
  PartitaIva: string | null;
  FiscalCode: string | null;
  Email: string;
  PersonType: PersonType;
  RecipientCode: string | null;
  Address: InvoiceAddress | null;
  DefaultProfile: boolean;
  FlagGruppoIva?: boolean | null;
  FlagOnlus?: boolean | null;
}

export interface RetrieveInvoiceProfileAnswer extends ApiAnswer {
  InvoiceProfile?: InvoiceProfileMessage[] | null;
}

export interface UpsertInvoiceProfileBody extends ApiEnvelope {
  /** The whole list. */
  InvoiceProfile: InvoiceProfileMessage[];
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
  /** Null for all movements. */
  LoyaltyTransactionFilter: LoyaltyTransactionFilter | null;
}

export interface LoyaltyTransactionFilter {
  TransactionStartDate?: BackEndDate;
  TransactionEndDate?: BackEndDate;
  TransactionsType?: LoyaltyTransactionType;
  TransactionSubtype?: string;
  PNR?: string;
}

/** One movement of points. */
export interface LoyaltyTransaction {
  TransactionDate: BackEndDate;
  TransactionType: LoyaltyTransactionType;
  Points: number;
  QualifyingPoints: number;
  RewardProduct: string;
  PNR?: string;
  Note?: string;
}

export interface GetLoyaltyPointsAnswer extends ApiAnswer {
  /** Sent when they were asked for. */
  LoyaltyTransactions?: LoyaltyTransaction[] | null;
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

export type UpgradeTrackingRecord = Omit<TrackingUpgradeBody, keyof ApiEnvelope>;
