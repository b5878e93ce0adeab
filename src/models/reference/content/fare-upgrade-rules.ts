import type { OneOrMore } from '~/models/api/stations-messages';

/** Which fares may be upgraded to which. */
export interface FareUpgradeRulesDocument {
  FareUpgradeRules?: {
    fareUpgradeAllowed?: boolean;
    roundTripAllowed?: boolean;
    Offers?: { Offer?: OneOrMore<{ id: string; fareBasis?: OneOrMore<{ code: string }> }> };
    FareUpgradeRule?: OneOrMore<{ initialOfferId: string; finalOfferId: string; cosUpgrade: string; delta: string }>;
  };
}
