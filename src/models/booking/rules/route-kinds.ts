import { StationClass } from '~/models/reference/station';
import type { Station } from '~/models/reference/station';

type Place = Pick<Station, 'stationClass'> | null | undefined;

/** Partners sell the route on pages of their own. */
export const IsWhiteLabelCtx = (dep: Place, arr: Place): boolean =>
  !!dep && !!arr && [dep.stationClass, arr.stationClass].includes(StationClass.WHITELABEL);

export function IsTrainBusRoute(dep: Place, arr: Place): boolean {
  const classes = [dep?.stationClass, arr?.stationClass];
  return classes.includes(StationClass.TRAIN) && classes.includes(StationClass.BUS);
}
