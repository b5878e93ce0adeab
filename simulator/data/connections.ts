import { CONNECTED_PLACES, LINES, METROPOLITAN_AREAS } from './stations';

/** The metropolitan area that groups the station, if any. */
export const areaOf = (code: string): string | undefined =>
  Object.keys(METROPOLITAN_AREAS).find((area) => METROPOLITAN_AREAS[area].stations.includes(code));

/** A line's stations, and the bus stops and ports that are reached from them. */
const stopsOf = (line: readonly string[]) => [
  ...line,
  ...Object.keys(CONNECTED_PLACES).filter((code) => line.includes(CONNECTED_PLACES[code].hub)),
];

function isOnSale(from: string, to: string): boolean {
  const [hubOfFrom, hubOfTo] = [from, to].map((code) => CONNECTED_PLACES[code]?.hub);
  if (from === to || (hubOfFrom && hubOfTo) || hubOfFrom === to || hubOfTo === from) return false;
  return areaOf(from) === undefined || areaOf(from) !== areaOf(to);
}

function findConnections(): ReadonlyMap<string, ReadonlySet<string>> {
  const connections = new Map<string, Set<string>>();
  const withArea = (code: string) => [code, areaOf(code)].filter((name) => name !== undefined);
  for (const stops of LINES.map(stopsOf)) {
    for (const from of stops) {
      const arrivals = stops.filter((to) => isOnSale(from, to)).flatMap(withArea);
      for (const start of withArea(from))
        connections.set(start, new Set([...(connections.get(start) ?? []), ...arrivals]));
    }
  }
  return connections;
}

/** The arrivals on sale from each departure: both ways, metropolitan areas included. */
export const CONNECTIONS = findConnections();
