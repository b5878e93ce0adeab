import type { Segment } from '~/models/api/booking-records';
import type { ChangeSegment } from './side-view';

/** The operator's own number, the one of the rail network, or "own/network" where they differ. */
export type TrainNumberMode = 'all' | 'kdrOnly' | 'rfiOnly';

/** A ride as the back end describes it, or as the app's own views do. */
export type NumberedSegment = Partial<
  Pick<Segment, 'TrainNumber' | 'RFITrainNumber'> & Pick<ChangeSegment, 'trainNumber' | 'trainNumberRFI'>
>;

export class TrainNumberParser {
  static ParseTrainNumber(segment: NumberedSegment, mode: TrainNumberMode = 'all'): string {
    const own = ('TrainNumber' in segment ? segment.TrainNumber : segment.trainNumber) || '';
    const network = segment.RFITrainNumber || segment.trainNumberRFI || own;
    if (mode === 'kdrOnly') return String(own);
    if (mode === 'rfiOnly' || own === network) return String(network);
    return `${own}/${network}`;
  }
}
