import type { Cart } from '~/models/booking/cart/cart';
import type { Passenger, PassengerSeat } from '~/models/booking/passengers/passengers';
import { JourneySide } from '~/models/reference/journey-enums';
import { StationClass } from '~/models/reference/station';

/** Finds and changes the seats that a cart's passengers have. */

/** The back end writes train numbers as texts, a journey's view has them as numbers. */
type TrainNumber = string | number;

const isSameTrain = (a: TrainNumber, b: TrainNumber) => Number(a) === Number(b);

const fieldOf = (side: JourneySide) => (side === JourneySide.Outbound ? 'seatsOut' : 'seatsIn');

/** The first one, where the passenger changes seats along the way. */
export const findSeatOnTrain = (
  passenger: Passenger,
  side: JourneySide,
  trainNumber: TrainNumber,
): PassengerSeat | null =>
  passenger[fieldOf(side)]?.flat().find((seat) => isSameTrain(seat.trainNumber, trainNumber)) ?? null;

/** The cart with its passenger on the seat; charges are as they were until the booking is read again. */
export function putOnSeat(cart: Cart, side: JourneySide, seat: PassengerSeat): Cart {
  const { paxs, journeyOut, journeyIn } = cart;
  const { changes } = (side === JourneySide.Outbound ? journeyOut : journeyIn) ?? {};
  const trains = changes?.sequence.filter(({ stationClass }) => stationClass === StationClass.TRAIN) ?? [];
  const move = (passenger: Passenger): Passenger => {
    const others = passenger[fieldOf(side)]?.flat() ?? [];
    const seats = trains.map(({ trainNumber }) =>
      isSameTrain(trainNumber, seat.trainNumber)
        ? [seat]
        : others.filter((other) => isSameTrain(other.trainNumber, trainNumber)),
    );
    return { ...passenger, [fieldOf(side)]: seats };
  };
  const passengers = paxs?.passengers.map((passenger) =>
    passenger.passengerNumber === seat.passengerNumber ? move(passenger) : passenger,
  );
  return cart.with({ paxs: paxs && passengers ? { ...paxs, passengers } : paxs });
}
