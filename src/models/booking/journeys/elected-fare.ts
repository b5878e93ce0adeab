import type { Fare } from '~/models/api/booking-records';
import { findShownProduct } from '~/models/booking/fares/brenvik';
import { hasPromoCode, isPromoFare } from '~/models/booking/fares/crm-promotion';
import type { FareGridLookup } from '~/models/booking/fares/fare-filters';
import { UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import { ApplyRule_journeyAmountElected } from '~/models/booking/rules/journey-amounts';
import type { Currency } from '~/models/common/currency';
import type { JourneyView } from './side-view';

/** The journey at the fare that the rules or the traveller chose: whatever is shown, held and charged follows it. */
export function withElectedFare(
  view: JourneyView,
  fare: Fare,
  currency: Currency | null,
  fareGrid: FareGridLookup,
): JourneyView {
  const info = fareGrid.getFareInfoByFareBasisCode(fare.FareBasisCode);
  const elected: JourneyView = {
    ...view,
    fareElected: fare,
    fareElectedOrigin: fare,
    productElected: findShownProduct(fare.ProductClass),
    productUpgradeInfo: UpgradeMapping.getUpgradeInfo(fare.ClassOfService),
    seatsWarning: evaluateSeatWarning(fare.AvailableCount),
    hasCrmPromotion: (info !== null && isPromoFare(info)) || hasPromoCode(fare, view.paxTypeExposed),
  };
  return { ...elected, amountElected: ApplyRule_journeyAmountElected(elected, currency) };
}

export const evaluateSeatWarning = (seatsLeft = 0): number => (seatsLeft > 0 ? seatsLeft : -1);
