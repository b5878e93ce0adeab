import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ScreenName } from '~/models/analytics/screen-name';
import type { Fare } from '~/models/api/booking-records';
import type { ClassOfServiceNode } from '~/models/api/content-records-messages';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { upsellFaresByProduct } from '~/models/booking/fares/upsell-fares';
import type { UpsellGridLookup } from '~/models/booking/fares/upsell-fares';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { Windows } from '~/services/ui/overlays/windows';
import { createJourney, createJourneyView } from '~/testing/booking-fixtures';
import { createFareForTwo, createFareGrid, deepFreeze } from '~/testing/train-fixtures';
import type { UpsellData } from './upsell-fare';
import { UpsellFareComponent } from './upsell-fare';

const classes: Record<string, Partial<ClassOfServiceNode>> = {
  LOW: { displayName: 'Low Cost', shortDescription: 'No changes' },
  ECO: { displayName: 'Economy', shortDescription: '' },
  BASE: { displayName: 'Base' },
};
const fareGrid: UpsellGridLookup = {
  ...createFareGrid(),
  getFareInfoByFareBasisCode: (code) => ({
    ...createFareGrid().getFareInfoByFareBasisCode(code)!,
    classOfService: { farePolicies: { farePolicy: [] }, ...classes[code] } as unknown as ClassOfServiceNode,
  }),
};

const fare = (FareBasisCode: string, price: number, fields: Partial<Fare> = {}) =>
  createFareForTwo(`${FareBasisCode}-${price}`, price, { FareBasisCode, ...fields });
const policy = (ChangeFee: string, RefundFee: string) => ({
  FarePolicy: { ChangeFee, RefundFee, ChangeNameFee: 'NC' },
});

function dataOf(...fares: Fare[]): UpsellData {
  const journey = createJourneyView(createJourney('1', ['RMT', 'MC_']), {
    fareElected: fares[0],
    faresFiltered: fares,
  });
  return deepFreeze({ journey, faresInProductList: upsellFaresByProduct(journey, null, fareGrid) });
}

const ombrisk = { ProductClass: ProductClass.Ombrisk };
const data = dataOf(
  fare('LOW', 30, policy('20%', '20%')),
  fare('ECO', 40, policy('20%', 'NR')),
  fare('ECO', 50, { ...ombrisk, ...policy('20%', '20%') }),
  fare('BASE', 60, { ...ombrisk, ...policy('NC', 'NR') }),
);

describe('UpsellFareComponent', () => {
  let panel: ComponentFixture<UpsellFareComponent>;
  let picked: string[];
  const setCurrentScreen = vi.fn();
  const open = vi.fn();

  async function show(datasource: UpsellData, currency = Currency.Euro): Promise<void> {
    const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency });
    panel = TestBed.createComponent(UpsellFareComponent);
    picked = [];
    panel.componentInstance.upsellFare.subscribe(({ payload }) => picked.push(payload.fareSellKey));
    panel.componentRef.setInput('identity', identity);
    await update({ datasource });
    await vi.waitFor(() => {
      expect(element().querySelectorAll('.product').length).toBe(datasource.faresInProductList.length);
      expect(setCurrentScreen).toHaveBeenCalled();
    });
  }

  async function update(inputs: Partial<Record<'datasource' | 'isVisible', unknown>>): Promise<void> {
    for (const [name, value] of Object.entries(inputs)) panel.componentRef.setInput(name, value);
    await panel.whenStable();
  }

  const element = () => panel.nativeElement as HTMLElement;
  const radios = () => [...element().querySelectorAll<HTMLInputElement>('[type=radio]')];
  const labelOf = (radio: HTMLInputElement) =>
    radio
      .getAttribute('aria-labelledby')!
      .split(' ')
      .map((id) => element().querySelector(`[id="${id}"]`)!.textContent)
      .join(' ')
      .replace(/\s+/g, ' ')
      .trim();

  beforeEach(() => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsSvc, useValue: { setCurrentScreen } },
        { provide: Windows, useValue: { open } },
      ],
    });
  });

  it('names each fare with what it allows, its price for one and its ambience', async () => {
    await show(data);
    expect(radios().map(labelOf)).toEqual([
      'Low Cost No changes 30,00 BOOKING.UPSELL.DELTA_ON_PAX Booking.product Kelvra',
      'Economy FARE_POLICIES.MODIFIABLE 40,00 BOOKING.UPSELL.DELTA_ON_PAX Booking.product Kelvra',
      'Economy FARE_POLICIES.EDITABLE_AND_REFUNDABLE 50,00 BOOKING.UPSELL.DELTA_ON_PAX Booking.product Ombrisk',
      'Base 60,00 BOOKING.UPSELL.DELTA_ON_PAX Booking.product Ombrisk',
    ]);
  });

  it('shows what a compartment costs everybody in points, and the price before a discount', async () => {
    const compartment = fare('LOW', 900, { ProductClass: ProductClass.Brenvik, FullFarePrice: 2000 });
    await show(dataOf(compartment), Currency.LoyaltyPoint);
    expect(labelOf(radios()[0])).toContain('Low Cost No changes 2.000 1.800');
  });

  it('begins with nothing picked, gives every pick, and forgets it once it is hidden', async () => {
    await show(data);
    expect([radios().some(({ checked }) => checked), picked]).toEqual([false, []]);
    radios()[1].click();
    radios()[3].click();
    await panel.whenStable();
    expect(picked).toEqual(['ECO-40', 'BASE-60']);
    expect(element().querySelectorAll('fare-details').length).toBe(1);

    await update({ isVisible: false });
    await update({ isVisible: true });
    expect(radios().some(({ checked }) => checked)).toBe(false);
    radios()[3].click();
    await panel.whenStable();
    expect(picked.length).toBe(3);
    await update({ datasource: { ...data } });
    expect(radios().some(({ checked }) => checked)).toBe(false);
  });

  it('opens the comparisons: of each fare once, and of the classes from the one that was asked about', async () => {
    await show(data);
    element().querySelectorAll<HTMLButtonElement>('.product button')[1].click();
    element().querySelector<HTMLButtonElement>('.tv-row')!.click();
    const [kelvra, inOmbrisk] = data.faresInProductList;
    expect(open.mock.calls).toEqual([
      ['ProductCompareContent', { products: [kelvra.product, inOmbrisk.product], keyToShow: ProductClass.Ombrisk }],
      ['FareCompareContent', { fares: [...kelvra.fares, inOmbrisk.fares[1]] }],
    ]);
    expect(setCurrentScreen.mock.calls).toEqual(
      [ScreenName.BookingAllFaresView, ScreenName.BookingProductCompare, ScreenName.BookingFareCompare].map(
        (screenName) => [{ screenName }],
      ),
    );
  });
});
