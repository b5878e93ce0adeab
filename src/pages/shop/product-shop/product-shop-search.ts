/*
 * Runs the search for travel packs and carries the chosen one into the cart. Opening the page
 * begins a shop session; `search` begins another in the right currency, dispatches the request and
 * remembers it. The answer comes back through the store subscription made in `ngOnInit`, and
 * `showAnswer` turns it into an alert or a delayed list. `selectProduct` then aligns route and
 * cart with the chosen product before the next page is pushed. Since other shops share the same
 * store state, the session is restored on each entry and answers are matched to the request.
 */
import type { ElementRef, OnInit } from '@angular/core';
import { Component, computed, DestroyRef, inject, input, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { RoutePnlComponent } from '~/components/booking/route-panel/route-panel';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { SlideshowComponent } from '~/components/editorial/slideshow/slideshow';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvMessage } from '~/components/ui/tv-message';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import { ErrorApi } from '~/models/api/error-api';
import { SessionIntent } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { SlideshowContext } from '~/models/editorial/slideshow-context';
import { FlowContext } from '~/models/reference/flow-context';
import type { Place } from '~/models/reference/place';
import { nameOf } from '~/models/reference/place';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import type { Product } from '~/models/shop/product';
import type { ProductsAvailabilityAnswer } from '~/models/shop/products-search';
import { AssetProductType } from '~/models/shop/products-search';
import { asShopPassengers } from '~/models/shop/shop-buyer';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { ApiBase } from '~/services/api/api-base';
import { StoreHelper } from '~/services/booking/store-helper';
import { AuthSvc } from '~/services/customer/auth-svc';
import { VyxWebPortalsCfgSvc } from '~/services/reference/content/vyx-web-portals-cfg-svc';
import { StationsStorage } from '~/services/reference/stations-storage';
import { KeptShopSession } from '~/services/shop/kept-shop-session';
import { ProductReducers } from '~/services/shop/product-reducers';
import { afterPaint } from '~/services/ui/after-paint';
import { bringIntoView } from '~/services/ui/bring-into-view';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { StackView } from '~/services/ui/navigation/stack-view';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { whileShown } from '~/services/ui/navigation/while-shown';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { ProductShopEffects } from '~/store/effects/product-shop-effects';
import { useEffects } from '~/store/effects/use-effects';
import { ProductShopUpdateCart, ProductShopUpdateRoute, SearchProductsAvailable } from '~/store/shop/shop-actions';
import { storeProductShop, storeProductShopRoute, storeProductShopSearchResp } from '~/store/shop/shop-selectors';
import type { ProductShopState } from '~/store/shop/shop-state';
import { ProductCarnetComponent } from './product-carnet';

export interface ProductShopParams {
  /** `BuyProductCarnetTirvo` or `BuyProductCarnetBusiness`. */
  readonly productIntent?: SessionIntent;
}

/**
 * Merges the parameters of this page into the shared interface for the compiler; it does nothing
 * at run time.
 */
declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ProductShopSearchPage: ProductShopParams;
  }
}

/** The banner has folded by then. */
const PAUSE_BEFORE_LIST_MSEC = 500;

/** Where travel packs are bought: between which cities, in euro or points, and then which one. */
@Component({
  selector: 'page-product-shop',
  imports: [
    IonButton,
    IonContent,
    IonSpinner,
    LoginNotifierComponent,
    MessageNotifierComponent,
    ProductCarnetComponent,
    RoutePnlComponent,
    SentenceCasePipe,
    SlideshowComponent,
    TranslatePipe,
    TvCheck,
    TvIcon,
    TvMenuButton,
    TvMessage,
    TvPageHeader,
  ],
  templateUrl: './product-shop-search.html',
  styleUrl: './product-shop-search.css',
})
export class ProductShopSearchPage extends TraceablePage implements OnInit {
  override readonly screenName = ScreenName.BuyCarnetSearch;
  readonly params = input<ProductShopParams>({});

  private readonly store = inject<Store<object>>(Store);
  private readonly storeHelper = inject(StoreHelper);
  private readonly auth = inject(AuthSvc);
  private readonly webPortalsCfg = inject(VyxWebPortalsCfgSvc);
  private readonly productReducers = inject(ProductReducers);
  private readonly stationsStorage = inject(StationsStorage);
  private readonly nav = inject(PageStack);
  private readonly alertUI = inject(AlertUI);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly destroyRef = inject(DestroyRef);
  private readonly view = inject(StackView);
  /**
   * Begun with each session in `beginSession` and restored in `ionViewWillEnter`; the two must
   * stay paired.
   */
  private readonly keptSession = new KeptShopSession();
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  protected readonly productShopCtx = FlowContext.PRODUCT_SHOP;

