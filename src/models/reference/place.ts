import type { City, Station } from './station';

/** One end of a route. */
export type Place = Station | City;

/** The operator's own places, and those of its partners. */
export interface StationTargets<P extends Place = Place> {
  readonly tirvo: readonly P[];
  readonly whitelabel: readonly P[];
}

export const isStation = (place: Place): place is Station => 'code' in place;

export const codeOf = (place: Place): string => (isStation(place) ? place.code : place.stationCode);

export const nameOf = (place: Place): string => (isStation(place) ? place.name : place.cityName);

export function findByCodeOrName<P extends Place>(text: string, places: readonly P[]): P[] {
  const wanted = text.toUpperCase();
  return places.filter((place) => [codeOf(place), nameOf(place)].some((own) => own.toUpperCase().includes(wanted)));
}

const byName = (a: Place, b: Place): number => Number(nameOf(a) > nameOf(b)) - Number(nameOf(a) < nameOf(b));

/** The places that match the text, each group by name. The empty text matches all. */
export function searchPlaces({ tirvo, whitelabel }: StationTargets, text: string): Place[] {
  return [tirvo, whitelabel].flatMap((group) => findByCodeOrName(text, group).sort(byName));
}
