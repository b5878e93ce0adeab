/*
 * Turns the customer's promotions into cards with a text and a button that starts a new purchase.
 * Without promotions, the discount looked up for the loyalty level fills a single card. Two
 * effects follow the customer input: one refreshes that discount, also when the language changes,
 * the other dispatches a tracking action when a voucher is among the promotions. The template
 * needs both a customer and a text to draw anything.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { Language } from '~/config/language';
import { CrmPromotionTracking } from '~/models/booking/payment/payment-enums';
import type { Agent } from '~/models/customer/agent';
import { PromotionType } from '~/models/customer/agent';
import type { VipDiscount } from '~/models/reference/content/vip-discounts';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { StoreHelper } from '~/services/booking/store-helper';
import { PlatformInfo } from '~/services/device/platform-info';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { VyxVipDiscountSvc } from '~/services/reference/content/vyx-vip-discount-svc';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { TrackCustomerPromotion } from '~/store/booking/booking-actions';
import { BookingEffects } from '~/store/effects/booking-effects';
import { useEffects } from '~/store/effects/use-effects';

/** The operator learns that the customer has seen one of these. */
const promoTypesToTrackAsViewed: readonly PromotionType[] = [PromotionType.Voucher];

/** The offers made for the customer, or the discount of a VIP level where there are none. */
@Component({
  selector: 'loyalty-promotions-crm',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe],
  template: `
    @if (customer(); as customer) {
      @for (text of texts(); track $index) {
        <section class="tv-card">
          <img [src]="image" alt="" />
          <div>
            <h2 class="tv-title">{{ 'PROFILE.PROMOTION_TITLE' | translate: { name: customer.Name } }}</h2>
            <div class="text tv-outside" [innerHTML]="text | safeHtml"></div>
            <ion-button fill="outline" (click)="goToBookingEngine()">
              {{ 'ACTIONS.BUY_NOW' | translate | sentenceCase }}
            </ion-button>
          </div>
        </section>
      }
    }
  `,
  styles: `
    section {
      padding: 0;
      overflow: clip;
    }
    img {
      display: block;
      inline-size: 100%;
      aspect-ratio: 2;
      object-fit: cover;
    }
    section > div {
      padding: var(--tv-4);
    }
    .text {
      margin: var(--tv-1) 0 var(--tv-3);
    }
    ion-button {
      margin: 0;
    }
  `,
})
export class LoyaltyPromotionsCrmComponent {
  readonly customer = input<Agent | null>();

  private readonly store = inject(Store);
  private readonly storeHelper = inject(StoreHelper);
  private readonly navigationHelper = inject(NavigationHelper);
  private readonly vyxVipDiscountSvc = inject(VyxVipDiscountSvc);
  private readonly language = inject(SettingsSvc).language;

  /**
   * Written by the first effect in the constructor and read by texts(). Null means no discount,
   * and then there is no card for it.
   */
  private readonly vipDiscountLvl = signal<VipDiscount | null>(null);
  protected readonly image = `./assets/img/promotion-crm-${inject(PlatformInfo).isTablet ? 'tablet' : 'smartphone'}.jpg`;
  /**
   * One entry makes one card. Promotions win over the discount: a customer with two promotions and
   * a discount gets two cards, not three.
   */
  protected readonly texts = computed(() => {
    const promotions = this.customer()?.AvailablePromotions ?? [];
    if (promotions.length === 0) return this.vipDiscountLvl() ? [this.vipDiscountLvl()?.contentHtml] : [];
    // Italian has its own text; any other language gets the English one.
    const isItalian = this.language() === Language.IT;
    return promotions.map(({ DisplayedTextIta, DisplayedTextEng }) =>
      isItalian ? DisplayedTextIta : DisplayedTextEng,
    );
  });

  constructor() {
    // Effects first run after the constructor is done, so this call comes before the first
    // dispatch of trackAsViewed.
    useEffects(BookingEffects);
    // The search panel, too, reads the discount that is looked up here. Its text is in the language of the moment.
    effect(() => {
      const level = this.customer()?.LoyaltyLevel;
      // The value isn't used, but reading it makes the effect run again when the language changes.
      // Without this line the discount's text would stay in the earlier language.
      this.language();
      // Signals that the lookup itself may read must not become triggers of this effect, hence
      // untracked.
      if (level !== undefined)
        untracked(() => this.vipDiscountLvl.set(this.vyxVipDiscountSvc.getDiscountByLevel(level)));
    });
    // Once for each record of the customer.
    effect(() => {
      // The result is one yes or no for the whole list, so a customer with several vouchers still
      // causes one action.
      const isToldOf = this.customer()?.AvailablePromotions.some(({ PromotionType: type }) =>
        promoTypesToTrackAsViewed.includes(type),
      );
      if (isToldOf) untracked(() => this.trackAsViewed());
    });
  }

  trackAsViewed(): void {
    this.store.dispatch(TrackCustomerPromotion(CrmPromotionTracking.View, Date.now()));
  }

  goToBookingEngine(): void {
    // The reset comes before the navigation, so that the search starts without the intent or
    // currency of a booking that was given up, such as a ticket change or a carnet.
    this.storeHelper.resetBookingState();
    void this.navigationHelper.resetToSearchPage();
  }
}
