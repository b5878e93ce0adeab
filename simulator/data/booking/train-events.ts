/** Minutes late, or ahead when below 0; else the train does not run, or nobody has heard of it for a while. */
export type TrainEvent = number | 'cancelled' | 'silent';

/** By the place of the train in the day. Most are on time. */
const USUAL: Readonly<Partial<Record<number, TrainEvent>>> = { 2: 7, 6: 25, 9: 'cancelled', 11: -3, 13: 'silent' };

export const usualEventOf = (trainNumber: string): TrainEvent => USUAL[Number(trainNumber) % 100] ?? 0;
