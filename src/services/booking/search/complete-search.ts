import { Currency } from '~/models/common/currency';
import { CurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { SearchRequest } from '~/models/booking/search/search-request';
import { PromotionType } from '~/models/customer/agent';
import type { Agent } from '~/models/customer/agent';
import type { VyxVipDiscountSvc } from '~/services/reference/content/vyx-vip-discount-svc';

/**
 * A copy of what the traveller asked, with what the session adds: whether a guest asks, the promotion made
 * for the customer, and the promo code of the customer's loyalty level where no other reduction holds.
 */
export function completeSearch(
  request: SearchRequest,
  customer: Agent | null,
  isGuest: boolean,
  vipDiscountSvc: VyxVipDiscountSvc,
): SearchRequest {
  const completed = new SearchRequest({ ...request, ShowNestedSSR: true, IsGuest: isGuest });
  const promotion = customer?.AvailablePromotions[0];
  const isPromocode = promotion?.PromotionType === PromotionType.Promocode;
  const isVoucher = promotion?.PromotionType === PromotionType.Voucher;
  const hasTypedCode = SearchRequest.HasPromocodeTyped(request);

  if (!SearchRequest.SearchHasEmployeeOffer(request)) {
    const isUseless =
      (isPromocode && hasTypedCode) || (isVoucher && !CurrentBookingIdentity.isSessionBuyTicket(Currency.Euro));
    completed.AgentPromotion = promotion && !isUseless ? { AgentPromotionId: promotion.PromotionId } : null;
  }

  vipDiscountSvc.resetCurrentVipDiscount();
  if (customer && !isPromocode && !hasTypedCode) {
    const discount = vipDiscountSvc.getDiscountByLevel(customer.LoyaltyLevel);
    const isValid = vipDiscountSvc.hasValidDiscountApplied(countVipPassengers(request), false);
    if (discount?.promocode && isValid) completed.Promocode = discount.promocode;
  }
  return completed;
}

/** The passengers who count for the discount of a loyalty level: all but infants. */
export function countVipPassengers({ AdultNumber, ChildNumber, YoungNumber, SeniorNumber }: SearchRequest): number {
  return AdultNumber + ChildNumber + YoungNumber + SeniorNumber;
}
