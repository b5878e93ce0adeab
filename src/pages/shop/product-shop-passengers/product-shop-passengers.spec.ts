import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { provideIonic } from '~/app/provide-ionic';
import { SessionIntent } from '~/models/booking/booking-identity';
import { StoreHelper } from '~/services/booking/store-helper';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { ProductShopUpdateCart } from '~/store/shop/shop-actions';
import { storeProductShopCart } from '~/store/shop/shop-selectors';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { showPage } from '~/testing/show-page';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { ProductShopPassengersPage } from './product-shop-passengers';

const HOLDER = ['Anna Maria', "D'Angelo", 'anna@example.com', 'anna@example.com'];

describe('the holder of a travel pack', () => {
  const nav = { push: vi.fn(() => Promise.resolve(true)), busy: () => false };
  const cart = () => TestBed.inject<Store<object>>(Store).selectSignal(storeProductShopCart)();

  async function open(subIntent: SessionIntent) {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PageStack, useValue: nav },
      ],
    });
    TestBed.inject(StoreHelper).startProductShopSession(subIntent);
    TestBed.inject(Store).dispatch(ProductShopUpdateCart(cart().with({ productOrderID: 'old' })));
    const page = await showPage(ProductShopPassengersPage);
    const fill = (values: readonly string[]) =>
      values.forEach((value, index) => {
        const input = page.find<HTMLInputElement>('input')[index];
        input.value = value;
        input.dispatchEvent(new Event('input'));
        input.dispatchEvent(new Event('change'));
      });
    const wrong = () =>
      page.find('input').flatMap((input, index) => (input.getAttribute('aria-invalid') === 'true' ? [index] : []));
    const goOn = () => page.tap('tv-cta ion-button');
    return { page, fill, wrong, goOn };
  }

  it('is one person, whose address is typed twice', async () => {
    const { fill, wrong, goOn } = await open(SessionIntent.BuyProductCarnetTirvo);
    expect(wrong()).toEqual([]);
    goOn();
    expect(wrong()).toEqual([0, 1, 2, 3]);
    fill([...HOLDER.slice(0, 3), 'Anna@example.com']);
    goOn();
    expect(wrong()).toEqual([3]);
    expect(nav.push).not.toHaveBeenCalled();

    fill([' Anna Maria ', ...HOLDER.slice(1)]);
    goOn();
    expect(nav.push.mock.calls).toEqual([['ProductShopPaymentPage']]);
    const [name, surname, email] = HOLDER;
    expect(cart().productOrderID).toBeNull();
    expect(cart().paxs).toMatchObject({ adult: 1, passengers: [{ name, surname, email, passengerNumber: 0 }] });
    expect(cart().paxs?.passengers[0]).not.toHaveProperty('partitaIva');
  });

  it.each([
    ['01234560017', '', []],
    ['0123456001', '', [5]],
    ['81234560017', '', [5]],
    ['01234562007', '', [5]],
    ['01234560017', '12345', [6]],
    ['01234560017', '+39 333 123 4567', []],
  ])('of a business has a VAT number, and may have a phone: %s %s', async (partitaIva, phone, faults) => {
    const { fill, wrong, goOn } = await open(SessionIntent.BuyProductCarnetBusiness);
    fill([...HOLDER, 'Officine Villa', partitaIva, phone]);
    goOn();
    expect(wrong()).toEqual(faults);
    if (faults.length > 0) expect(nav.push).not.toHaveBeenCalled();
    else {
      const sent = { legalName: 'Officine Villa', partitaIva, phone: phone.replaceAll(' ', '') };
      expect(cart().paxs?.passengers[0]).toMatchObject(sent);
    }
  });
});
