import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import type { StationClass } from '~/models/reference/station';

/** Whether the first (0) or last (1) ride of a journey is by train, bus or boat. */
@Pipe({ name: 'segmentStationClass' })
export class SegmentStationClassPipe implements PipeTransform {
  transform(
    journey: Pick<JourneyView, 'changes'> | null | undefined,
    index: number,
    stationClass: StationClass,
  ): boolean {
    const changes = journey?.changes;
    return !!changes && changes.num >= index && changes.sequence[index]?.stationClass === stationClass;
  }
}
