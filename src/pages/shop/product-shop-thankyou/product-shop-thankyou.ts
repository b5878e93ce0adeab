/*
 * Shows the result of a finished shop purchase and offers the way back to the home page. The shop
 * state is taken from the store as a plain snapshot during construction, and the other fields are
 * derived from it, so later dispatches do not alter what the page shows. The field order matters:
 * the snapshot must exist before `model` and the cities, and `model` before `pax` and the
 * direction flag.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { CarnetBodyComponent } from '~/components/shop/carnet-body/carnet-body';
import { CarnetRoute } from '~/components/shop/carnet-route';
import { OrderTotal } from '~/components/shop/order-total/order-total';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import type { City, Station } from '~/models/reference/station';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { ProductReducers } from '~/services/shop/product-reducers';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { storeProductShop } from '~/store/shop/shop-selectors';

/**
 * Null, a place without a `cityName` key and a key that holds null or undefined all end as an
 * empty string, so the template need not tell them apart.
 */
const readCity = (place: City | Station | null): string => (place && 'cityName' in place ? place.cityName : '') ?? '';

/** Ends a purchase in the shop. */
@Component({
  selector: 'page-product-shop-thankyou',
  imports: [
    CarnetBodyComponent,
    CarnetRoute,
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    OrderTotal,
    SafeHtmlPipe,
    SentenceCasePipe,
    TranslatePipe,
    TvIcon,
    TvPageHeader,
  ],
  templateUrl: './product-shop-thankyou.html',
  styleUrl: './product-shop-thankyou.css',
})
export class ProductShopThankYouPage extends TraceablePage {
  override readonly screenName = ScreenName.BuyCarnetThankYou;

  private readonly navigationHelper = inject(NavigationHelper);

  /** Read once: the next purchase may begin while this page is still seen. */
  private readonly productShopState = inject(Store).selectSignal(storeProductShop)();
  protected readonly model = this.productShopState.cart;
  protected readonly depCity = readCity(this.productShopState.route.dep);
  protected readonly arrCity = readCity(this.productShopState.route.arr);
  /**
   * Stays undefined when the cart has no passengers; otherwise the first one stands for the buyer.
   */
  protected readonly pax = this.model.paxs?.passengers[0];
  /**
   * A cart without a product counts as one with no attributes, so the reducer still gets an array.
   */
  protected readonly isMonoDirectional = inject(ProductReducers).getAttribute_IsMonoDirectional(
    this.model.product?.ProductAttributes ?? [],
  );

  resetToHome(): void {
    void this.navigationHelper.resetToHomePage({}, { animated: true, direction: 'forward' });
  }
}
