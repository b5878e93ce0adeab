/*
 * Drives the search page of the shop against a simulated back end and a store with its effects. A
 * test opens the page, chooses cities by dispatching them, queues an answer and then taps search.
 * Results are checked in three places: the rendered page, the state of the shop in the store, and
 * the calls recorded by the simulator and the navigation mock. An answer has to be queued before
 * the search that should get it.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, NEVER } from 'rxjs';
import { provideIonic } from '~/app/provide-ionic';
import { Language } from '~/config/language';
import { SessionIntent } from '~/models/booking/booking-identity';
import { Agent } from '~/models/customer/agent';
import { FlowContext } from '~/models/reference/flow-context';
import { JourneyPlace } from '~/models/reference/journey-enums';
import type { Product } from '~/models/shop/product';
import { StationFinderPage } from '~/pages/booking/station-finder/station-finder';
import { StoreHelper } from '~/services/booking/store-helper';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { VyxWebPortalsCfgSvc } from '~/services/reference/content/vyx-web-portals-cfg-svc';
import { ProductReducers } from '~/services/shop/product-reducers';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { ProductShopUpdateRoute, SearchProductsAvailable } from '~/store/shop/shop-actions';
import { storeProductShop } from '~/store/shop/shop-selectors';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { showPage } from '~/testing/show-page';
import { PretendedScreen, provideStoreWithEffects } from '~/testing/store-with-effects';
import type { Simulator } from '../../../../simulator/simulator';
import { createSimulator } from '../../../../simulator/simulator';
import { ProductShopSearchPage } from './product-shop-search';

/**
 * Name and code are the same text, so whole places can be compared with `toEqual`.
 */
const city = (cityName: string) => ({ cityName, stationCode: cityName });

/**
 * The overrides are spread last and replace single defaults: `{ LoyaltyPoints: 15000 }` still
 * leaves the price at 399 and the cities at Roma and Milano.
 */
function createProduct(item: Partial<Product['ProductItem'][number]> = {}): Product {
  return {
    ProductID: '1',
    ProductName: '',
    ProductDescription: '',
    ProductAttributes: [
      { Name: 'Numero di coupon', Value: '10' },
      { Name: 'Validità', Value: '180' },
    ],
    BlackDays: [],
    ProductItem: [
      {
        ProductItemID: '7',
        Price: 399,
        LoyaltyPoints: null,
        Vat: 0,
        ItemAttribute: { DepartureCity: 'Roma', ArrivalCity: 'Milano', Class: '', FareBasis: 'SCRN' },
        Promotion: null,
        ...item,
      },
    ],
  };
}

