import type { ProductAttribute } from '../../../src/models/shop/product';
import { ProductAttributeName } from '../../../src/models/shop/product';
import { FARE_BASES, PRODUCTS } from '../../data/fare-catalogue';

interface Pack {
  readonly fare: string;
  readonly coupons: number;
  readonly daysOfValidity: number;
  readonly isOneWay?: boolean;
  readonly notOn?: readonly number[];
  /** Only of a pack that was bought: on sale, each item names its own. */
  readonly cities?: readonly [from: string, to: string];
}

/** What the app is told of a travel pack, on sale and bought. */
export function describePack({ notOn = [], cities, ...pack }: Pack): ProductAttribute[] {
  const product = FARE_BASES.find(({ code }) => code === pack.fare)?.product ?? 'S';
  const isOn = (day: number) => String(!notOn.includes(day));
  const values: Partial<Record<keyof typeof ProductAttributeName, string>> = {
    ProductName: PRODUCTS[product].name,
    ProductClass: product,
    CouponsTotal: String(pack.coupons),
    DaysOfValidity: String(pack.daysOfValidity),
    MonoDirectional: String(pack.isOneWay === true),
    FareType: 'CARNET',
    ValidityDayMon: isOn(1),
    ValidityDayTue: isOn(2),
    ValidityDayWed: isOn(3),
    ValidityDayThu: isOn(4),
    ValidityDayFri: isOn(5),
    ValidityDaySat: isOn(6),
    ValidityDaySun: isOn(7),
    ...(cities && { CityDeparture: cities[0], CityDestination: cities[1], FareBasis: pack.fare }),
  };
  return (Object.keys(values) as (keyof typeof values)[]).map((key) => ({
    Name: ProductAttributeName[key],
    Value: values[key] ?? '',
  }));
}
