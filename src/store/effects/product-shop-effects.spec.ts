import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { SessionIntent } from '~/models/booking/booking-identity';
import { AssetProductType } from '~/models/shop/products-search';
import { StoreHelper } from '~/services/booking/store-helper';
import { AuthSvc } from '~/services/customer/auth-svc';
import { SearchProductsAvailable } from '~/store/shop/shop-actions';
import { storeProductShopSearchResp } from '~/store/shop/shop-selectors';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { createSimulator } from '../../../simulator/simulator';

it('searches products for whoever will hold them, and keeps a failure as the answer', async () => {
  const simulator = createSimulator();
  TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator), provideStoreWithEffects()] });
  const store = TestBed.inject(Store);
  const answer = store.selectSignal(storeProductShopSearchResp);
  await TestBed.inject(AuthSvc).setupStorage();

  const body = JSON.stringify({ Product: [] });
  simulator.faults.add({ at: 'GetProductsAvailability', times: 1, answer: { status: 200, body } });
  TestBed.inject(StoreHelper).startProductShopSession(SessionIntent.BuyProductCarnetBusiness);
  const route = { DepartureCity: 'Roma', ArrivalCity: 'Milano' };
  store.dispatch(SearchProductsAvailable({ ProductType: AssetProductType.Carnet, ...route }));
  await vi.waitFor(() => expect(answer()).toEqual({ Product: [] }));
  const [call] = simulator.log.of('GetProductsAvailability');
  expect(call.body).toMatchObject({ ...route, ProductType: 0, Buyer: 4, Holder: 4, IDHolder: -1 });

  simulator.faults.add({ at: 'GetProductsAvailability', answer: { code: 1001 } });
  store.dispatch(SearchProductsAvailable({ ArrivalCity: 'Torino' }));
  await vi.waitFor(() => expect(answer()).toMatchObject({ code: 1001 }));
  expect(simulator.log.of('GetProductsAvailability')[1].body).toMatchObject({ ...route, ArrivalCity: 'Torino' });
});
