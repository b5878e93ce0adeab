import type {
  GetProductsAvailabilityAnswer,
  GetProductsAvailabilityBody,
} from '../../../src/models/api/product-messages';
import { ProductCustomerType } from '../../../src/models/api/product-messages';
import type { Product, ProductItem } from '../../../src/models/shop/product';
import { AssetProductType } from '../../../src/models/shop/products-search';
import { priceOfPack } from '../../data/booking/prices';
import { FARE_BASES } from '../../data/fare-catalogue';
import type { PackOnSale } from '../../data/packs-on-sale';
import { CITY_WITHOUT_PACKS, PACKS_ON_SALE } from '../../data/packs-on-sale';
import { CARNET_CITIES } from '../../data/stations';
import { wireDate } from '../../frame/clock';
import type { Context } from '../../frame/operations';
import type { Operator } from '../../frame/operator';
import { describePack } from './pack-attributes';

/** A pack between two cities at one fare, as its item's id names it. */
export interface PackOffer {
  readonly pack: PackOnSale;
  readonly cities: readonly [from: string, to: string];
  readonly fare: string;
  readonly inPoints: boolean;
}

const cityNamed = (name = '') => Object.keys(CARNET_CITIES).find((city) => city.toLowerCase() === name.toLowerCase());

const isSold = (from: string, to: string) =>
  CARNET_CITIES[from].reaches.includes(to) && ![from, to].includes(CITY_WITHOUT_PACKS);

const toItemId = ({ pack, cities, fare, inPoints }: PackOffer) =>
  [pack.id, ...cities.map((city) => CARNET_CITIES[city].stationCode), fare, inPoints ? 'P' : 'E'].join('.');

export function findOffer(itemId: string): PackOffer | undefined {
  const [packId, from, to, fare, means] = itemId.split('.');
  const pack = PACKS_ON_SALE.find(({ id, fares }) => id === packId && fares.includes(fare));
  const cityOf = (code: string) => Object.keys(CARNET_CITIES).find((city) => CARNET_CITIES[city].stationCode === code);
  const cities = [cityOf(from) ?? '', cityOf(to) ?? ''] as const;
  return pack && cities[0] && cities[1] && isSold(...cities)
    ? { pack, cities, fare, inPoints: means === 'P' }
    : undefined;
}

export function toItem(offer: PackOffer, { clock }: Operator): ProductItem {
  const { pack, cities, fare, inPoints } = offer;
  const [from, to] = cities.map((city) => CARNET_CITIES[city].stationCode);
  const product = FARE_BASES.find(({ code }) => code === fare)?.product ?? 'S';
  const prices = priceOfPack(product, from, to, pack.coupons);
  const today = clock.italy().startOf('day');
  const reduction = inPoints ? undefined : pack.percentOff;
  return {
    ProductItemID: toItemId(offer),
    Price: prices.euro,
    // Any number, even 0, would turn a purchase in euro into one in points.
    LoyaltyPoints: inPoints ? prices.points : null,
    Vat: 10,
    ItemAttribute: { DepartureCity: cities[0], ArrivalCity: cities[1], Class: product, FareBasis: fare },
    Promotion: reduction
      ? {
          PromotionID: `LESS${reduction}`,
          PromotionName: `-${reduction}%`,
          PromotionDescription: '',
          StartDate: wireDate(today.minus({ days: 7 }).toMillis()),
          EndDate: wireDate(today.plus({ days: 30 }).toMillis()),
          PromotionPrice: Math.round(prices.euro * (100 - reduction)) / 100,
          PromotionVAT: 10,
        }
      : null,
  };
}

const toProduct = (pack: PackOnSale, cities: PackOffer['cities'], inPoints: boolean, operator: Operator): Product => {
  const today = operator.clock.italy().startOf('day');
  const day = (days: number) => wireDate(today.plus({ days }).toMillis());
  return {
    ProductID: pack.id,
    ProductName: pack.name,
    ProductDescription: '',
    ProductAttributes: describePack({ ...pack, fare: pack.fares[0] }),
    BlackDays: (pack.blackDays ?? []).map(([first, last], index) => ({
      Code: `BD${index + 1}`,
      Name: 'Giorni esclusi',
      StartDate: day(first),
      EndDate: day(last),
    })),
    ProductItem: pack.fares.map((fare) => toItem({ pack, cities, fare, inPoints }, operator)),
  };
};

const BUSINESSES = [ProductCustomerType.Zolvena, ProductCustomerType.ZolvenaLight];

export const productOffers = {
  GetProductsAvailability: (
    { Holder, ProductType, DepartureCity, ArrivalCity }: GetProductsAvailabilityBody,
    { operator }: Context,
  ): GetProductsAvailabilityAnswer => {
    const [from, to] = [cityNamed(DepartureCity), cityNamed(ArrivalCity)];
    if (!from || !to || !isSold(from, to)) return { Product: [] };
    const isBusiness = BUSINESSES.includes(Holder);
    return {
      Product: PACKS_ON_SALE.filter(({ isForBusiness = false }) => isForBusiness === isBusiness).map((pack) =>
        toProduct(pack, [from, to], ProductType === AssetProductType.CarnetLoyalty, operator),
      ),
    };
  },
};
