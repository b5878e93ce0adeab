import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import type { Station } from '~/models/reference/station';
import { PrefType, StationClass } from '~/models/reference/station';

interface StationFilter {
  readonly byClass?: StationClass | readonly StationClass[];
  /** Any mark but `NO` asks for all stations that have one. */
  readonly byPref?: PrefType;
}

const MARKS_IN_ORDER = [PrefType.HOME, PrefType.WORK, PrefType.ALL];

@Pipe({ name: 'stationFilter' })
export class StationFilterPipe implements PipeTransform {
  transform(
    stations: readonly Station[],
    { byClass = StationClass.ALL, byPref = PrefType.NO }: StationFilter,
  ): readonly Station[] {
    if (byPref !== PrefType.NO) {
      return MARKS_IN_ORDER.flatMap((mark) => stations.filter(({ preferred }) => preferred === mark));
    }
    const classes = [byClass].flat();
    if (classes.every((stationClass) => stationClass === StationClass.ALL)) return stations;
    return stations.filter(({ stationClass }) => classes.includes(stationClass));
  }
}
