import { createHash } from 'node:crypto';
import { Hono } from 'hono';
import type { OneOrMore, StationConfig, StationsAnswer } from '../../src/models/api/stations-messages';
import type { Station } from '../../src/models/reference/station';
import { StationClass } from '../../src/models/reference/station';
import { CONNECTIONS } from '../data/connections';
import {
  CARNET_CITIES,
  CONNECTED_PLACES,
  HIDDEN_STATIONS,
  METROPOLITAN_AREAS,
  PARTNER_STATIONS,
  TRAIN_STATIONS,
} from '../data/stations';

interface Place {
  readonly name: string;
  readonly lat: number;
  readonly long: number;
}

/** The list began as XML: numbers and flags are texts, and a list of one is its only element. */
const toStations = <P extends Place>(
  places: Readonly<Record<string, P>>,
  special: (place: P) => Partial<Station> = () => ({}),
): Station[] =>
  Object.entries(places).map(([code, place]) => ({
    code,
    name: place.name,
    stationClass: StationClass.TRAIN,
    isMac: 'false',
    isPriority: 'false',
    lat: place.lat.toFixed(4),
    long: place.long.toFixed(4),
    ...special(place),
  }));

const oneOrMore = <T>(list: T[]): OneOrMore<T> => (list.length === 1 ? list[0] : list);

function ownStations(english: boolean): Station[] {
  return [
    ...toStations(TRAIN_STATIONS),
    ...toStations(HIDDEN_STATIONS, () => ({ isPriority: 'hide' })),
    ...toStations(CONNECTED_PLACES, ({ stationClass }) => ({ stationClass })),
    ...toStations(METROPOLITAN_AREAS, ({ name, englishName }) => ({
      isMac: 'true',
      isPriority: 'true',
      name: english ? englishName : name,
    })),
  ].sort((a, b) => a.name.localeCompare(b.name, 'it'));
}

function stationConfig(english: boolean): StationConfig {
  const stations = ownStations(english);
  const content = {
    XmlStationInfo: { station: stations },
    WhiteLabelStations: {
      station: toStations(PARTNER_STATIONS, ({ excludeList }) => ({
        stationClass: StationClass.WHITELABEL,
        excludeList,
      })),
    },
    CarnetInfo: {
      city: Object.entries(CARNET_CITIES).map(([cityName, { stationCode, reaches }]) => ({
        stationCode,
        cityName,
        arrivalCity: oneOrMore(reaches),
      })),
    },
    MarketHash: {
      station: Array.from(CONNECTIONS, ([departureStation, arrivals]) => ({
        departureStation,
        arrivalStation: stations.filter(({ code }) => arrivals.has(code)).map(({ code }) => ({ text: code })),
      })),
    },
    XmlMacInfo: {
      Mac: Object.entries(METROPOLITAN_AREAS).map(([code, { stations }]) => ({
        code,
        XmlStationMacInfo: { station: oneOrMore(stations.map((member) => ({ code: member }))) },
      })),
    },
  };
  return { MD5checksum: createHash('md5').update(JSON.stringify(content)).digest('hex'), ...content };
}

/** The whole list, whatever checksum the app has: the app compares it itself. */
export const stationsRoutes = (): Hono =>
  new Hono().get('/Stations.aspx', (c) =>
    c.json<StationsAnswer>({ StationConfig: stationConfig(c.req.query('Culture') === 'en-US') }),
  );
