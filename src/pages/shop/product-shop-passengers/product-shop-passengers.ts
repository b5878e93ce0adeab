import { Component, inject, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { BookingCartComponent } from '~/components/booking/cart-panel/booking-cart';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { CarnetBodyComponent } from '~/components/shop/carnet-body/carnet-body';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import { asShopPassengers } from '~/models/shop/shop-buyer';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { KeptShopSession } from '~/services/shop/kept-shop-session';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { whileShown } from '~/services/ui/navigation/while-shown';
import { ProductShopUpdateCart } from '~/store/shop/shop-actions';
import { storeProductShopCart } from '~/store/shop/shop-selectors';
import { ProductPassengerFormComponent } from './product-passenger-form';

/** Asks who will hold the travel pack, unless that is the customer who buys it. */
@Component({
  selector: 'page-product-shop-passengers',
  imports: [
    BookingCartComponent,
    CarnetBodyComponent,
    IonContent,
    LoginNotifierComponent,
    MessageNotifierComponent,
    ProductPassengerFormComponent,
    SentenceCasePipe,
    TranslatePipe,
    TvPageHeader,
  ],
  template: `
    <tv-page-header [heading]="'PAGE_TITLE.PASSENGERS' | translate | sentenceCase">
      <message-notifier end />
      <login-notifier end [redirectLocked]="false" [redirectNeedsConfirm]="true" />
    </tv-page-header>

    <ion-content>
      <product-passenger-form />
    </ion-content>

    <booking-cart
      actionLabelKey="ACTIONS.GO_TO_PAYMENT"
      [model]="cart()"
      [detailsOptions]="cartDetails"
      (nextPage)="nextStepRequest()"
    >
      <carnet-body [model]="cart().product" />
    </booking-cart>
  `,
})
export class ProductShopPassengersPage extends TraceablePage {
  override readonly screenName = ScreenName.BuyCarnetPax;

  private readonly store = inject<Store<object>>(Store);
  private readonly nav = inject(PageStack);
  private readonly passengerComp = viewChild.required(ProductPassengerFormComponent);

  private readonly keptSession = new KeptShopSession();
  protected readonly cart = whileShown(storeProductShopCart);
  protected readonly cartDetails = { showPaxFaresDiff: false };

  ionViewWillEnter(): void {
    this.keptSession.restore();
  }

  nextStepRequest(): void {
    if (this.nav.busy()) return;
    const passenger = this.passengerComp().submit();
    if (!passenger) return;
    const paxs = asShopPassengers(passenger);
    this.store.dispatch(ProductShopUpdateCart(this.cart().with({ paxs, productOrderID: null })));
    void this.nav.push(NavPages.PRODUCT_SHOP_PAYMENT);
  }
}
