import { Injectable, inject } from '@angular/core';
import { ENV } from '~/config/env';
import { findVipDiscount } from '~/models/reference/content/vip-discounts';
import type { VipDiscount, VipDiscountsDocument } from '~/models/reference/content/vip-discounts';
import { AuthSvc } from '~/services/customer/auth-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { VyxMemorySvc } from './vyx-memory-svc';

/** Knows the promo code of each level of the loyalty programme, and remembers the one that was looked up last. */
@Injectable({ providedIn: 'root' })
export class VyxVipDiscountSvc extends VyxMemorySvc<VipDiscountsDocument> {
  protected readonly contentId = ENV.vyx.vipDiscount_IT_EN;
  protected override readonly xmlOptions = { alwaysLists: true };
  protected override readonly parseFailure = 'VYX_VIP_DISCOUNT_FAIL';
  private readonly auth = inject(AuthSvc);
  private readonly settings = inject(SettingsSvc);
  private lastFound: VipDiscount | null = null;

  get currentVipDiscount(): VipDiscount | null {
    return this.lastFound;
  }

  resetCurrentVipDiscount(): void {
    this.lastFound = null;
  }

  getDiscountByLevel(level: string | number): VipDiscount | null {
    this.lastFound = findVipDiscount(this.vyxContent, level, this.settings.language());
    return this.lastFound;
  }

  /** Whether the customer's discount is for so many passengers; null when there is no customer or no discount. */
  hasValidDiscountApplied(passengers: number, refresh = true): boolean | null {
    const customer = this.auth.isCustomerLogged() && this.auth.currentInfo.Agent;
    if (!customer) return null;
    const discount = refresh ? this.getDiscountByLevel(customer.LoyaltyLevel) : this.lastFound;
    return discount && passengers <= discount.maxPaxCount;
  }
}
