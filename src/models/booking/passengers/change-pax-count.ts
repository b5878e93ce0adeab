import type { JourneyPaxs } from './passengers';
import type { PaxType } from './pax-type';
import type { PaxCount } from './pax-type-mapper';
import { PaxTypeMapper } from './pax-type-mapper';
import { ApplyRulePassengers, ApplyRulePassengersWL } from '~/models/booking/rules/passenger-counts';

const countOf = (type: PaxType) => PaxTypeMapper.Orb2State(type) as PaxCount;

/** The counts with a new one for a type, within the limits of the operator's own network or of its partners'. */
export function changePaxCount(paxs: JourneyPaxs, type: PaxType, count: number, isWhitelabelCtx: boolean): JourneyPaxs {
  const applyRule = isWhitelabelCtx ? ApplyRulePassengersWL : ApplyRulePassengers;
  return applyRule(paxs, { ...paxs, [countOf(type)]: count }, type);
}

/** Whether one more of a type may travel. */
export function canAddPax(paxs: JourneyPaxs, type: PaxType, isWhitelabelCtx: boolean): boolean {
  const count = paxs[countOf(type)];
  return changePaxCount(paxs, type, count + 1, isWhitelabelCtx)[countOf(type)] > count;
}
