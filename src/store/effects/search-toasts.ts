import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { GetAvailableTrainsAnswer } from '~/models/api/booking-messages';
import type { ApiWarning } from '~/models/api/envelope';
import { ErrorCode, WarningDetail } from '~/models/api/error-code';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { SearchRequest } from '~/models/booking/search/search-request';
import { PromotionType } from '~/models/customer/agent';
import { countVipPassengers } from '~/services/booking/search/complete-search';
import type { AvailableTrains } from '~/services/booking/search/train-search';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { VyxVipDiscountSvc } from '~/services/reference/content/vyx-vip-discount-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';

const VALID = 'toast-promocode-kdr code-valid';
const INVALID = 'toast-promocode-kdr code-invalid';

type PromocodeStatus = 'PROMOCODE_VALID' | 'PROMOCODE_INAPPLICABLE' | 'PROMOCODE_NOT_VALID';

function refusalOf({ Code, Details }: ApiWarning): PromocodeStatus | null {
  if (Code === ErrorCode.PromoCodeInapplicable) return 'PROMOCODE_INAPPLICABLE';
  const isNotApplied =
    Code === ErrorCode.OtherServiceInformation && !!Details?.includes(WarningDetail.PromotionNotApplied);
  return Code === ErrorCode.PromoCodeNotFound || isNotApplied ? 'PROMOCODE_NOT_VALID' : null;
}

/** The last refusal holds. */
export const readPromocodeStatus = ({ Warnings }: GetAvailableTrainsAnswer): PromocodeStatus =>
  (Warnings ?? []).map(refusalOf).findLast((refusal) => refusal !== null) ?? 'PROMOCODE_VALID';

/** Tells which reductions a search for trains has brought, and which not. */
@Injectable({ providedIn: 'root' })
export class SearchToasts {
  private readonly vyxVipDiscountSvc = inject(VyxVipDiscountSvc);
  private readonly customerSvc = inject(CustomerSvc);
  private readonly alertUI = inject(AlertUI);
  private readonly translate = inject(TranslateService);

  /** Takes the request as it was sent: the client adds the customer's own reductions to it. */
  show({ answer, searchReq }: AvailableTrains, identity: BookingIdentity): void {
    const isPurchaseInEuro = identity.isSessionBuyTicket(Currency.Euro);
    const isVipDiscountFor = this.vyxVipDiscountSvc.hasValidDiscountApplied(countVipPassengers(searchReq));
    if (searchReq.Promocode) this.showPromocode(searchReq.Promocode, readPromocodeStatus(answer));
    else if (isVipDiscountFor === false && isPurchaseInEuro) this.showVipLimit();

    if (isPurchaseInEuro && this.hasVoucher(searchReq)) {
      this.alertUI.showToast('PROMO_VOUCHER_APPLIED', 'BOOKING', { delay: 1000, duration: 3000, cssClass: VALID });
    }
    if (identity.isSessionEditJourney()) {
      this.alertUI.showToast('EDIT_JOURNEY_WARNING', 'BOOKING', {
        delay: 1200,
        duration: 4000,
        cssClass: 'warning-message',
      });
    }
  }

  /** The code of the customer's loyalty level comes by itself: nobody waits for word of it. */
  private showPromocode(code: string, status: PromocodeStatus): void {
    const vipCode = this.vyxVipDiscountSvc.currentVipDiscount?.promocode;
    if (vipCode?.toLowerCase() === code.toLowerCase()) return;
    const isValid = status === 'PROMOCODE_VALID';
    const duration = isValid ? 2000 : 3500;
    this.alertUI.showToast(status, 'BOOKING', { delay: 1000, duration, cssClass: isValid ? VALID : INVALID });
  }

  private showVipLimit(): void {
    const maxPax = this.vyxVipDiscountSvc.currentVipDiscount?.maxPaxCount;
    const text = this.translate.instant('BOOKING.ALERTS.VIP_DISCOUNT_RULE_INVALID.message', { maxPax }) as string;
    this.alertUI.showToast('', 'BOOKING', { delay: 1200, duration: 6000, cssClass: 'warning-message', text });
  }

  private hasVoucher(request: SearchRequest): boolean {
    const [voucher] = this.customerSvc.getAvailablePromotions([PromotionType.Voucher]);
    return SearchRequest.HasPromoCrmVoucher(request, voucher?.PromotionId);
  }
}
