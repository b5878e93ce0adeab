import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import { CommonHelper } from '~/models/common/common-helper';
import type { ProductUpgrade } from './product-upgrade-rules';

/** The passenger whose prices stand for all. */
function findReferenceType({ adult, senior }: JourneyPaxs): PaxType {
  if (adult > 0) return PaxType.Adult;
  return senior > 0 ? PaxType.Senior : PaxType.Young;
}

/** What an upgrade costs one passenger, in euro, and where it leads. Null when one of both is unknown: it can't be sold then. */
export function readUpgrade({ upgrade }: ProductUpgrade, paxs: JourneyPaxs) {
  const info = UpgradeMapping.getUpgradeInfo(upgrade.UpgradeClassOfService);
  const { initialFare, finalFare } = upgrade.DeltaInfo;
  const type = findReferenceType(paxs);
  const [initial, final] = [initialFare, finalFare].map(
    ({ PaxFares }) => PaxFares?.find((fare) => fare.PaxType === type)?.DiscountedPaxFarePrice,
  );
  if (!info || initial === undefined || final === undefined) return null;
  return { info, amount: CommonHelper.RoundFloats(final - initial) };
}
