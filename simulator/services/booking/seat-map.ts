import type {
  AssignSeatBody,
  ClearSeatsPreferencesBody,
  GetSeatAvailabilityAnswer,
  GetSeatAvailabilityBody,
} from '../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../src/models/api/error-code';
import { ChargeType, FeeCode } from '../../../src/models/booking/charges/fee-code';
import { SeatAvailability } from '../../../src/models/booking/seats/seat-vocabulary';
import type { CoachSeat, SeatGroup } from '../../data/booking/coaches';
import { priceSeat, SEAT_GROUPS } from '../../data/booking/coaches';
import type { Ride } from '../../data/booking/timetable';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context, Manager } from '../../frame/operations';
import type { Operator } from '../../frame/operator';
import type { BookedTrip, BookingFile, Charge, HeldBooking, Seat } from './booking-file';
import { heldBy, keep, momentOf } from './booking-file';
import { toWire } from './payment/ledger';
import { classOf, findTaken, isFree, isSameSeat, seatEverybody, trainSetOf } from './seats';

function findRide({ file }: HeldBooking, isWanted: (ride: Ride) => boolean): { trip: BookedTrip; ride: Ride } {
  for (const trip of file.trips) {
    const ride = trip.rides.find(isWanted);
    if (ride) return { trip, ride };
  }
  throw new BackEndFailure(ErrorCode.SellFailure, 'The booking has no such train');
}

const isSeatCharge = ({ code }: Charge) => code === FeeCode.SEAT_EX_KELVRA_CINEMA;

const CHEAP_FARES = ['LowCost'];

function priceFor({ accounts }: Operator, { passengers }: BookingFile, trip: BookedTrip, passenger: number) {
  const { customerNumber } = passengers[passenger];
  const customer = accounts.find(({ agent }) => customerNumber !== null && agent?.CustomerId === customerNumber)?.agent;
  const buyer = {
    travelClass: classOf(trip),
    isCheapFare: CHEAP_FARES.includes(trip.fare.basis.kind.id),
    loyaltyLevel: customer?.LoyaltyInfo?.LoyaltyLevel ?? '',
  };
  return (group: SeatGroup) => priceSeat(group, buyer);
}

/** Puts the passenger on the seat. What the ticket has paid before for a seat on this train counts. */
function takeSeat(held: HeldBooking, choice: { ride: Ride; passenger: number; seat: CoachSeat; price: number }) {
  const { ride, passenger, seat, price } = choice;
  const { file, ticket } = held;
  const isForThisSeat = (charge: Charge) =>
    isSeatCharge(charge) && charge.passenger === passenger && charge.ride.key === ride.key;
  const paidBefore = ticket?.charges.filter(isForThisSeat) ?? [];
  const charge: Omit<Charge, 'created'> = {
    code: FeeCode.SEAT_EX_KELVRA_CINEMA,
    type: ChargeType.ServiceCharge,
    detail: `${ride.from}-${ride.to}`,
    amount: Math.max(0, price - paidBefore.reduce((sum, { amount }) => sum + amount, 0)),
    currency: 'EUR',
    passenger,
    ride,
  };
  const place = { ...seat, ride: ride.key, passenger, from: ride.from, to: ride.to, isChosen: true };
  return { charge, place, others: file.charges.filter((other) => !isForThisSeat(other) || paidBefore.includes(other)) };
}

