/*
 * Changes finished bookings: other trains, other names, or fewer journeys. Each change returns a
 * new booking file and throws if it is refused, so the file passed in stays as it was. The fare's
 * policy gives the percentage for a fee, and a policy without one forbids the operation. When a
 * train is replaced or dropped, its service charges go except for the lasting fees, and then the
 * fees of the change are added. Only deleteJourneys settles the result itself.
 */
import type { HoldBookingBody } from '../../../../src/models/api/composed-messages';
import { ErrorCode } from '../../../../src/models/api/error-code';
import { ChargeType, FeeCode } from '../../../../src/models/booking/charges/fee-code';
import { CHANGE_IN_KIND_PRICE, LEAVE_NOW_PRICE, REFUND_OPTION } from '../../../data/booking/ancillaries';
import { kindOf } from '../../../data/booking/fares-on-sale';
import type { Trip } from '../../../data/booking/timetable';
import type { FarePolicy } from '../../../data/fare-catalogue';
import { BackEndFailure } from '../../../frame/back-end-failure';
import { dayOf, isSameDay } from '../../../frame/clock';
import type { Context } from '../../../frame/operations';
import { chargeEach, hasRefundOption, moveAncillaries } from '../ancillaries';
import type { BookedTrip, BookingFile, Charge, Passenger } from '../booking-file';
import { momentOf } from '../booking-file';
import { isSameName } from '../passengers';
import { fareOf, settle } from '../payment/ledger';
import { checkOrder, checkRights, findTripOnSale, isDayReturn, moveTo, refuse, sellFare } from '../selling';

/** How far a change of time may move a journey. */
export const CHANGE_TIME_DAYS = 3;

/** Fees for changes stay in a booking, while what was added to a journey goes with it. */
const LASTING_FEES: readonly string[] = [
  FeeCode.EDIT_JOURNEY_INTEGRATION,
  FeeCode.EDIT_JOURNEY_PARTI_ORA,
  FeeCode.CHANGE_NAME,
  FeeCode.DELETE_JOURNEY,
];

/** What a policy such as "20%" takes of the fare. Others mean that it is not allowed at all. */
function percentOf(policy: string): number {
  if (!policy.endsWith('%')) throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation, undefined, policy);
  return parseInt(policy, 10);
}

/**
 * The same test as in percentOf, but without throwing. "0%" counts as allowed.
 */
export const allows = ({ fare }: BookedTrip, operation: keyof FarePolicy): boolean =>
  fare.basis.kind.policy[operation].endsWith('%');

/**
 * Only service charges on the rides of this trip are dropped. A CHANGE_NAME fee on the same ride
 * stays, and so does any charge of another type.
 */
const withoutAdditions = (charges: readonly Charge[], { rides }: Trip): Charge[] =>
  charges.filter(
    ({ code, type, ride }) =>
      type !== ChargeType.ServiceCharge || LASTING_FEES.includes(code) || !rides.some(({ key }) => key === ride.key),
  );

const HAS_LEFT = 'The train has left';

type Change = 'journey' | 'time' | 'leaveNow';

/**
 * The body counts journeys from 1: direction 2 is the journey at index 1. Without a matching
 * direction it is an ordinary change.
 */
function readChange({ JourneySpecialOperation }: HoldBookingBody, index: number): Change {
  if (JourneySpecialOperation?.ChangeTimeJourneyDirection === index + 1) return 'time';
  return JourneySpecialOperation?.LeaveNowJourneyDirection === index + 1 ? 'leaveNow' : 'journey';
}

/** Whether the ticket may move to the other train without another fare. */
export function isWithinReach(change: 'time' | 'leaveNow', ticket: Trip, other: Trip): boolean {
  const [departure, otherDeparture] = [ticket.rides[0].departure, other.rides[0].departure];
  if (change === 'leaveNow') return isSameDay(departure, otherDeparture) && otherDeparture < departure;
  // Days count, not hours: from Monday 23:00 a move to Thursday is 3 days and allowed, one to
  // Friday 00:10 is 4 and is not. Earlier days count alike.
  const [day, otherDay] = [dayOf(departure), dayOf(otherDeparture)];
  return Math.abs(otherDay.diff(day, 'days').days) <= CHANGE_TIME_DAYS;
}

