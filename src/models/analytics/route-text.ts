import type { SearchRequest } from '~/models/booking/search/search-request';
import { DateHelper } from '~/models/common/date-helper';

interface Ride {
  readonly dep: { readonly code: string };
  readonly arr: { readonly code: string };
}

type SearchedRoute = Pick<SearchRequest, 'DepartureStation' | 'ArrivalStation' | 'RoundTrip'>;

/** "RMT - MC_", followed by "_AR_" for a round trip and "_A_" for one way where that is told. */
export function routeText(from: string, to: string, isRoundTrip?: boolean): string {
  const suffix = isRoundTrip ? '_AR_' : '_A_';
  return `${from} - ${to}${isRoundTrip === undefined ? '' : suffix}`;
}

export const requestRouteText = ({ DepartureStation, ArrivalStation, RoundTrip }: SearchedRoute): string =>
  routeText(DepartureStation, ArrivalStation, RoundTrip);

/** Of a cart or a ticket. Empty without a journey out. */
export const bookedRouteText = (booked: {
  readonly journeyOut: Ride | null;
  readonly journeyIn: Ride | null;
}): string =>
  booked.journeyOut ? routeText(booked.journeyOut.dep.code, booked.journeyOut.arr.code, booked.journeyIn !== null) : '';

/** "Wed-10-06-2026", in the app's language; empty for no date. */
export const longDate = (date: Date | null | undefined): string => DateHelper.DateToFormat(date, 'ddd-DD-MM-YYYY');