export const seatMapOperations = {
  GetSeatAvailability: ({ Segment }: GetSeatAvailabilityBody, context: Context): GetSeatAvailabilityAnswer => {
    const { operator, session } = context;
    const held = heldBy(session);
    const { trip, ride } = findRide(held, ({ key }) => key === Segment.SegmentSellKey);
    if (ride.isBus || ride.departure < operator.clock.now().getTime())
      throw new BackEndFailure(ErrorCode.UnableToShowSeatForQuantity);
    const { type, suffix, coaches, seats } = trainSetOf(trip);
    const isOpen = isFree(ride, findTaken(operator, held.file, ride.key));

    const hasSeat = (file: BookingFile | null, seat: CoachSeat) =>
      file?.seats.some((own) => own.ride === ride.key && isSameSeat(own, seat)) ?? false;
    const stateOf = (seat: CoachSeat) => {
      if (hasSeat(held.ticket, seat)) return SeatAvailability.ReservedForPNR;
      if (hasSeat(held.file, seat)) return SeatAvailability.HeldForThisSession;
      return isOpen(seat) ? SeatAvailability.Open : SeatAvailability.Reserved;
    };
    return {
      Equipment: {
        EquipmentType: type,
        EquipmentTypeSuffix: suffix,
        Compartments: coaches.map((coach) => ({
          CompartmentDesignator: coach,
          Seats: seats
            .filter((seat) => seat.coach === coach)
            .map((seat) => ({
              SeatDesignator: seat.seat,
              SeatAvailability: stateOf(seat),
              Assignable: true,
              TravelClassCode: seat.travelClass,
              SeatGroup: seat.group,
            })),
        })),
      },
      SeatGroupPassengerFees: held.file.passengers.flatMap((_, PassengerNumber) => {
        const priceOf = priceFor(operator, held.file, trip, PassengerNumber);
        return SEAT_GROUPS.map((SeatGroup) => {
          const { price, isFreeByLevel } = priceOf(SeatGroup);
          return {
            SeatGroup,
            PassengerNumber,
            LoyaltyOverride: isFreeByLevel,
            PassengerFee: {
              FeeCode: FeeCode.SEAT_EX_KELVRA_CINEMA,
              BookingServiceCharges: [{ ChargeCode: FeeCode.SEAT_EX_KELVRA_CINEMA, Amount: toWire(price, 'EUR') }],
            },
          };
        });
      }),
    };
  },

  AssignSeat: (body: AssignSeatBody, { operator, session }: Context) => {
    const held = heldBy(session);
    const { file } = held;
    const { trip, ride } = findRide(
      held,
      ({ number, from, to }) =>
        number === String(body.TrainNumber) && from === body.DepartureStation && to === body.ArrivalStation,
    );
    const wanted = { coach: body.CompartmentDesignator, seat: body.UnitDesignator };
    const seat = trainSetOf(trip).seats.find(
      (candidate) => isSameSeat(candidate, wanted) && candidate.travelClass === classOf(trip),
    );
    const passenger = body.PassengerNumber;
    const onRide = file.seats.filter((other) => other.ride === ride.key);
    const old = onRide.find((other) => other.passenger === passenger);
    const sitting = onRide.find((other) => isSameSeat(other, wanted) && other.passenger !== passenger);
    if (
      !seat ||
      sitting?.isChosen ||
      !file.passengers[passenger] ||
      !isFree(ride, findTaken(operator, file, ride.key))(seat)
    )
      throw new BackEndFailure(ErrorCode.FailedToAssignSeats, 'The seat is not free');

    const { price } = priceFor(operator, file, trip, passenger)(seat.group);
    const { charge, place, others } = takeSeat(held, { ride, passenger, seat, price });
    // A passenger who was to change seats on the way keeps the new one.
    const isOwn = (other: Seat) => other.ride === ride.key && other.passenger === passenger;
    // Who has not picked the seat changes places.
    const move = (other: Seat) => (other === sitting && old ? { ...other, coach: old.coach, seat: old.seat } : other);
    keep(session, {
      file: {
        ...file,
        seats: [...file.seats.filter((other) => !isOwn(other)).map(move), place],
        charges: [...others, { ...charge, created: momentOf(operator, file) }],
      },
    });
  },

  /** Back to the seats that the ticket has, or to those that the operator gives. */
  ClearSeatsPreferences: ({ Segment }: ClearSeatsPreferencesBody, { operator, session }: Context) => {
    const held = heldBy(session);
    const { file, ticket } = held;
    const { ride } = findRide(held, ({ key }) => key === Segment.SegmentSellKey);
    const isOfRide = (seat: Seat) => seat.ride === ride.key;
    const seats = [...file.seats.filter((seat) => !isOfRide(seat)), ...(ticket?.seats.filter(isOfRide) ?? [])];
    const charges = file.charges.filter(
      (charge) => !isSeatCharge(charge) || charge.ride.key !== ride.key || ticket?.charges.includes(charge),
    );
    keep(session, { file: seatEverybody(operator, { ...file, seats, charges }) });
  },
} satisfies Manager;
