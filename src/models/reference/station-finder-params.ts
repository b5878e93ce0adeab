import type { Route } from '~/models/booking/search/route';
import type { RealTimeRequest } from '~/models/travel/real-time-request';
import { FlowContext } from './flow-context';
import { JourneyPlace } from './journey-enums';
import type { Place } from './place';

/** A request to choose one end of a route. */
export interface StationFinderParams {
  /** The route so far. */
  readonly journey: Route<Place>;
  readonly placeToShow: JourneyPlace;
  readonly filter: { readonly byMacCode?: string };
  readonly context: FlowContext;
  /** Codes of the only routes that may be chosen; any route when there are none. */
  readonly routesGranted?: readonly { readonly dep: string; readonly arr: string }[];
  /** The real-time page gets it back as it was. */
  readonly rtModel?: RealTimeRequest;
}

/** What comes after a pick. A new departure clears the arrival, which is chosen next. */
export function withPick(params: StationFinderParams, place: Place): StationFinderParams {
  const next =
    params.placeToShow === JourneyPlace.Departure
      ? { journey: { dep: place, arr: null }, placeToShow: JourneyPlace.Arrival }
      : { journey: { dep: params.journey.dep, arr: place }, placeToShow: JourneyPlace.Departure };
  return { ...params, ...next, filter: {} };
}

/** The text that asks for one end of a route. */
export function placeholderKey(context: FlowContext, place: JourneyPlace): string {
  const kind = context === FlowContext.PRODUCT_SHOP ? 'CITY' : 'STATION';
  return `BOOKING.SEARCH.${kind}_${place === JourneyPlace.Departure ? 'DEP' : 'ARR'}`;
}
