import type { Currency } from '~/models/common/currency';
import type { PaymentAccountType, PaymentCode, PaymentType } from '~/models/booking/payment/payment-enums';
import type { LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import type {
  BackEndDate,
  Booking,
  BookingPayment,
  BookingSum,
  FareBasisRestrictionRules,
  FareLockInfoData,
  Journey,
  PaymentField,
} from './booking-records';
import type { ApiAnswer, ApiEnvelope } from './envelope';

/**
 * The messages of the booking manager, one pair for each operation. A body is what is posted: the envelope and
 * the operation's fields. Where the app composes those fields, the body stands in `composed-messages.ts`.
 */

/** Which phone pays. */
export interface DeviceFields {
  ApplicationId: string;
  DeviceId: string;
  Ip: string;
}

interface SegmentKey {
  SegmentSellKey: string;
}

// Search

export interface GetAvailableTrainsAnswer extends ApiAnswer {
  /** One for each side, told by its departure. */
  JourneyDateMarkets?: { DepartureStation: string; Journeys?: Journey[] | null }[] | null;
  FareBasisRestrictionRules?: FareBasisRestrictionRules | null;
  FareLockInfoData?: FareLockInfoData | null;
}

// The booking that the session holds

/** Either field carries the totals. */
export interface HoldBookingAnswer extends ApiAnswer {
  Booking?: Booking | null;
  BookingSummary?: { BookingSum: BookingSum } | null;
}

export interface ManageSSRBody extends ApiEnvelope {
  CurrencyCode: string;
  Segments: (SegmentKey & {
    PaxSSRs: { State: number; SSRCode: string; Quantity: number; PassengerNumber: number }[];
  })[];
}

export type ManageSSRAnswer = HoldBookingAnswer;

export type UpdatePassengersAnswer = HoldBookingAnswer;

export type GetBookingFromStateBody = Pick<ApiEnvelope, 'Signature'>;

export interface GetBookingBody extends ApiEnvelope {
  PNR: string;
  FirstName: string;
  LastName: string;
}

export interface GetBookingAnswer extends ApiAnswer {
  Booking: Booking;
}

export interface FindBookingBody extends ApiEnvelope {
  PageSize: number;
  /** 0 for the first page, then what the last answer gave. */
  LastId: number;
  Customer: { CustomerNumber: string };
}

export interface FindBookingAnswer extends ApiAnswer {
  Bookings?: Booking[] | null;
  /** 0 when there are no more. */
  LastId: number;
}

export interface DeleteJourneyBody extends ApiEnvelope {
  WaiveFee: boolean;
  Journeys: { JourneySellKey: string }[];
}

// Ancillaries for a ticket that is otherwise left as it is

export interface ManageUpgradeBody extends ApiEnvelope {
  PNR: string;
  SourceTrain: string;
  ClassOfService: string;
  DestinationTrain?: string;
  CostType: UpgradeCostType;
  /** A decimal number. */
  Cost: string;
  SecurityString?: string;
}

export interface ManageUpgradeAnswer extends ApiAnswer {
  Booking?: (Booking & { CostUpgradeForPax?: number }) | null;
}

export interface ManageLoungeBody extends ApiEnvelope {
  PNR: string;
  DepartureStation: string[];
  CostType: LoungeCostType;
  OperationType: number;
}

export interface ManageLoungeAnswer extends ApiAnswer {
  Booking?: (Booking & { CostForPax?: { CurrencyCode: string; Cost: number; DepartureStation: string }[] }) | null;
}

// Seats

export interface GetSeatAvailabilityBody extends ApiEnvelope {
  Segment: SegmentKey;
}

/** How a seat stands, `SeatAvailability` of the seat map. */
export interface SeatData {
  SeatDesignator: string;
  SeatAvailability: number;
  Assignable: boolean;
  TravelClassCode: string;
  /** Seats of one group cost the same. */
  SeatGroup: number | null;
}

export interface GetSeatAvailabilityAnswer extends ApiAnswer {
  Equipment?: {
    EquipmentType: string;
    EquipmentTypeSuffix: string | null;
    /** The coaches. */
    Compartments: { CompartmentDesignator: string; Seats: SeatData[] }[];
  } | null;
  /** One for each group and passenger. */
  SeatGroupPassengerFees?: {
    SeatGroup: number;
    PassengerNumber: number;
    /** Free because of the passenger's loyalty level. */
    LoyaltyOverride: boolean;
    PassengerFee: { FeeCode: string; BookingServiceCharges: { ChargeCode: string; Amount: number }[] };
  }[];
}

export type ClearSeatsPreferencesBody = GetSeatAvailabilityBody;

export interface AssignSeatBody extends ApiEnvelope {
  TrainNumber: string | number;
  STD: BackEndDate;
  DepartureStation: string;
  ArrivalStation: string;
  PassengerNumber: number;
  UnitDesignator: string;
  CompartmentDesignator: string;
}

// Payment

export interface PayPalPayment {
  BillingAgreementID: string | null;
  EnableBillingAgreement: boolean;
  Token: string | null;
}

/** The card issuer's answer, decoded. */
export interface AcsResponse {
  PaRes: string;
  MD: string;
}

/** A payment or a refund. The fields that are used depend on the method. */
export interface PaymentNode {
  PaymentMethodType: PaymentType | null;
  PaymentMethodCode: PaymentCode | null;
  /** -1 for none. */
  PaymentAccountType: PaymentAccountType | -1;
  QuotedCurrencyCode: Currency | null;
  /** The payment to refund; 0 for a card that buys, else -1. */
  PaymentID: number;
  PayPalPayment: PayPalPayment | null;
  AccountNumber?: string;
  /** A saved card; 0 for a new one. */
  AccountNumberId?: number;
  Expiration?: BackEndDate;
  PaymentFields?: PaymentField[];
  ThreeDSecureAuthReq?: {
    BrowserAccept: string;
    BrowserUserAgent: string;
    IPAddress: string;
    TermUrl: string;
  } | null;
  ThreeDSecureAcsResponse?: AcsResponse;
  /** Loyalty points. */
  Amount?: number;
}

export interface ManagePaymentBody extends ApiEnvelope, DeviceFields {
  /** Null for a guest. */
  CustomerId: string | null;
  Payment: PaymentNode;
}

export interface ThreeDSecureAuthRes {
  ValidationTDSApplicable: boolean;
  /** The page that leads to the card issuer. */
  ValidationTDSPaReq: string;
}

export interface ManagePaymentAnswer extends ApiAnswer {
  BookingSum?: BookingSum | null;
  Booking?: Pick<Booking, 'BookingSum'> | null;
  Payment?: (Partial<BookingPayment> & { ThreeDSecureAuthRes?: ThreeDSecureAuthRes | null }) | null;
  /** Of a payment in points; the finalisation names it. */
  LoyaltyTransactionId?: string | null;
}

/** The operation's own fields: which are sent depends on the session. */
export interface FinalizeBookingFields {
  LoyaltyTransactionId?: string | null;
  JourneySpecialOperation?: { IsLoyaltyGiftBooking: boolean };
  /** The carnet that pays, and the holder of a business carnet. */
  AssetNumber?: string | null;
  IdPartner?: string;
  /** The loyalty benefit that was used. */
  ProductName?: string;
}

export interface FinalizeBookingBody extends ApiEnvelope, DeviceFields, FinalizeBookingFields {
  IMEI: string;
}

export interface FinalizeBookingAnswer extends ApiAnswer {
  BookingSummary?: { PNR: string; BookingSum: BookingSum } | null;
}

export interface ExternalPaymentFinalizeBookingBody extends ApiEnvelope, DeviceFields {
  IMEI: string;
  Payment: {
    PayPalPayment: PayPalPayment;
    AccountType: PaymentAccountType | null;
    AccountNumberId: number;
    PaymentID: number;
    PaymentMethodType: PaymentType;
    PaymentMethodCode: PaymentCode;
    QuotedCurrencyCode: Currency;
  };
  /** Only of a customer who keeps the PayPal agreement. */
  CustomerId?: string;
}

export interface StartPayPalTransactionBody extends ApiEnvelope {
  EnableBillingAgreement: boolean;
  SuccessURL: string;
  FailURL: string;
  Culture: number;
  Amount: number;
}

export interface StartPayPalTransactionAnswer extends ApiAnswer {
  ExpressCheckoutUrl: string;
  Token: string;
}

export type CancelInProcessPaymentBody = Pick<ApiEnvelope, 'Signature'>;

export type DisplayCashAndPointBody = ApiEnvelope;

export interface DisplayCashAndPointAnswer extends ApiAnswer {
  IsCashAndPointEligible: boolean;
  /** In points; the misspelled name is the back end's. */
  CashAndPointEligibleData?: {
    MinimunThreshold?: number;
    MaximumThreshold: number;
    AvailableThreshold: number;
    /** Euro for each point. */
    ConversionRate: number;
    Step?: number;
  } | null;
}

// After the purchase

export interface AddBookingCommentsBody extends ApiEnvelope {
  RecordLocator: string;
  BookingComments: { CommentText: string; CommentType?: string }[];
}

export interface AddBookingCommentsAnswer extends ApiAnswer {
  AcquiredRequest: boolean;
}

export type GetPDFTicketBody = Pick<ApiEnvelope, 'Signature'>;

export interface GetPDFTicketAnswer extends ApiAnswer {
  PdfUrl: string;
}
