import { usualTraffic } from '../data/booking/timetable';
import type { TrainEvent } from '../data/booking/train-events';
import { Slot } from '../frame/state';

/** How many trains run. Long answers, for those who measure: `simulator.traffic.perDay = 60`. */
export const trafficSettings = new Slot(usualTraffic);

/** What happens to trains, by their sell keys or numbers; to all others it is the usual. */
export const trainEvents = new Slot(() => new Map<string, TrainEvent>());
