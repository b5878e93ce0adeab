import type { PipeTransform } from '@angular/core';
import { Inject, Pipe } from '@angular/core';
import { LastAnswer } from '~/pipes/ui/last-answer';
import { StationsStorage } from '~/services/reference/stations-storage';

/** The name of a station of the operator's own network, by its code. Impure, since the list may come later or change. */
@Pipe({ name: 'stationName', pure: false })
export class StationNamePipe implements PipeTransform {
  private readonly last = new LastAnswer<string>();

  // eslint-disable-next-line @angular-eslint/prefer-inject -- also made by hand
  constructor(@Inject(StationsStorage) private readonly stationsStorage: StationsStorage) {}

  transform(code: string | null | undefined): string {
    return this.last.of([this.stationsStorage.stationsNode, code], () =>
      code ? (this.stationsStorage.findStationByCode(code)?.name ?? '') : '',
    );
  }
}
