/*
 * Turns rides, fares and price locks into the records of the API. Amounts pass through toWire with
 * their currency, except for the loyalty amounts of single charges, and moments through wireDate.
 * toFare gives the sum for the whole party, and toPaxFare the price for one passenger of a type.
 */
import type { Fare, FareLockChoiceData, PaxFare, Segment } from '../../../src/models/api/booking-records';
import { ChargeType } from '../../../src/models/booking/charges/fee-code';
import type { PaxType } from '../../../src/models/booking/passengers/pax-type';
import type { ProductClass } from '../../../src/models/booking/fares/product-catalogue';
import type { OfferedFare, PaxPrice } from '../../data/booking/fares-on-sale';
import type { LockChoice } from '../../data/booking/price-locks';
import type { Leg, Ride } from '../../data/booking/timetable';
import { wireDate } from '../../frame/clock';
import { toWire } from './payment/ledger';

/** Trains and fares as the app gets them, in a search and in a booking. */

const toWay = ({ from, to, departure, arrival }: Leg) => ({
  DepartureStation: from,
  ArrivalStation: to,
  STD: wireDate(departure),
  STA: wireDate(arrival),
});

/**
 * The stops come from the number of legs: one leg means no stop, two mean one.
 */
export const toSegment = (ride: Ride): Segment => ({
  SegmentSellKey: ride.key,
  ...toWay(ride),
  TrainNumber: ride.number,
  RFITrainNumber: ride.number,
  NoStopTrain: ride.legs.length === 1,
  OneStopTrain: ride.legs.length === 2,
  Legs: ride.legs.map(toWay),
});

function toPaxFare({ type, full, price }: PaxPrice, { basis, reduction }: Omit<OfferedFare, 'seatsLeft'>): PaxFare {
  const { currency } = basis.kind;
  // Points go into a field of their own, as they are.
  const charge = (ChargeType: ChargeType, ChargeCode: string, amount: number) =>
    currency === 'LYP'
      ? { ChargeType, ChargeCode, AmountLoyalty: amount }
      : { ChargeType, ChargeCode, Amount: toWire(amount, currency) };
  // The full price and the discount are separate charges, both positive: 5000 reduced to 4000
  // gives a fare of 5000 and a discount of 1000.
  return {
    PaxType: type,
    DiscountedPaxFarePrice: toWire(price, currency),
    FullPaxFarePrice: toWire(full, currency),
    DiscountedPaxPrice: toWire(price, currency),
    BookingServiceCharges: [
      charge(ChargeType.FarePrice, basis.code, full),
      // A coupon costs nothing: there is no price to take anything off.
      ...(reduction && full > price ? [charge(ChargeType.PromotionDiscount, reduction.code, full - price)] : []),
    ],
  };
}

/** The prices of a fare for everybody who travels. */
export function toFare(fare: Omit<OfferedFare, 'seatsLeft'>, passengers: readonly PaxType[]): Fare {
  const { key, basis, prices } = fare;
  const { kind } = basis;
  // Goes through the passengers, not the prices: two adults at 4000 and a child at 2000 make
  // 10000. A type without a price adds 0.
  const addUp = (which: 'full' | 'price') =>
    passengers.reduce((sum, type) => sum + (prices.find((price) => price.type === type)?.[which] ?? 0), 0);
  return {
    FareSellKey: key,
    FareBasisCode: basis.code,
    ProductClass: basis.product as ProductClass,
    ClassOfService: kind.id,
    ClassOfServiceName: kind.name.it,
    FareName: kind.name.it,
    DiscountedFarePrice: toWire(addUp('price'), kind.currency),
    FullFarePrice: toWire(addUp('full'), kind.currency),
    FarePolicy: kind.policy,
    PaxFares: prices.map((price) => toPaxFare(price, fare)),
  };
}

export const toLockChoice = (lock: LockChoice): FareLockChoiceData => ({
  HoldUntil: wireDate(lock.until),
  FareLockID: lock.id,
  PriceForPax: toWire(lock.pricePerPassenger, 'EUR'),
  PriceForBooking: toWire(lock.price, 'EUR'),
});
