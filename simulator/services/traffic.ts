import { usualTraffic } from '../data/booking/timetable';
import { Slot } from '../frame/state';

/** How many trains run. Long answers, for those who measure: `simulator.traffic.perDay = 60`. */
export const trafficSettings = new Slot(usualTraffic);
