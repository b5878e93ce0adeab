import { PaymentCategory, PaymentCode } from '~/models/booking/payment/payment-enums';

export interface PaymentCategoryRule {
  readonly key: PaymentCategory;
  /** Offered as a choice. */
  readonly ui: boolean;
  /** What may receive the refund of such a payment. */
  readonly refundBy: readonly PaymentCategory[];
}

export interface PaymentCategoryGroup {
  readonly key: PaymentCategory;
  readonly codes: readonly PaymentCode[];
  /** The lowest is refunded first; -1 never. */
  readonly refundPriority: number;
}

export interface PaymentsCategoryRules {
  readonly logged: readonly PaymentCategoryRule[];
  readonly guest: readonly PaymentCategoryRule[];
  readonly grouped: readonly PaymentCategoryGroup[];
  groupByMethod(code: string): PaymentCategoryGroup | undefined;
  groupByKey(key: PaymentCategory): PaymentCategoryGroup | undefined;
}

const { CashAndPoints, CreditCard, Paypal, CreditShell, CreditoTirvo, VoucherPromo, LoyaltyPoints, OtherRefundable } =
  PaymentCategory;

const CARDS = [
  PaymentCode.Visa,
  PaymentCode.Visa3ds,
  PaymentCode.Mastercard,
  PaymentCode.Mastercard3ds,
  PaymentCode.AmericanExpress,
  PaymentCode.DinersClub,
  PaymentCode.PostePay,
];

/** Paid with elsewhere: the app refunds them but does not offer them. */
const OTHERS = [
  PaymentCode.AmexPrepaid,
  PaymentCode.AgencyCredit,
  PaymentCode.AirPlus,
  PaymentCode.Barter,
  PaymentCode.Amex_EBTA,
  PaymentCode.Amex_BTA,
  PaymentCode.JCB,
  PaymentCode.Cash,
  PaymentCode.DinersPrepaid,
  PaymentCode.JTB,
  PaymentCode.Masterpass,
  PaymentCode.MastercardPrepaid,
  PaymentCode.PagoBancomat,
  PaymentCode.Maestro,
  PaymentCode.VisaPrepaid,
];

const offered = (key: PaymentCategory, ...refundBy: PaymentCategory[]): PaymentCategoryRule => ({
  key,
  ui: true,
  refundBy,
});
const hidden = (key: PaymentCategory, ...refundBy: PaymentCategory[]): PaymentCategoryRule => ({
  key,
  ui: false,
  refundBy,
});
const group = (key: PaymentCategory, codes: readonly PaymentCode[], refundPriority = -1): PaymentCategoryGroup => ({
  key,
  codes,
  refundPriority,
});

const createRules = (lists: Pick<PaymentsCategoryRules, 'logged' | 'guest' | 'grouped'>): PaymentsCategoryRules => ({
  ...lists,
  groupByMethod: (method) => lists.grouped.find(({ codes }) => codes.some((code) => code === method)),
  groupByKey: (wanted) => lists.grouped.find(({ key }) => key === wanted),
});

/** How tickets are paid, and where the money goes when they are given back. */
export const PaymentsCategoryRuleForTicket = createRules({
  logged: [
    offered(CashAndPoints, LoyaltyPoints),
    offered(CreditCard, CreditCard),
    offered(Paypal, CreditShell),
    offered(CreditShell, CreditShell),
    offered(CreditoTirvo, CreditShell),
    offered(VoucherPromo),
    hidden(LoyaltyPoints),
    hidden(OtherRefundable, CreditShell),
  ],
  guest: [
    offered(CreditCard, CreditCard),
    offered(Paypal, CreditoTirvo),
    offered(CreditoTirvo, CreditoTirvo),
    offered(VoucherPromo),
    hidden(OtherRefundable, CreditoTirvo),
  ],
  grouped: [
    group(CashAndPoints, [PaymentCode.CashAndPoints], 0),
    group(CreditCard, CARDS, 5),
    group(Paypal, [PaymentCode.Paypal], 10),
    group(CreditShell, [PaymentCode.CreditShell], 20),
    group(CreditoTirvo, [PaymentCode.CreditFile], 30),
    group(OtherRefundable, OTHERS, 40),
    group(VoucherPromo, [PaymentCode.Voucher]),
    group(LoyaltyPoints, [PaymentCode.LoyaltyPoints]),
  ],
});

/** Carnets and other products are never refunded in the app. */
export const PaymentsCategoryRuleForProductShop = createRules({
  logged: [offered(CreditCard), offered(Paypal), hidden(LoyaltyPoints)],
  guest: [offered(CreditCard), offered(Paypal)],
  grouped: [
    group(CreditCard, CARDS),
    group(Paypal, [PaymentCode.Paypal]),
    group(LoyaltyPoints, [PaymentCode.LoyaltyPoints]),
  ],
});
