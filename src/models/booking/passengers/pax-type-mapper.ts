import type { JourneyPaxs, Passenger } from './passengers';
import { PaxType } from './pax-type';

export type PaxCount = 'adult' | 'senior' | 'young' | 'child' | 'infant' | 'pet';

const typeMapping: readonly { readonly state: PaxCount; readonly orb: string }[] = [
  { state: 'adult', orb: 'adt' },
  { state: 'senior', orb: 'snr' },
  { state: 'young', orb: 'yng' },
  { state: 'child', orb: 'chd' },
  { state: 'infant', orb: 'inf' },
  { state: 'pet', orb: 'pet' },
];

/** Leads from the app's passenger counts to the back end's type codes and back, in any letter case. */
export const PaxTypeMapper = {
  typeMapping,

  State2Orb(count: string): string | null {
    return typeMapping.find(({ state }) => state === count.toLowerCase())?.orb ?? null;
  },

  Orb2State(code: string): PaxCount | null {
    return typeMapping.find(({ orb }) => orb === code.toLowerCase())?.state ?? null;
  },

  PassengerWithSeatsTotal(paxs: JourneyPaxs | null): number {
    return paxs ? paxs.adult + paxs.young + paxs.child + paxs.senior : 0;
  },

  PassengerWithSeatsDetail(paxs: JourneyPaxs | null): Passenger[] {
    return paxs?.passengers.filter(({ paxType }) => paxType !== PaxType.Infant) ?? [];
  },
};