  /**
   * A given intent wins. Without one, the context of the app decides between the two shops.
   */
  private readonly shopIntent = computed(
    () =>
      this.params().productIntent ??
      (ApiBase.IsTirvoCtx() ? SessionIntent.BuyProductCarnetTirvo : SessionIntent.BuyProductCarnetBusiness),
  );
  private readonly isCarnetTirvoShop = computed(() => this.shopIntent() === SessionIntent.BuyProductCarnetTirvo);
  protected readonly slideshowCtx = computed(() =>
    this.isCarnetTirvoShop() ? SlideshowContext.CarnetShop : SlideshowContext.CarnetBusinessShop,
  );
  /** A business without an account needs an invoice, which there is none of for points. */
  protected readonly canUseLYP = computed(
    () =>
      this.auth.isCustomerLogged() &&
      this.webPortalsCfg.isProductCarnetLoyaltyRetrievable &&
      (this.isCarnetTirvoShop() || !ApiBase.IsTirvoCtx()),
  );
  /**
   * Only the wish of the customer: `search` also checks `canUseLYP`, so a tick left over from
   * before cannot lead to a search in points once they are not allowed.
   */
  protected readonly useLYP = signal(false);
  /** Of the last search. */
  protected readonly currency = signal(Currency.Euro);

  private readonly shopState = this.store.selectSignal(storeProductShop);
  /**
   * Feeds the cities on display. The methods below read `shopState` instead when they act.
   */
  private readonly route = whileShown(storeProductShopRoute);
  protected readonly cityFrom = computed(() => this.route().dep);
  protected readonly cityTo = computed(() => this.route().arr);
  protected readonly searchReady = computed(() => this.cityFrom() !== null && this.cityTo() !== null);

