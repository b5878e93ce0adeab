import type { Fare, UpgradableSegment } from '~/models/api/booking-records';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { CommonHelper } from '~/models/common/common-helper';
import { isSameCode } from '~/models/common/is-same-code';
import { asList } from '~/models/reference/content-nodes';
import type { FareUpgradeRulesDocument } from '~/models/reference/content/fare-upgrade-rules';

/** Which better classes are offered beside the chosen fare, by the operator's own rules. */

/** The step from the chosen fare to the offered one, for everybody who travels. */
export interface DeltaInfo {
  readonly initialFare: Fare;
  readonly finalFare: Fare;
  readonly delta: number;
  readonly deltaPerc: number;
}

export interface ProductUpgrade {
  readonly segment: UpgradableSegment;
  readonly upgrade: {
    readonly UpgradeClassOfService: string;
    readonly AvailableCount: number;
    /** For everybody who travels, in euro. */
    readonly Amount: number;
    readonly DeltaInfo: DeltaInfo;
  };
}

type UpgradeRules = FareUpgradeRulesDocument['FareUpgradeRules'];

function isUpgradeAllowed(rules: UpgradeRules, isRoundTrip: boolean): boolean {
  const { fareUpgradeAllowed, roundTripAllowed } = rules ?? {};
  return fareUpgradeAllowed === true && (roundTripAllowed === true || roundTripAllowed === isRoundTrip);
}

/** The fares to which the class of service leads, in the operator's order, and by how many percent the price may rise. */
function findTarget(rules: UpgradeRules, fareBasisCode: string, classOfService: string) {
  const offers = asList(rules?.Offers?.Offer);
  const initial = offers.find(({ fareBasis }) => asList(fareBasis).some(({ code }) => isSameCode(code, fareBasisCode)));
  const rule = asList(rules?.FareUpgradeRule).find(
    ({ cosUpgrade, initialOfferId }) =>
      isSameCode(cosUpgrade, classOfService) && isSameCode(initialOfferId, initial?.id),
  );
  const final = offers.find(({ id }) => isSameCode(id, rule?.finalOfferId));
  return { codes: asList(final?.fareBasis).map(({ code }) => code), limit: Number(rule?.delta) };
}

function measureStep(initialFare: Fare, finalFare: Fare): DeltaInfo {
  const delta = CommonHelper.RoundFloats(finalFare.DiscountedFarePrice - initialFare.DiscountedFarePrice);
  const deltaPerc = CommonHelper.RoundFloats((delta / initialFare.DiscountedFarePrice) * 100);
  return { initialFare, finalFare, delta, deltaPerc };
}

/** Only the first train of a journey is upgraded. */
export function findProductUpgrades(
  segment: UpgradableSegment | undefined,
  { fareElected, faresFiltered = [] }: Pick<JourneyView, 'fareElected' | 'faresFiltered'>,
  { FareUpgradeRules: rules }: FareUpgradeRulesDocument,
  isRoundTrip: boolean,
): ProductUpgrade[] {
  if (!segment || !fareElected || !isUpgradeAllowed(rules, isRoundTrip)) return [];
  return asList(segment.AvailableUpgrades)
    .filter(({ AvailableCount }) => AvailableCount !== 0)
    .flatMap((upgrade) => {
      const { codes, limit } = findTarget(rules, fareElected.FareBasisCode, upgrade.UpgradeClassOfService);
      const DeltaInfo = codes
        .flatMap((code) => faresFiltered.find(({ FareBasisCode }) => isSameCode(FareBasisCode, code)) ?? [])
        .map((fare) => measureStep(fareElected, fare))
        .find(({ deltaPerc }) => deltaPerc > 0 && deltaPerc <= limit);
      return DeltaInfo ? [{ segment, upgrade: { ...upgrade, Amount: DeltaInfo.delta, DeltaInfo } }] : [];
    });
}
