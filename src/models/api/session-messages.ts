import type { ApiAnswer } from './envelope';

export interface LoginRequest {
  Login: {
    Username: string;
    Password: string;
    /** "WWW" for travellers, "EXT" for the corporate edition. */
    Domain: string;
    VersionNumber: string;
  };
  SourceSystem: number;
}

export interface LoginAnswer extends ApiAnswer {
  Signature: string;
  /** Null for the anonymous account. */
  Agent: AgentMessage | null;
}

export interface LogoutRequest {
  Signature: string | null;
}

export interface ClearSessionRequest {
  LoyaltyTransactionId: string | null;
  Signature: string | null;
}

/** The customer as the operator sends it with a login. Fields that it leaves out take the app's defaults. */
export interface AgentMessage {
  Name: string;
  Surname: string;
  Email: string;
  PhoneNumber: string;
  CustomerId: string;
  LoyaltyPoints: number;
  LoyaltyLevel: string;
  LoyaltyInfo: LoyaltyInfoMessage | null;
  /** The wallet's balance in euro. */
  CreditShell: number;
  FopList?: FopMessage[] | null;
  /** "WEMP" and "WEMQ" mark an employee. */
  RoleCode: string;
  BillingAgreementID: string | null;
  AvailablePromotions?: AvailablePromotionMessage[] | null;
  EmployeeOffers?: EmployeeOfferMessage[] | null;
  /** Sent to members of a business account only. */
  CorporateInfo?: { IdPartner: string; VatNumber: string };
}

export interface LoyaltyInfoMessage {
  LoyaltyLevel: string;
  AvailableLoyaltyPoints: number;
  QualifyingPoints: number;
  NextTierGapPoints: number;
  JourneyCompleted: number;
  /** A back-end date. */
  ExpirationDate: string;
  AmexCardHolder: boolean;
}

/** A saved payment method. Type and code are misspelled by the operator, the number is masked. */
export interface FopMessage {
  FopId: number;
  PaymentMethodeCode: string;
  /** "ExternalAccount" for a card. */
  PaymentMethodeType: string;
  AccountNumber: string;
  AccountNumberId: number;
  AccountName: string;
  /** A back-end date. */
  Expiration: string;
}

export interface AvailablePromotionMessage {
  PromotionId: string;
  PromotionType: number;
  DisplayedTextIta: string;
  DisplayedTextEng: string;
}

export interface EmployeeOfferMessage {
  OfferType: number;
  Contacts?: ContactMessage[] | null;
}

/** A travel companion. An entry without `Email` is a child. */
export interface ContactMessage {
  Name: string;
  Surname: string;
  Email?: string;
  Phone?: string;
  CustomerId?: string;
}
