import { inject, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import type { UpsellData } from '~/components/booking/upsell-fare/upsell-fare';
import type { Fare } from '~/models/api/booking-records';
import type { Cart } from '~/models/booking/cart/cart';
import { chooseJourney, forgetJourney } from '~/models/booking/cart/cart-choice';
import { findShownProduct } from '~/models/booking/fares/brenvik';
import { canUpsell } from '~/models/booking/fares/can-upsell';
import type { UpsellFareView } from '~/models/booking/fares/upsell-fares';
import { withElectedFare } from '~/models/booking/journeys/elected-fare';
import { readRoute } from '~/models/booking/journeys/journey-route';
import { BookingFlowRules } from '~/models/booking/rules/booking-flow-rules';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { AppsFlyerSvc } from '~/services/analytics/apps-flyer-svc';
import { AvailabilityReducer } from '~/services/booking/search/availability-reducer';
import { AuthSvc } from '~/services/customer/auth-svc';
import { StationSvc } from '~/services/reference/station-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { UpdateCart, UpdateRoute } from '~/store/booking/booking-actions';
import type { ResultsSession } from './results-session';

/** The train that the traveller takes on this side, and its fare. Whatever is chosen goes into the cart. */
export class JourneyChoice {
  private readonly store = inject(Store);
  private readonly reducers = inject(AvailabilityReducer);
  private readonly vyxSvc = inject(VyxFareGridsSvc);
  private readonly stationSvc = inject(StationSvc);
  private readonly auth = inject(AuthSvc);
  private readonly appsFlyer = inject(AppsFlyerSvc);
  private readonly alertUI = inject(AlertUI);
  private readonly translate = inject(TranslateService);

  /** Tapped in the list. */
  readonly selectedJView = signal<JourneyView | null>(null);
  /** In the cart, at the fare that was chosen. */
  readonly selectedByUpsellJView = signal<JourneyView | null>(null);
  /** The train whose fares are shown. */
  readonly upsellData = signal<UpsellData | null>(null);

  /** With the journeys of the ticket, in a session that changes one. */
  private readonly cartAtStart: Cart;

  constructor(private readonly session: ResultsSession) {
    this.cartAtStart = untracked(session.cart);
  }

  /** False for a train that does not go with the ticket's other journey; the traveller is told. */
  select(journey: JourneyView): boolean {
    const { side, cart, seaConnSSRInfo } = this.session;
    if (BookingFlowRules.ApplyRule_validateEditJourneySelection(journey, side(), cart())) {
      const settings = { delay: 250, duration: 5000, cssClass: 'warning-message' };
      this.alertUI.showToast('JOURNEY_INVALID_SELECTION_TIME', 'BOOKING', settings);
      return false;
    }
    const findStation = (code: string) => this.stationSvc.findByCode(code);
    this.store.dispatch(UpdateRoute(readRoute(journey, side(), seaConnSSRInfo(), findStation)));
    this.selectedJView.set(journey);
    return true;
  }

  /** False when there is no choice: the train is taken at the fare that was shown. */
  offerFares(journey: JourneyView): boolean {
    const ticketFare = this.session.journeyInTicket()?.fareElected;
    const faresInProductList = this.reducers.upsellFaresByProduct(journey, ticketFare);
    if (!canUpsell(this.session.identity(), faresInProductList)) return false;
    this.upsellData.set({ faresInProductList, journey });
    return true;
  }

  updateFareElected({ pristine }: UpsellFareView): void {
    const journey = this.selectedJView();
    if (!journey) return;
    this.detectIfEditWithDowngrade(pristine);
    const chosen = withElectedFare(journey, pristine, this.session.identity().currency, this.vyxSvc);
    this.selectedJView.set(chosen);
    this.updateCart(chosen);
  }

  updateCart(journey: JourneyView): void {
    const { side, cart, searchReq, seaConnSSRInfo } = this.session;
    const employeeOffer = this.findEmployeeOffer(journey.fareElected);
    const choice = { journey, employeeOffer, boat: seaConnSSRInfo() };
    if (this.session.identity().isSessionBuy()) {
      this.appsFlyer.trackContentViewEvent(journey, cart(), searchReq().RoundTrip);
    }
    this.selectedByUpsellJView.set(journey);
    this.store.dispatch(UpdateCart(chooseJourney(cart(), side(), choice)));
  }

  /** Takes what was chosen on this side out of the cart. */
  resetCart(): void {
    this.selectedJView.set(null);
    this.selectedByUpsellJView.set(null);
    const { side, cart } = this.session;
    this.store.dispatch(UpdateCart(forgetJourney(cart(), side(), this.cartAtStart)));
  }

  private detectIfEditWithDowngrade(fare: Fare): void {
    const journey = this.session.journeyInTicket();
    const [from, to] = [journey?.fareElected, fare].map((one) => one && findShownProduct(one.ProductClass));
    if (!from || !to || to.sequence >= from.sequence) return;
    const names = { fromProd: from.name, toProd: to.name };
    const text = this.translate.instant('BOOKING.ALERTS.EDIT_WITH_PRODUCT_DOWNGRADE.message', names) as string;
    this.alertUI.showToast('', 'BOOKING', { duration: 2750, cssClass: 'toast-kdr', text });
  }

  private findEmployeeOffer(fare: Fare | undefined) {
    const type = fare && this.vyxSvc.getInfoIfEmployeeOffer(fare.FareBasisCode)?.type;
    return this.auth.employeeOffersAvailable().find(({ OfferType }) => OfferType === type) ?? null;
  }
}
