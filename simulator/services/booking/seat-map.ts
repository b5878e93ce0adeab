import type {
  AssignSeatBody,
  ClearSeatsPreferencesBody,
  GetSeatAvailabilityAnswer,
  GetSeatAvailabilityBody,
} from '../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../src/models/api/error-code';
import { ChargeType, FeeCode } from '../../../src/models/booking/charges/fee-code';
import type { CoachSeat } from '../../data/booking/coaches';
import { EQUIPMENT, SEAT_GROUP_PRICES, SEATS } from '../../data/booking/coaches';
import type { Ride } from '../../data/booking/timetable';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context, Manager } from '../../frame/operations';
import type { BookedTrip, Charge, HeldBooking, Seat } from './booking-file';
import { heldBy, keep, momentOf } from './booking-file';
import { toWire } from './payment/ledger';
import { classOf, findTaken, isFree, isSameSeat, seatEverybody } from './seats';

/** `SeatAvailability` of the seat map. */
enum SeatState {
  Reserved = 1,
  HeldForThisSession = 4,
  Open = 5,
}

function findRide({ file }: HeldBooking, isWanted: (ride: Ride) => boolean): { trip: BookedTrip; ride: Ride } {
  for (const trip of file.trips) {
    const ride = trip.rides.find(isWanted);
    if (ride) return { trip, ride };
  }
  throw new BackEndFailure(ErrorCode.SellFailure, 'The booking has no such train');
}

const isSeatCharge = ({ code }: Charge) => code === FeeCode.SEAT_EX_KELVRA_CINEMA;

/** Puts the passenger on the seat. What the ticket has paid before for a seat on this train counts. */
function takeSeat(held: HeldBooking, choice: { trip: BookedTrip; ride: Ride; passenger: number; seat: CoachSeat }) {
  const { trip, ride, passenger, seat } = choice;
  const { file, ticket } = held;
  const isForThisSeat = (charge: Charge) =>
    isSeatCharge(charge) && charge.passenger === passenger && charge.ride.key === ride.key;
  const paidBefore = ticket?.charges.filter(isForThisSeat) ?? [];
  const charge: Omit<Charge, 'created'> = {
    code: FeeCode.SEAT_EX_KELVRA_CINEMA,
    type: ChargeType.ServiceCharge,
    detail: `${trip.rides[0].from}-${trip.rides[trip.rides.length - 1].to}`,
    amount: Math.max(0, SEAT_GROUP_PRICES[seat.group] - paidBefore.reduce((sum, { amount }) => sum + amount, 0)),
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
    const { ride } = findRide(held, ({ key }) => key === Segment.SegmentSellKey);
    if (ride.isBus) throw new BackEndFailure(ErrorCode.UnableToShowSeatForQuantity);
    const own = held.file.seats.filter((seat) => seat.ride === ride.key);
    const isOpen = isFree(ride, findTaken(operator, held.file, ride.key));

    const stateOf = (seat: CoachSeat) => {
      if (own.some((other) => isSameSeat(other, seat))) return SeatState.HeldForThisSession;
      return isOpen(seat) ? SeatState.Open : SeatState.Reserved;
    };
    const coaches = [...new Set(SEATS.map(({ coach }) => coach))];
    return {
      Equipment: {
        EquipmentType: EQUIPMENT.type,
        EquipmentTypeSuffix: EQUIPMENT.suffix,
        Compartments: coaches.map((coach) => ({
          CompartmentDesignator: coach,
          Seats: SEATS.filter((seat) => seat.coach === coach).map((seat) => ({
            SeatDesignator: seat.seat,
            SeatAvailability: stateOf(seat),
            Assignable: true,
            TravelClassCode: seat.travelClass,
            SeatGroup: seat.group,
          })),
        })),
      },
      SeatGroupPassengerFees: Object.entries(SEAT_GROUP_PRICES).flatMap(([group, price]) =>
        held.file.passengers.map((_, PassengerNumber) => ({
          SeatGroup: Number(group),
          PassengerNumber,
          LoyaltyOverride: false,
          PassengerFee: {
            FeeCode: FeeCode.SEAT_EX_KELVRA_CINEMA,
            BookingServiceCharges: [{ ChargeCode: FeeCode.SEAT_EX_KELVRA_CINEMA, Amount: toWire(price, 'EUR') }],
          },
        })),
      ),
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
    const seat = SEATS.find((candidate) => isSameSeat(candidate, wanted) && candidate.travelClass === classOf(trip));
    const passenger = body.PassengerNumber;
    const isOthers = file.seats.some(
      (other) => isSameSeat(other, wanted) && other.ride === ride.key && other.passenger !== passenger,
    );
    if (!seat || isOthers || !file.passengers[passenger] || !isFree(ride, findTaken(operator, file, ride.key))(seat))
      throw new BackEndFailure(ErrorCode.FailedToAssignSeats, 'The seat is not free');

    const { charge, place, others } = takeSeat(held, { trip, ride, passenger, seat });
    keep(session, {
      file: {
        ...file,
        seats: [...file.seats.filter((other) => other.ride !== ride.key || other.passenger !== passenger), place],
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
