import type { BookingSum } from '~/models/api/booking-records';
import type { FeeCode } from '~/models/booking/charges/fee-code';
import { ChargeType } from '~/models/booking/charges/fee-code';
import {
  ChargesForBuy,
  ChargesForEditing,
  ChargesForLoungeLyp,
  ChargesForUpgradeLyp,
} from '~/models/booking/charges/fee-code-lists';
import type { FeesRecap } from '~/models/booking/charges/fees-recap';
import { reduceChargesByCode } from '~/models/booking/charges/fees-recap';
import { CommonHelper } from '~/models/common/common-helper';
import type { ItalyDateTime } from '~/models/common/date-helper';
import { LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import type { Ticket } from '~/models/ticket/ticket';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { SessionIntent } from '~/models/booking/booking-identity';
import type { CartData } from './cart-data';

/** What a cart costs, in euro or in loyalty points as the session is paid. */
export interface AmountsRecap {
  readonly balanceDue: number;
  readonly totalCost: number;
  /** The total of the ticket that is changed, and what the change adds to its fares and fees. */
  readonly totalOfAsset: number;
  readonly deltaFaresWithAssets: number;
  readonly deltaFeesWithAssets: number;
  readonly fareLockTotalDeposit: number;
  readonly fareLockTotalCost: number;
}

export interface FeesOptions {
  readonly withoutPromotion?: boolean;
  /** Of a ticket that is changed, the fees of earlier changes count too. */
  readonly ignoreModificationDate?: boolean;
  readonly excludedCodes?: readonly FeeCode[];
}

const NOTHING: AmountsRecap = {
  balanceDue: 0,
  totalCost: 0,
  totalOfAsset: 0,
  deltaFaresWithAssets: 0,
  deltaFeesWithAssets: 0,
  fareLockTotalDeposit: 0,
  fareLockTotalCost: 0,
};

const difference = (a: number, b: number) => CommonHelper.RoundFloats(a - b);

/** Fees since the ticket's last change are those of the session that changes it. */
export function findLastChange(identity: BookingIdentity): ItalyDateTime | null {
  return identity.isSessionEditOrCancel() ? (identity.ticket?.modifiedAt ?? null) : null;
}

export function readFees(cart: CartData, options: FeesOptions = {}): FeesRecap {
  const { identity, stateHelper, journeyOut, journeyIn, paxs } = cart;
  if (!stateHelper.state) {
    const fares = [journeyOut?.fareElected, journeyIn?.fareElected];
    return reduceChargesByCode(stateHelper.getJourneyPaxFareCharges([ChargeType.PromotionDiscount], fares, paxs));
  }
  const { withoutPromotion = false, ignoreModificationDate = false, excludedCodes = [] } = options;
  const codes = identity.isSessionEditOrCancel() ? ChargesForEditing : ChargesForBuy;
  return stateHelper.parseFeesRecap(
    codes.filter((code) => !excludedCodes.includes(code)),
    withoutPromotion ? [] : [ChargeType.PromotionDiscount],
    ignoreModificationDate ? null : findLastChange(identity),
  );
}

export function readAmounts(cart: CartData): AmountsRecap {
  const { identity, stateHelper } = cart;
  if (identity.isSessionBuyProduct()) return readProductAmounts(cart);

  const recap = { ...NOTHING, ...(identity.ticket && compareWithTicket(cart, identity.ticket)) };
  const summary = stateHelper.nodeBookingSum;
  if (!summary) {
    const fares = identity.isSessionEditTicket(Currency.LoyaltyPoint) ? 0 : sumUpFares(cart, cart);
    return { ...recap, balanceDue: fares, totalCost: fares };
  }
  return {
    ...recap,
    balanceDue: summary.BalanceDue,
    totalCost: readTotalCost(cart, recap, summary),
    ...readOfferAmounts(identity),
    ...readFareLockAmounts(cart),
  };
}

export function readQuotationCurrency({ identity }: CartData): Currency {
  if (identity.isSessionBuy()) return identity.currency ?? Currency.Euro;
  if (!identity.isSessionEditAncillaryStandalone()) return Currency.Euro;
  const { loungeData, upgradeData } = identity.assetParams ?? {};
  const isPaidInPoints = loungeData
    ? loungeData.costType === LoungeCostType.AutomaticLoyalty
    : upgradeData?.costType === UpgradeCostType.AutomaticLoyalty;
  return isPaidInPoints ? Currency.LoyaltyPoint : Currency.Euro;
}

function readProductAmounts({ identity, product }: CartData): AmountsRecap {
  const item = product?.ProductItem[0];
  if (!item) return NOTHING;
  const price = (identity.currency === Currency.LoyaltyPoint ? item.LoyaltyPoints : item.Price) ?? 0;
  return { ...NOTHING, balanceDue: price, totalCost: item.Promotion?.PromotionPrice ?? price };
}

/** Fares count for the passengers of the cart, also those of the ticket. */
function sumUpFares(cart: CartData, { journeyOut, journeyIn }: CartData | Ticket): number {
  const amounts = [journeyOut, journeyIn].map((journey) =>
    cart.stateHelper.getAmountTotalOfJourneyFare(journey?.fareElected, cart.paxs),
  );
  return CommonHelper.RoundFloats(amounts[0] + amounts[1]);
}

function compareWithTicket(cart: CartData, ticket: Ticket): Partial<AmountsRecap> {
  const { identity } = cart;
  const isPaidInPoints = identity.isSessionEditTicket(Currency.LoyaltyPoint);
  const excludedCodes = identity.isSessionEditTicket() ? [...ChargesForLoungeLyp, ...ChargesForUpgradeLyp] : [];
  const fees = readFees(cart, { withoutPromotion: true, ignoreModificationDate: true, excludedCodes });
  return {
    totalOfAsset: ticket.totalCost,
    deltaFaresWithAssets: isPaidInPoints ? 0 : difference(sumUpFares(cart, cart), sumUpFares(cart, ticket)),
    deltaFeesWithAssets: difference(fees.total, ticket.getFeesRecap(true, null, excludedCodes).total),
  };
}

function readTotalCost({ identity }: CartData, recap: AmountsRecap, summary: BookingSum): number {
  // As in the total of a ticket: what its price lock has cost is neither part of its price nor given back.
  const total = difference(summary.TotalCost, summary.TotalDepositAmount ?? 0);
  switch (identity.intent) {
    case SessionIntent.EditJourney:
    case SessionIntent.EditPaxDetails:
      return CommonHelper.RoundFloats(recap.deltaFaresWithAssets + recap.deltaFeesWithAssets);
    case SessionIntent.CancelAndRefund:
      // Points go back as points. On a carnet's ticket, only what was added later has cost money.
      if (identity.currency === Currency.LoyaltyPoint)
        return difference(recap.totalOfAsset, summary.TotalLoyaltyPoints ?? 0);
      return identity.currency === Currency.Carnet ? -summary.BalanceDue : difference(recap.totalOfAsset, total);
    default:
      return total;
  }
}

/** An upgrade or lounge paid in points has a total of its own: that of the booking is in euro. */
function readOfferAmounts(identity: BookingIdentity): Partial<AmountsRecap> {
  if (!identity.isSessionEditAncillaryStandalone(Currency.LoyaltyPoint)) return {};
  const offer = identity.assetParams?.upgradeData ?? identity.assetParams?.loungeData;
  if (!offer?.bookingSum) return { totalCost: 0 };
  // The ticket's total also has the points that it cost before.
  const { balanceDue } = offer.bookingSum;
  return { balanceDue, totalCost: balanceDue };
}

function readFareLockAmounts({ identity, fareLockChoice, stateHelper }: CartData): Partial<AmountsRecap> {
  if (!identity.isSessionBuyTicket() || !fareLockChoice) return {};
  return {
    fareLockTotalCost: fareLockChoice.priceForBooking,
    fareLockTotalDeposit: stateHelper.totalDepositAmount ?? 0,
  };
}