describe('the shop of travel packs', () => {
  let simulator: Simulator;
  let screen: PretendedScreen;
  // Never busy, so a tap on a product is not ignored; `push` merely records which page was asked
  // for.
  const nav = { push: vi.fn(() => Promise.resolve(true)), busy: () => false };
  // Reads the store anew at each call, so an assertion sees the state of that moment.
  const shop = () => TestBed.inject<Store<object>>(Store).selectSignal(storeProductShop)();
  const calls = () => simulator.log.of('GetProductsAvailability').map(({ body }) => body as object);
  // Does what choosing in the station finder leads to, without opening that page.
  const choose = (dep: string, arr: string) =>
    TestBed.inject(Store).dispatch(ProductShopUpdateRoute({ dep: city(dep), arr: city(arr) }));
  // Each call queues an answer for one request only, so two searches need two offers. Without
  // arguments the answer is a successful one with an empty list.
  const offer = (...products: Product[]) =>
    simulator.faults.add({
      at: 'GetProductsAvailability',
      times: 1,
      answer: { status: 200, body: JSON.stringify({ Product: products }) },
    });

  // A null customer makes a guest, and all three spies follow that one argument so that they
  // agree. They are set before the page is created, because its computed values would not notice a
  // later change of a plain mock.
  async function open(customer: Agent | null = null, productIntent?: SessionIntent) {
    const auth = TestBed.inject(AuthSvc);
    await auth.setupStorage();
    vi.spyOn(auth, 'isAnonymousUser').mockReturnValue(!customer);
    vi.spyOn(auth, 'isCustomerLogged').mockReturnValue(!!customer);
    vi.spyOn(auth, 'currentInfo', 'get').mockReturnValue({ ...auth.currentInfo, Agent: customer });
    await firstValueFrom(TestBed.inject(TranslateService).use(Language.IT));
    const page = await showPage(ProductShopSearchPage, { productIntent });
    const search = () => page.tap('.search ion-button');
    // Waits for a card or a message, since the page fills its list only some time after the answer
    // has come.
    const results = () => vi.waitFor(() => expect(page.find('product-carnet, tv-message').length).toBeGreaterThan(0));
    return { page, search, results };
  }

  // `nav` is shared by all tests, so its recorded calls must be cleared or they would count in the
  // next test.
  beforeEach(() => {
    vi.clearAllMocks();
    simulator = createSimulator();
    screen = new PretendedScreen();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(screen),
        { provide: PageStack, useValue: nav },
        { provide: EditorialSvc, useValue: { getCarnetShopSliderContent: () => NEVER } },
        { provide: VyxWebPortalsCfgSvc, useValue: { isProductCarnetLoyaltyRetrievable: true } },
      ],
    });
    // Hands the products through unchanged, so what is offered is exactly what the page lists.
    vi.spyOn(TestBed.inject(ProductReducers), 'reduceProductSolutions').mockImplementation(
      ({ Product: products }) => products,
    );
  });

  it('searches once at a time and leads a guest to the holder, with the cities of what was chosen', async () => {
    const { page, search, results } = await open();
    expect(page.find('input')).toEqual([]);
    // No cities are chosen yet, so this tap must send nothing; the single call expected below
    // covers it.
    search();
    choose('Roma', 'Milano');
    offer(createProduct());
    search();
    // The second tap comes while the first search is still running and must not lead to another
    // request.
    search();
    await results();
    expect(calls()).toEqual([
      expect.objectContaining({ ProductType: 0, DepartureCity: 'Roma', ArrivalCity: 'Milano' }),
    ]);
    expect(page.text('product-carnet')).toContain('€ 399,00');

    // The cities change after the answer. The tapped card is still for Roma and Milano, and the
    // route in the store has to go back to those.
    choose('Napoli', 'Torino');
    page.tap('button:has(product-carnet)');
    expect(shop().route).toMatchObject({ dep: { cityName: 'Roma' }, arr: { cityName: 'Milano' } });
    expect(shop().cart).toMatchObject({ paxs: null, productOrderID: null, product: { ProductID: '1' } });
    expect(nav.push.mock.calls).toEqual([['ProductShopPassengersPage']]);
  });

  it('sells for points from the next search on, and takes the customer as the holder', async () => {
    const { page, search, results } = await open(new Agent({ Name: 'Giulia', Surname: 'Bianchi', Email: 'g@b.it' }));
    choose('Roma', 'Milano');
    offer(createProduct({ LoyaltyPoints: 15000 }));
    search();
    await results();
    // Ticking the box for points does not touch the prices on show, which belong to the search
    // already made.
    page.tap('input');
    expect(page.text('product-carnet')).toContain('€ 399,00');

    offer(createProduct({ LoyaltyPoints: 15000 }));
    search();
    // The old cards have to be gone at once, otherwise `results` would be content with them and
    // not wait for the new answer.
    expect(page.find('product-carnet')).toEqual([]);
    await results();
    expect(calls()[1]).toMatchObject({ ProductType: 1 });
    expect(page.text('product-carnet')).toContain('15.000 pt.');
    expect(shop().cart.identity.currency).toBe('LYP');

    choose('Milano', 'Roma');
    // The menu may open another shop over this one: it begins before this page is left.
    TestBed.inject(StoreHelper).startProductShopSession(undefined, undefined, true);
    page.leave();
    page.enter();
    // Coming back restores the cities chosen last, Milano first, although the search was made for
    // Roma to Milano.
    expect(shop().route.dep).toEqual(city('Milano'));
    // Points still apply after the return, and a known customer goes straight to payment as the
    // only adult.
    page.tap('button:has(product-carnet)');
    expect(shop().cart.identity.currency).toBe('LYP');
    expect(shop().cart.paxs).toMatchObject({ adult: 1, passengers: [{ name: 'Giulia', email: 'g@b.it' }] });
    expect(nav.push.mock.calls).toEqual([['ProductShopPaymentPage']]);
  });

  it('gets the cities that are found for it, also when another shop has stood over their list', async () => {
    const { page } = await open();
    page.leave();
    // The finder now covers the shop page and is itself covered by another shop further down, so
    // two pages have to find their session again.
    const finder = await showPage(StationFinderPage, {
      journey: { dep: null, arr: null },
      placeToShow: JourneyPlace.Departure,
      filter: {},
      context: FlowContext.PRODUCT_SHOP,
    });
    TestBed.inject(StoreHelper).startProductShopSession(undefined, undefined, true);
    finder.leave();
    finder.enter();
    choose('Roma', 'Milano');
    finder.leave();
    // Returning to the shop must keep what was chosen in the finder and not bring back the empty
    // route from before.
    page.enter();
    expect(shop().route).toEqual({ dep: city('Roma'), arr: city('Milano') });
  });

  it('does not take what another shop over it has asked for as its answer', async () => {
    const { page, search } = await open();
    choose('Roma', 'Milano');
    offer(createProduct());
    // One answer is for the page's own search and one for the foreign request, as each offer
    // serves a single call.
    offer(createProduct());
    search();
    // Puts another request in the store while the page waits, so the stored request is no longer
    // the one that the page has asked.
    TestBed.inject(Store).dispatch(SearchProductsAvailable({ DepartureCity: 'Napoli', ArrivalCity: 'Torino' }));
    await vi.waitFor(() => expect(shop().searchResp).not.toBeNull());
    TestBed.tick();
    // The wait is over but the answer is not taken: the button is idle again and the banner has
    // not gone.
    expect(page.find('.search ion-button')[0].ariaBusy).toBe('false');
    expect(page.find('.banner')).toHaveLength(1);
  });

  // The customer is logged in, yet is not taken as the holder, so the passengers page comes next
  // with `paxs` still null.
  it('asks for the holder of a business pack, which points do not buy', async () => {
    const { page, search, results } = await open(new Agent({ Name: 'Giulia' }), SessionIntent.BuyProductCarnetBusiness);
    expect(page.find('input')).toEqual([]);
    choose('Roma', 'Milano');
    offer(createProduct());
    search();
    await results();
    page.tap('button:has(product-carnet)');
    expect(shop().cart.paxs).toBeNull();
    expect(nav.push.mock.calls).toEqual([['ProductShopPassengersPage']]);
  });

  it('tells of a failure and of an empty offer, and can search again', async () => {
    const { page, search, results } = await open();
    choose('Roma', 'Milano');
    simulator.faults.add({ at: 'GetProductsAvailability', times: 1, answer: { code: 1001 } });
    search();
    await vi.waitFor(() => expect(screen.messages).toEqual(['alert 1001 PRODUCT_SHOP']));

    simulator.faults.add({ at: 'GetProductsAvailability', times: 1, answer: { code: 1001 } });
    search();
    // The page is left before the failure arrives. The search must end without a second alert,
    // which is why the count stays at one.
    page.leave();
    await vi.waitFor(() => expect(shop().searchResp).not.toBeNull());
    page.enter();
    expect(screen.messages, 'nobody waits for it on another page').toHaveLength(1);

    offer();
    search();
    await results();
    expect(page.find('tv-message')).toHaveLength(1);
    // An empty offer is also announced as a status text that ends in the number 0.
    expect(page.text('[role="status"]')).toMatch(/ 0$/);
  });
});