/** Tickets paid in points or coupons have a fee of their own. */
function changeFeeOf({ fare }: BookedTrip, price: number): number {
  // Read before the currency is looked at, so that a fare that forbids changes is refused in
  // points and coupons too. In euro, 20% of 4999 is rounded to 1000.
  const percent = percentOf(fare.basis.kind.policy.ChangeFee);
  if (fare.basis.kind.currency !== 'EUR') return percent > 0 ? CHANGE_IN_KIND_PRICE : 0;
  return Math.round((price * percent) / 100);
}

/** The ticket with the journeys that the hold names; those that it has already stay as they were bought. */
export function changeJourneys(
  ticket: BookingFile,
  body: HoldBookingBody,
  { operator, session }: Context,
): BookingFile {
  if (body.Journeys.length !== ticket.trips.length) throw refuse('A change neither adds nor drops journeys');
  const customer = session.account.agent;
  // Both the train and the fare must be the same; another fare on the same train is a change.
  const isKept = (index: number) => {
    const { JourneySellKey, FareSellKey } = body.Journeys[index];
    return ticket.trips[index].key === JourneySellKey && ticket.trips[index].fare.key === FareSellKey;
  };
  // All trains are found before any fare is sold, because isDayReturn needs the whole list to
  // price each changed journey.
  const wanted = ticket.trips.map((trip, index) =>
    isKept(index) ? trip : findTripOnSale(operator, body.Journeys[index].JourneySellKey),
  );

  const changeTrip = (old: BookedTrip, index: number): BookedTrip => {
    const change = readChange(body, index);
    if (change === 'journey') {
      const changed = sellFare(wanted[index], body.Journeys[index].FareSellKey, ticket.passengers, {
        customer,
        isReturn: isDayReturn(wanted),
      });
      // Rights are checked only when the kind of fare changes; within its kind the ticket can be
      // changed without them.
      if (kindOf(changed.fare.basis) !== kindOf(old.fare.basis)) checkRights(changed.fare.basis, customer);
      return changed;
    }
    // A change of time or an earlier departure keeps the old fare and only takes another train.
    if (isWithinReach(change, old, wanted[index])) return moveTo(wanted[index], old);
    throw new BackEndFailure(ErrorCode.ErrorInChangeTimeRequestOutOfRange);
  };

  const feesFor = (old: BookedTrip, index: number): Charge[] => {
    const change = readChange(body, index);
    if (change === 'time') return [];
    // The fee hangs on the first ride of the new train but is worked out from the old fare. A
    // policy that forbids the change throws here, through changeFeeOf.
    return chargeEach(ticket.passengers, wanted[index].rides[0], {
      code: change === 'leaveNow' ? FeeCode.EDIT_JOURNEY_PARTI_ORA : FeeCode.EDIT_JOURNEY_INTEGRATION,
      created: momentOf(operator, ticket),
      amountOf: (passenger) => (change === 'leaveNow' ? LEAVE_NOW_PRICE : changeFeeOf(old, fareOf(old, passenger))),
    });
  };

  const trips = ticket.trips.map((trip, index) => (isKept(index) ? trip : changeTrip(trip, index)));
  checkOrder(trips);
  const replaced = ticket.trips.filter((_, index) => !isKept(index));
  // Only replaced journeys are checked: after the way out has been travelled, the way back can
  // still change.
  if (replaced.some(({ rides }) => rides[0].departure < operator.clock.now().getTime())) throw refuse(HAS_LEFT);
  const charges = replaced.reduce<readonly Charge[]>(withoutAdditions, ticket.charges);
  // Reads the ticket's own charges, since the additions to be moved are already missing from those
  // filtered above.
  const fees = ticket.trips.flatMap((trip, index) =>
    isKept(index)
      ? []
      : [
          ...moveAncillaries(ticket.charges, trip, trips[index]),
          ...feesFor(trip, index).filter(({ amount }) => amount > 0),
        ],
  );
  return { ...ticket, trips, charges: [...charges, ...fees] };
}

