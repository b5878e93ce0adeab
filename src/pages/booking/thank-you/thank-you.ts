import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { FareLockViewComponent } from '~/components/booking/fare-lock-notice/fare-lock-view';
import { LoyaltyGiftViewComponent } from '~/components/booking/loyalty-gift/loyalty-gift-view';
import { PartnerRedirectCompComponent } from '~/components/editorial/partner-redirect/partner-redirect-comp';
import { ReseatingResultComponent } from '~/components/ticket/reseating-result/reseating-result';
import { TicketBodyComponent } from '~/components/ticket/ticket-body/ticket-body';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import type { SeatChangeResult } from '~/models/api/operation-messages';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Ticket } from '~/models/ticket/ticket';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AppRatingSvc } from '~/services/analytics/app-rating-svc';
import { AppsFlyerSvc } from '~/services/analytics/apps-flyer-svc';
import { StoreHelper } from '~/services/booking/store-helper';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { storeIdentity } from '~/store/booking/booking-selectors';

interface ThankYouParams {
  readonly model: Ticket;
  /** Whether a group sits side by side, for each journey. */
  readonly reseating?: readonly SeatChangeResult[];
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    BookingThankYouPage: ThankYouParams;
  }
}

/** Ends a purchase: the new ticket, and the way to the next trip. */
@Component({
  selector: 'page-booking-thankyou',
  imports: [
    FareLockViewComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    LoyaltyGiftViewComponent,
    PartnerRedirectCompComponent,
    ReseatingResultComponent,
    SentenceCasePipe,
    TicketBodyComponent,
    TranslatePipe,
    TvIcon,
    TvPageHeader,
  ],
  templateUrl: './thank-you.html',
  styleUrl: './thank-you.css',
})
export class BookingThankYouPage extends TraceablePage {
  override readonly analyticsCfg = { disableScreenAutoTracking: true };
  override readonly screenName = ScreenName.BookingThankYou;

  readonly params = input.required<ThankYouParams>();

  private readonly identity = inject(Store).selectSignal(storeIdentity);
  private readonly storeHelper = inject(StoreHelper);
  private readonly navigationHelper = inject(NavigationHelper);
  private readonly appsFlyerSvc = inject(AppsFlyerSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly appRatingSvc = inject(AppRatingSvc);

  protected readonly ticket = computed(() => this.params().model);
  protected readonly reseatingResults = computed(() => this.params().reseating ?? []);
  protected readonly ticketConfig = computed(() => ({
    ...Ticket.CONFIG_FOR_BUY_INTENT,
    canShowStandaloneTools: false,
    showSeatNumber: !this.ticket().isTicketWithFareLock,
    excludeFees: [],
  }));
  protected readonly showUseAnotherCouponAction = signal(false);

  private isRevenueReported = false;
  private readonly ownIdentity = this.identity();
  /** The next purchase has begun already: here, or by a link whose page is ready before this one hears that it leaves. */
  private readonly skipStateResetOnPageLeave = computed(() => this.identity() !== this.ownIdentity);

  ionViewWillEnter(): void {
    this.showUseAnotherCouponAction.set(this.isCouponAvailable(this.identity()));
  }

  ionViewDidEnter(): void {
    const ticket = this.ticket();
    // Money came in once, however often the traveller returns from the messages.
    if (!this.isRevenueReported) this.appsFlyerSvc.trackPurchaseEvent(new Ticket(ticket));
    this.isRevenueReported = true;
    void this.analyticsSvc.trackBookingFlow_success(ticket);
    this.appRatingSvc.promptForRatingRequest();
  }

  ionViewWillLeave(): void {
    if (!this.skipStateResetOnPageLeave()) this.storeHelper.resetBookingState();
  }

  /** The session's carnet was read before this purchase took its coupon. */
  isCouponAvailable(identity: BookingIdentity): boolean {
    return identity.isSessionBuyWithCarnet() && (identity.carnet?.couponsAvailable ?? 0) > 1;
  }

  bookWithSameCarnet(): void {
    const carnet = this.identity().carnet;
    if (!carnet || this.skipStateResetOnPageLeave()) return;
    this.storeHelper.setSessionBuyWithCarnet({ ...carnet, couponsAvailable: carnet.couponsAvailable - 1 });
    void this.navigationHelper.resetToSearchPage({}, { animated: true, direction: 'back' });
  }

  resetToHome(): void {
    void this.navigationHelper.resetToHomePage({}, { animated: true, direction: 'forward' });
  }
}
