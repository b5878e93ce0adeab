import type {
  JourneySpecialOperation,
  LoungeOfferData,
  LoyaltyBenefitData,
  UpgradeOfferData,
} from '../../../../src/models/api/booking-records';
import { FeeCode } from '../../../../src/models/booking/charges/fee-code';
import { AncillaryKind, LoungeCostType, UpgradeCostType } from '../../../../src/models/ticket/ancillary-offers';
import { isDogFee, LATER_UPGRADE, LOUNGE, loungeCodesOf, UPGRADED_PRODUCTS } from '../../../data/booking/ancillaries';
import { isChoiceFree } from '../../../data/booking/coaches';
import { kindOf, STAFF_KINDS } from '../../../data/booking/fares-on-sale';
import { findTrips } from '../../../data/booking/timetable';
import { dayOf, isSameDay } from '../../../frame/clock';
import type { Context } from '../../../frame/operations';
import type { Operator } from '../../../frame/operator';
import { trafficSettings } from '../../traffic';
import { hasCharge, upgradesFrom } from '../ancillaries';
import type { BookedTrip, BookingFile } from '../booking-file';
import { findBenefit, findBenefits } from '../loyalty-benefits';
import { toWire } from '../payment/ledger';
import { classOf } from '../seats';
import { allows, CHANGE_TIME_DAYS, isWithinReach } from './ticket-changes';
import { belongsTo } from './ticket-store';

/** What the operator still offers to do with a journey after the purchase. */

function hasEarlierTrain(trip: BookedTrip, operator: Operator): boolean {
  const { from } = trip.rides[0];
  const { to } = trip.rides[trip.rides.length - 1];
  const now = operator.clock.now().getTime();
  return findTrips(from, to, dayOf(now), operator.state.of(trafficSettings)).some(
    (other) => !other.plan.full && other.rides[0].departure > now && isWithinReach('leaveNow', trip, other),
  );
}

const isOwn = (file: BookingFile, { session }: Context) => belongsTo(file, session.account.agent?.CustomerId);

/** The benefits with which the customer can pay for more on a ticket of his own. */
export const findBenefitsFor = (file: BookingFile, context: Context): LoyaltyBenefitData[] =>
  isOwn(file, context) ? findBenefits(context) : [];

const hasBenefit = (kind: AncillaryKind, file: BookingFile, context: Context) =>
  isOwn(file, context) && !!findBenefit(kind, context)?.RemainingAvailability;

function offerUpgrades(file: BookingFile, trip: BookedTrip, context: Context): UpgradeOfferData[] {
  const { price, points } = LATER_UPGRADE;
  const count = file.passengers.length;
  const isFree = hasBenefit(AncillaryKind.Upgrade, file, context);
  return upgradesFrom(trip).flatMap((ClassOfService) => {
    const offer = {
      PNR: file.pnr,
      SourceTrain: trip.rides[0].number,
      DestinationTrain: trip.rides[0].number,
      ClassOfService,
      IdPromotionList: `UPG-${UPGRADED_PRODUCTS[ClassOfService]}`,
    };
    return [
      { ...offer, CostType: UpgradeCostType.Automatic, Cost: toWire(price * count, 'EUR') },
      { ...offer, CostType: UpgradeCostType.AutomaticLoyalty, LoyaltyPrice: points * count },
      ...(isFree ? [{ ...offer, CostType: UpgradeCostType.AutomaticFree, Cost: 0 }] : []),
    ];
  });
}

function offerLounge(file: BookingFile, trip: BookedTrip, context: Context): LoungeOfferData[] {
  const station = trip.rides[0].from;
  const codes = loungeCodesOf(station);
  if (!codes || hasCharge(file, [codes.paid, codes.free, FeeCode.LOUNGE_LYP], trip)) return [];
  const offer = { PNR: file.pnr, DepartureStation: station };
  const { price, points } = LOUNGE;
  const count = file.passengers.length;
  const isFree = codes.free !== codes.paid && hasBenefit(AncillaryKind.Lounge, file, context);
  return [
    { ...offer, CostType: LoungeCostType.Automatic, Cost: toWire(price * count, 'EUR') },
    { ...offer, CostType: LoungeCostType.AutomaticLoyalty, LoyaltyPrice: points * count },
    ...(isFree ? [{ ...offer, CostType: LoungeCostType.AutomaticFree, Cost: 0 }] : []),
  ];
}

/**
 * Neither points nor coupons nor staff fares pay for a seat: they choose where that costs nothing. Who travels alone with
 * a dog keeps the place beside it.
 */
function canChangeSeats({ passengers, charges }: BookingFile, trip: BookedTrip): boolean {
  const { basis } = trip.fare;
  const paysForSeats = basis.kind.currency === 'EUR' && !STAFF_KINDS.includes(kindOf(basis));
  const isAloneWithDog = passengers.length === 1 && charges.some(({ code }) => isDogFee(code));
  return trip.rides.some(({ isBus }) => !isBus) && !isAloneWithDog && (paysForSeats || isChoiceFree(classOf(trip)));
}

export function offerLater(file: BookingFile, trip: BookedTrip, context: Context): JourneySpecialOperation | null {
  const { operator } = context;
  const now = operator.clock.now().getTime();
  const { departure } = trip.rides[0];
  if (!file.pnr || departure < now || (file.lock && !file.lock.isConfirmed)) return null;
  const isInEuro = trip.fare.basis.kind.currency === 'EUR';
  const upgrades = isInEuro ? offerUpgrades(file, trip, context) : [];
  const lounges = isInEuro ? offerLounge(file, trip, context) : [];
  const isChangeable = allows(trip, 'ChangeFee');
  return {
    IsChangeSeatAvailable: canChangeSeats(file, trip),
    IsChangeTimeAvailable: isChangeable,
    ChangeTimeData: isChangeable ? { SearchableDaysAmount: CHANGE_TIME_DAYS } : null,
    LeaveNow: isSameDay(departure, now) && hasEarlierTrain(trip, operator),
    IsUpgradeEligible: upgrades.length > 0,
    UpgradeEligibleData: upgrades,
    IsLoungeEligible: lounges.length > 0,
    LoungeEligibleData: lounges,
  };
}