  /**
   * Changes with the first successful answer; a failed or a repeated search leaves it as it is.
   */
  protected readonly viewState = signal<'composeRoute' | 'searchMode'>('composeRoute');
  protected readonly loadingResult = signal(false);
  protected readonly showResult = signal(false);
  /**
   * Null means that there is no list to show yet, an empty array that the search found nothing.
   */
  protected readonly productsAvailable = signal<readonly Product[] | null>(null);
  /**
   * The request object as the store held it after the dispatch. It is compared by identity, so an
   * equal request from another page does not match.
   */
  private asked: ProductShopState['searchReq'] = null;
  private listTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    super();
    // Set up in the constructor, before `ngOnInit` and `search` dispatch anything.
    useEffects(ProductShopEffects);
    // A list still waiting for its pause would otherwise be filled in after the page is gone.
    this.destroyRef.onDestroy(() => clearTimeout(this.listTimer));
  }

  /**
   * The session starts with an empty route and in euro, before the page listens for answers.
   */
  ngOnInit(): void {
    this.beginSession(Currency.Euro, true);
    this.store
      .select(storeProductShopSearchResp)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((answer) => {
        // The store emits its present value on subscription, and null while there is no answer.
        // Neither may be taken for a result when no search is running.
        if (!answer || !this.loadingResult()) return;
        // The same page may stand over this one: only the one that has asked is answered.
        if (this.shopState().searchReq === this.asked) this.showAnswer(answer);
        else this.loadingResult.set(false);
      });
  }

  /** Another shop may have stood over this one: what was found for euro is not to be paid in points, nor the reverse. */
  ionViewWillEnter(): void {
    this.keptSession.restore();
  }

  findCities(params: StationFinderParams): void {
    // The empty `routesGranted` comes after the spread and so replaces one given in `params`.
    void this.nav.push(NavPages.STATION_FINDER, { ...params, routesGranted: [] });
  }

  /**
   * Does nothing while a search runs or a city is missing. Otherwise it clears the old result,
   * fixes the currency, begins a session and sends the request, in that order.
   */
  search(): void {
    const { dep, arr } = this.shopState().route;
    if (this.loadingResult() || !dep || !arr) return;
    // The last answer may still be in its pause; its timer would put old products into the list
    // cleared below.
    clearTimeout(this.listTimer);
    // Decided once, so that the displayed currency, the session and the product type agree: with
    // points it is `LoyaltyPoint` and `CarnetLoyalty`, else `Euro` and `Carnet`.
    const inPoints = this.useLYP() && this.canUseLYP();
    this.productsAvailable.set(null);
    this.showResult.set(false);
    this.loadingResult.set(true);
    this.currency.set(inPoints ? Currency.LoyaltyPoint : Currency.Euro);
    // The route is not reset here, as the cities just read are those being searched. The cart gets
    // the currency in which the product will be paid.
    this.beginSession(this.currency());
    this.store.dispatch(
      SearchProductsAvailable({
        ProductType: inPoints ? AssetProductType.CarnetLoyalty : AssetProductType.Carnet,
        DepartureCity: nameOf(dep),
        ArrivalCity: nameOf(arr),
      }),
    );
    // Must follow the dispatch directly: before it the store holds an older request, and later
    // another page may have replaced it.
    this.asked = this.shopState().searchReq;
  }

  /**
   * Puts product and holder in the cart and moves on. Navigation comes last, because the next page
   * reads the store.
   */
  selectProduct(product: Product): void {
    // A second tap during a page change would push another page.
    if (this.nav.busy()) return;
    const { cart } = this.shopState();
    const customer = this.auth.isAnonymousUser() ? null : this.auth.currentInfo.Agent;
    // In the Tirvo context the customer is the holder only in the Tirvo shop. In the other context
    // the customer fills in only when the cart has no passengers yet.
    const isForCustomer = ApiBase.IsTirvoCtx() ? this.isCarnetTirvoShop() : !cart.paxs;
    const paxs =
      customer && isForCustomer
        ? asShopPassengers({ name: customer.Name, surname: customer.Surname, email: customer.Email })
        : cart.paxs;
    this.takeRouteOf(product);
    // The order id is set to null with each choice, so that one from an earlier product does not
    // go along with the new one.
    this.store.dispatch(ProductShopUpdateCart(cart.with({ paxs, product, productOrderID: null })));
    this.nextStep(customer === null);
  }

  /**
   * Starts the session before keeping it, so that what is kept belongs to the new one. The route
   * survives unless `resetRoute` is set.
   */
  private beginSession(currency: Currency, resetRoute = false): void {
    this.storeHelper.startProductShopSession(this.shopIntent(), currency, resetRoute);
    this.keptSession.begin();
  }

  /**
   * A guest has no details to take over, and a business pack asks for its holder even from a known
   * customer. Only a customer in the Tirvo shop skips to payment.
   */
  private nextStep(isGuest: boolean): void {
    const needsHolder = isGuest || !this.isCarnetTirvoShop();
    void this.nav.push(needsHolder ? NavPages.PRODUCT_SHOP_PAXS : NavPages.PRODUCT_SHOP_PAYMENT);
  }

  /** The cities may have been changed since the search; the pages that follow tell of those in the store. */
  private takeRouteOf({ ProductItem: [{ ItemAttribute: item }] }: Product): void {
    const { dep, arr } = this.shopState().route;
    // Keeps the place from the store when its name fits, else looks the city up, else makes a
    // place with the bare name and no code. If Napoli is in the store and the product leaves from
    // Roma, Roma is looked up.
    const cityOf = (name: string, place: Place | null): Place =>
      place && nameOf(place) === name
        ? place
        : (this.stationsStorage.findCityByName(name) ?? { stationCode: '', cityName: name });
    const route = { dep: cityOf(item.DepartureCity, dep), arr: cityOf(item.ArrivalCity, arr) };
    // Comparing by identity is enough, because `cityOf` returns the very same object when nothing
    // has changed; then no dispatch is needed.
    if (route.dep !== dep || route.arr !== arr) this.store.dispatch(ProductShopUpdateRoute(route));
  }

  private showAnswer(answer: ProductsAvailabilityAnswer | ErrorApi): void {
    // Comes first, so that a failure too makes the next search possible.
    this.loadingResult.set(false);
    // While another page covers this one, the answer only ends the search or fills the list.
    const isShown = this.view.shown();
    if (answer instanceof ErrorApi) {
      if (isShown) this.alertUI.showAlertByErrorApi(answer, 'PRODUCT_SHOP');
      return;
    }
    this.viewState.set('searchMode');
    this.showResult.set(true);
    // The flag is true for the business shop. The products are worked out now, although the list
    // shows them only after the pause.
    const products = this.productReducers.reduceProductSolutions(answer, !this.isCarnetTirvoShop());
    // The list has to be painted before its first element can be scrolled to, hence the second
    // wait after the pause.
    this.listTimer = setTimeout(() => {
      this.productsAvailable.set(products);
      afterPaint(() => this.showResults());
    }, PAUSE_BEFORE_LIST_MSEC);
    // The results have no page of their own, so their screen name is reported by hand, and only if
    // somebody sees them.
    if (isShown) void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.BuyCarnetResult });
  }

  /** As many results as fit, the first of them under the header. */
  private showResults(): void {
    // An empty offer has no first element, and then nothing is scrolled.
    const list = this.list()?.nativeElement;
    if (list?.firstElementChild) bringIntoView(list, list.firstElementChild);
  }
}
