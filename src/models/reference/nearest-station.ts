import type { Position } from '~/models/device/position';
import type { Station } from './station';

const radians = (degrees: number | string | undefined): number => (parseFloat(String(degrees)) * Math.PI) / 180;

/** The angle between two places as seen from the middle of the globe. */
function angleBetween(from: Position, { lat, long }: Station): number {
  const [latitude1, latitude2] = [radians(from.latitude), radians(lat)];
  const between = radians(from.longitude) - radians(long);
  const cosine =
    Math.sin(latitude1) * Math.sin(latitude2) + Math.cos(latitude1) * Math.cos(latitude2) * Math.cos(between);
  return Math.acos(Math.min(cosine, 1));
}

/** Stations whose position is unknown are left out. */
export function nearestStation(position: Position, stations: readonly Station[]): Station | undefined {
  return stations
    .map((station) => ({ station, angle: angleBetween(position, station) }))
    .filter(({ angle }) => !Number.isNaN(angle))
    .sort((a, b) => a.angle - b.angle)[0]?.station;
}
