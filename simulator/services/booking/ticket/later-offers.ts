import type { JourneySpecialOperation } from '../../../../src/models/api/booking-records';
import { FeeCode } from '../../../../src/models/booking/charges/fee-code';
import { LoungeCostType, UpgradeCostType } from '../../../../src/models/ticket/ancillary-offers';
import { LATER_UPGRADE, LOUNGE, loungeCodesOf, UPGRADED_PRODUCTS } from '../../../data/booking/ancillaries';
import { findTrips } from '../../../data/booking/timetable';
import { dayOf, isSameDay } from '../../../frame/clock';
import type { Operator } from '../../../frame/operator';
import { trafficSettings } from '../../traffic';
import { hasCharge, upgradesFrom } from '../ancillaries';
import type { BookedTrip, BookingFile } from '../booking-file';
import { toWire } from '../payment/ledger';
import { allows, CHANGE_TIME_DAYS, isWithinReach } from './ticket-changes';

/** What the operator still offers to do with a journey after the purchase. */

function hasEarlierTrain(trip: BookedTrip, operator: Operator): boolean {
  const { from } = trip.rides[0];
  const { to } = trip.rides[trip.rides.length - 1];
  const now = operator.clock.now().getTime();
  return findTrips(from, to, dayOf(now), operator.state.of(trafficSettings)).some(
    (other) => !other.plan.full && other.rides[0].departure > now && isWithinReach('leaveNow', trip, other),
  );
}

const offerUpgrades = ({ pnr, passengers }: BookingFile, trip: BookedTrip) =>
  upgradesFrom(trip).flatMap((ClassOfService) => {
    const offer = {
      PNR: pnr,
      SourceTrain: trip.rides[0].number,
      DestinationTrain: trip.rides[0].number,
      ClassOfService,
      IdPromotionList: `UPG-${UPGRADED_PRODUCTS[ClassOfService]}`,
    };
    const { price, points } = LATER_UPGRADE;
    return [
      { ...offer, CostType: UpgradeCostType.Automatic, Cost: toWire(price * passengers.length, 'EUR') },
      { ...offer, CostType: UpgradeCostType.AutomaticLoyalty, LoyaltyPrice: points * passengers.length },
    ];
  });

function offerLounge(file: BookingFile, trip: BookedTrip) {
  const station = trip.rides[0].from;
  const codes = loungeCodesOf(station);
  if (!codes || hasCharge(file, [codes.paid, codes.free, FeeCode.LOUNGE_LYP], trip)) return [];
  const offer = { PNR: file.pnr, DepartureStation: station };
  const { price, points } = LOUNGE;
  return [
    { ...offer, CostType: LoungeCostType.Automatic, Cost: toWire(price * file.passengers.length, 'EUR') },
    { ...offer, CostType: LoungeCostType.AutomaticLoyalty, LoyaltyPrice: points * file.passengers.length },
  ];
}

export function offerLater(file: BookingFile, trip: BookedTrip, operator: Operator): JourneySpecialOperation | null {
  const now = operator.clock.now().getTime();
  const { departure } = trip.rides[0];
  if (!file.pnr || departure < now || (file.lock && !file.lock.isConfirmed)) return null;
  const isInEuro = trip.fare.basis.kind.currency === 'EUR';
  const upgrades = isInEuro ? offerUpgrades(file, trip) : [];
  const lounges = isInEuro ? offerLounge(file, trip) : [];
  const isChangeable = allows(trip, 'ChangeFee');
  return {
    IsChangeSeatAvailable: trip.rides.some(({ isBus }) => !isBus),
    IsChangeTimeAvailable: isChangeable,
    ChangeTimeData: isChangeable ? { SearchableDaysAmount: CHANGE_TIME_DAYS } : null,
    LeaveNow: isSameDay(departure, now) && hasEarlierTrain(trip, operator),
    IsUpgradeEligible: upgrades.length > 0,
    UpgradeEligibleData: upgrades,
    IsLoungeEligible: lounges.length > 0,
    LoungeEligibleData: lounges,
  };
}
