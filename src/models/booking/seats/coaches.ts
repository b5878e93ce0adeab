import type { SeatData } from '~/models/api/booking-messages';
import { isSameCode } from '~/models/common/is-same-code';
import type { SeatAvailabilityResponse } from './seat-records';
import { SeatAvailability } from './seat-vocabulary';

export interface CompartmentItem {
  readonly compartmentDesignator: string;
  /** Has a free seat in the class that is travelled. */
  readonly selectable: boolean;
  readonly seats: readonly SeatData[];
}

/** In the order of the train. Of a coach that comes twice, the later entry counts. */
export function listCoaches(answer: SeatAvailabilityResponse | null, travelClass: string): CompartmentItem[] {
  const coaches = new Map(
    answer?.Equipment?.Compartments.map(({ CompartmentDesignator, Seats }) => [CompartmentDesignator, Seats]),
  );
  return [...coaches].map(([compartmentDesignator, seats]) => ({
    compartmentDesignator,
    seats,
    selectable: seats.some(
      ({ Assignable, SeatAvailability: state, TravelClassCode }) =>
        Assignable && state === SeatAvailability.Open && isSameCode(TravelClassCode, travelClass),
    ),
  }));
}