/** Other names cost what the fares say, other addresses nothing. Who completes a locked booking pays no fee either. */
export function renamePassengers(
  file: BookingFile,
  ticket: BookingFile | null,
  passengers: readonly Passenger[],
  created: number,
): BookingFile {
  if (passengers.map(({ type }) => type).join() !== file.passengers.map(({ type }) => type).join())
    throw refuse('The booking is for other passengers');
  const renamed = passengers.map((passenger, index) => ({ ...passenger, hasInfant: file.passengers[index].hasInfant }));
  // Name fees from an earlier try are dropped, while those already on the ticket stay. They are
  // recognised by identity, so both files must share the same charge objects.
  const lasting = file.charges.filter(
    (charge) => charge.code !== FeeCode.CHANGE_NAME || ticket?.charges.includes(charge),
  );
  const isFree = !ticket || (ticket.lock && !ticket.lock.isConfirmed);

  const feeOf = (passenger: Passenger, trip: BookedTrip) => {
    // Compared with the ticket and not with the file being changed, so going back to the old name
    // costs nothing.
    const before = ticket?.passengers[renamed.indexOf(passenger)] ?? passenger;
    const isSame = isSameName(before.firstName, passenger.firstName) && isSameName(before.lastName, passenger.lastName);
    // Decided before percentOf is asked: a fare that forbids new names is no obstacle to someone
    // who keeps theirs.
    if (isFree || isSame) return 0;
    return Math.round((fareOf(trip, passenger) * percentOf(trip.fare.basis.kind.policy.ChangeNameFee)) / 100);
  };
  // Each journey has its own fee, so a new name on a return ticket is paid twice.
  const fees = file.trips.flatMap((trip) =>
    chargeEach(renamed, trip.rides[0], {
      code: FeeCode.CHANGE_NAME,
      created,
      amountOf: (passenger) => feeOf(passenger, trip),
    }),
  );
  return { ...file, passengers: renamed, charges: [...lasting, ...fees.filter(({ amount }) => amount > 0)] };
}

/** Takes journeys out of the ticket and keeps the part of their fares that is not given back. */
export function deleteJourneys(file: BookingFile, keys: readonly string[], created: number): BookingFile {
  // Each key works on the result of the one before. If one is refused, the whole call throws.
  return keys.reduce((result, key) => {
    const trip = result.trips.find((candidate) => candidate.key === key);
    if (!trip) throw refuse(`The ticket has no journey ${key}`);
    if (trip.rides[0].departure < created) throw refuse(HAS_LEFT);
    // With the refund option the policy is not read, so even a fare that forbids refunds can be
    // given back.
    const kept = hasRefundOption(result, trip)
      ? 100 - REFUND_OPTION.refundedPercent
      : percentOf(trip.fare.basis.kind.policy.RefundFee);
    const fees = chargeEach(result.passengers, trip.rides[0], {
      code: FeeCode.DELETE_JOURNEY,
      created,
      // If 30 percent is kept, a fare of 4500 leaves a fee of 1350. Points and coupons leave none.
      amountOf: (passenger) =>
        trip.fare.basis.kind.currency === 'EUR' ? Math.round((fareOf(trip, passenger) * kept) / 100) : 0,
    });
    const trips = result.trips.filter((other) => other !== trip);
    const charges = withoutAdditions(result.charges, trip).filter(
      // A discount on nothing would be paid out.
      ({ type }) => trips.length > 0 || type === ChargeType.ServiceCharge,
    );
    return settle({
      ...result,
      trips,
      seats: result.seats.filter(({ ride }) => !trip.rides.some((own) => own.key === ride)),
      charges: [...charges, ...fees.filter(({ amount }) => amount > 0)],
    });
  }, file);
}
