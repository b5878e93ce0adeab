import type { Route } from '~/models/booking/search/route';
import type { JourneyView } from './side-view';
import { JourneySide } from '~/models/reference/journey-enums';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import type { Station } from '~/models/reference/station';

/** From where to where the traveller goes out with this train; a boat brings him on to its port, or comes from there. */
export function readRoute(
  { dep, arr }: Pick<JourneyView, 'dep' | 'arr'>,
  side: JourneySide,
  boat: SeaConnectionInfo | null,
  findStation: (code: string) => Station | undefined,
): Route {
  const port = boat && findStation(boat.code);
  const ends = port ? replaceHub([dep, arr], boat.stationHub, port) : [dep, arr];
  const [from, to] = side === JourneySide.Outbound ? ends : ends.toReversed();
  return { dep: from, arr: to };
}

function replaceHub(ends: Station[], hub: string, port: Station): Station[] {
  const position = ends.findIndex(({ code }) => code === hub);
  return position < 0 ? ends : ends.with(position, port);
}
