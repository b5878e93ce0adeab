import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { NumberedSegment, TrainNumberMode } from '~/models/booking/journeys/train-number-parser';
import { TrainNumberParser } from '~/models/booking/journeys/train-number-parser';

/** A journey of the back end, or one of the app's own views. */
interface NumberedJourney {
  readonly Segments?: readonly NumberedSegment[];
  readonly changes?: { readonly sequence: readonly NumberedSegment[] };
}

@Pipe({ name: 'trainNumber' })
export class TrainNumberPipe implements PipeTransform {
  transform(journey: NumberedJourney | null | undefined, index: number, mode: TrainNumberMode = 'rfiOnly'): string {
    const segment = (journey?.Segments ?? journey?.changes?.sequence)?.[index];
    return segment ? TrainNumberParser.ParseTrainNumber(segment, mode) : '';
  }
}
