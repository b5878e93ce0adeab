import { spawnSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { FARE_BASES } from '../simulator/data/fare-catalogue';
import { TRAIN_STATIONS } from '../simulator/data/stations';
import { createSimulator } from '../simulator/simulator';
import { ENV } from '../src/config/env';
import type { GetAvailableTrainsAnswer } from '../src/models/api/booking-messages';
import type { FareBasisNode } from '../src/models/api/content-records-messages';
import type { LoginAnswer } from '../src/models/api/session-messages';
import { BookingIdentity, SessionIntent } from '../src/models/booking/booking-identity';
import { createSideView } from '../src/models/booking/journeys/create-side-view';
import type { JourneyReferences } from '../src/models/booking/journeys/journey-references';
import { SearchFilter } from '../src/models/booking/search/search-filter';
import { SearchRequest } from '../src/models/booking/search/search-request';
import { Currency } from '../src/models/common/currency';
import { indexFares } from '../src/models/reference/content/fare-grid';
import { StationClass } from '../src/models/reference/station';

/**
 * How long an answer of 60 trains with 20 fares each takes to become the list that travellers see.
 * Travellers feel the first run, which compiles everything: several new processes measure it, and the median counts.
 *
 *     npx tsx tools/bench-side-view.ts    fails when the first run breaks the budget
 */
const BUDGET_MSEC = 30;
const TRAINS = 60;
const FARES = 20;
const PROCESSES = 7;
const WARM_RUNS = 200;

const DAY_MSEC = 24 * 60 * 60 * 1000;

/** The simulated operator's answer, as it comes over the wire. */
async function search(): Promise<string> {
  const simulator = createSimulator();
  Object.assign(simulator.traffic, { perDay: TRAINS, everyFare: true });
  const post = async (path: string, body: object) =>
    (await simulator.fetch(ENV.api.BASE_URL + path, { method: 'POST', body: JSON.stringify(body) })).text();

  const { username, password } = ENV.credentials.anonymous;
  const login = await post(ENV.api.session.login, { Login: { Username: username, Password: password, Domain: 'WWW' } });
  const request = new SearchRequest({ DepartureStation: 'TPN', ArrivalStation: 'NAC', AdultNumber: 2, ChildNumber: 1 });
  request.composeDates(new Date(Date.now() + 7 * DAY_MSEC));
  const { Signature } = JSON.parse(login) as LoginAnswer;
  return post(ENV.api.booking.getAvailableTrains, { GetAvailableTrains: request, Signature });
}

function createReferences(): JourneyReferences {
  const cells = FARE_BASES.map(({ code, kind }) => {
    const flags = Object.fromEntries(kind.flags.map((flag) => [flag, 'Y']));
    return { id: kind.id, fareBasis: [{ code, ...flags } as unknown as FareBasisNode] };
  });
  const fares = indexFares(cells, []);
  const stations = new Map(
    Object.entries(TRAIN_STATIONS).map(([code, { name }]) => [
      code.toLowerCase(),
      { code, name, stationClass: StationClass.TRAIN },
    ]),
  );
  return {
    fareGrid: { getFareInfoByFareBasisCode: (code) => fares.get(code.toLowerCase()) ?? null },
    findStation: (code) => stations.get(code.toLowerCase()),
    findConnectionNote: () => ({}),
  };
}

async function measure(): Promise<number[]> {
  const text = await search();
  const references = createReferences();
  const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });
  const rules = { identity, filter: new SearchFilter(), prefs: {}, ticketJourney: null };
  return Array.from({ length: WARM_RUNS + 1 }, () => {
    const journeys = (JSON.parse(text) as GetAvailableTrainsAnswer).JourneyDateMarkets?.[0].Journeys ?? [];
    const fares = journeys.map(({ Segments }) => Segments[0].Fares?.length ?? 0);
    if (journeys.length !== TRAINS || Math.min(...fares) < FARES)
      throw new Error(`The answer has ${journeys.length} trains with ${Math.min(...fares)} fares`);

    const start = performance.now();
    const view = createSideView(journeys, rules, references);
    const duration = performance.now() - start;
    if (view.length !== TRAINS) throw new Error(`Only ${view.length} trains are shown`);
    return duration;
  });
}

const median = (values: readonly number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

function measureInNewProcess(): { first: number; warm: number } {
  const args = [...process.execArgv, fileURLToPath(import.meta.url), '--once'];
  const { status, stdout, stderr } = spawnSync(process.execPath, args, { encoding: 'utf8' });
  if (status !== 0) throw new Error(stderr);
  return JSON.parse(stdout) as { first: number; warm: number };
}

if (process.argv.includes('--once')) {
  const [first, ...warm] = await measure();
  console.log(JSON.stringify({ first, warm: median(warm) }));
} else {
  const runs = Array.from({ length: PROCESSES }, measureInNewProcess);
  const first = median(runs.map((run) => run.first));
  const warm = median(runs.map((run) => run.warm));
  const isKept = first < BUDGET_MSEC;
  console.log(
    `Side view of ${TRAINS} trains with ${FARES} fares each: first run ${first.toFixed(1)} ms, ` +
      `warm ${warm.toFixed(1)} ms; budget ${BUDGET_MSEC} ms ${isKept ? 'kept' : 'BROKEN'}`,
  );
  process.exitCode = isKept ? 0 : 1;
}
