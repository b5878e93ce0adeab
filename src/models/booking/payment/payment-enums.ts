/** What the traveller chose. Kept on the device as the preferred way to pay, so the values must not change. */
export enum PaymentCategory {
  CreditCard = 'CreditCard',
  Paypal = 'Paypal',
  /** The customer's wallet with the operator. */
  CreditShell = 'CreditShell',
  /** Credit from an earlier booking, named by that booking's code. */
  CreditoTirvo = 'CreditoTirvo',
  VoucherPromo = 'VoucherPromo',
  CashAndPoints = 'CashAndPoints',
  LoyaltyPoints = 'LoyaltyPoints',
  Carnet = 'Carnet',
  /** Methods that the app never offers but that a booking made elsewhere may have been paid with. */
  OtherRefundable = 'OtherRefundable',
}

/** The method that the back end records, its `PaymentMethodCode`. */
export enum PaymentCode {
  Visa = 'VI',
  Visa3ds = 'V3',
  Mastercard = 'MC',
  Mastercard3ds = 'M3',
  PostePay = 'PY',
  AmericanExpress = 'AX',
  DinersClub = 'DI',
  Paypal = 'PL',
  CreditShell = 'CS',
  CreditFile = 'CF',
  CashAndPoints = 'CP',
  LoyaltyPoints = 'LP',
  Voucher = 'VO',
  /** What is left of a voucher: never refunded. */
  Voucher_ADJ = 'VA',
  Carnet = 'CR',

  AmexPrepaid = 'XP',
  AgencyCredit = 'AG',
  AirPlus = 'AP',
  Barter = 'BA',
  Amex_EBTA = 'EB',
  Amex_BTA = 'BT',
  JCB = 'JC',
  Cash = 'CA',
  DinersPrepaid = 'DP',
  JTB = 'JT',
  Masterpass = 'MP',
  MastercardPrepaid = 'M2',
  PagoBancomat = 'PB',
  Maestro = 'MA',
  VisaPrepaid = 'V2',
}

/** How the back end processes a payment, its `PaymentMethodType`. */
export enum PaymentType {
  /** A card. */
  ExternalAccount = 'ExternalAccount',
  PrePaid = 'PrePaid',
  CreditFile = 'CreditFile',
  CreditShell = 'CreditShell',
  Voucher = 'Voucher',
  Refund = 'Refund',
}

export enum PaymentAccountType {
  Unmapped = 0,
  /** The account is a booking. */
  Pnr = 1,
  /** The account is the customer's wallet. */
  CreditShell = 2,
}

export enum BookingPaymentStatus {
  New = 0,
  Received = 1,
  Pending = 2,
  Approved = 3,
  Declined = 4,
  PendingCustomerAction = 5,
}

/** What became of a promotion that was made for one customer. */
export enum CrmPromotionTracking {
  View = 0,
  /** The finished booking used it. */
  Agree = 1,
  NotAgree = 2,
}
