import type { Fare } from '~/models/api/booking-records';
import { ChargeType } from '~/models/booking/charges/fee-code';
import { findShownProduct } from '~/models/booking/fares/brenvik';
import { FareBasisFlag } from '~/models/booking/fares/fare-basis-flag';
import type { FareGridLookup } from '~/models/booking/fares/fare-filters';
import { findPaxFare } from '~/models/booking/fares/pax-fare';
import { UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import { ApplyRule_journeyAmountElected } from '~/models/booking/rules/journey-amounts';
import type { JourneyView } from '~/models/booking/side-view';

/** The journey at the fare that the rules or the traveller chose: whatever is shown, held and charged follows it. */
export function withElectedFare(view: JourneyView, fare: Fare, fareGrid: FareGridLookup): JourneyView {
  const elected: JourneyView = {
    ...view,
    fareElected: fare,
    fareElectedOrigin: fare,
    productElected: findShownProduct(fare.ProductClass),
    productUpgradeInfo: UpgradeMapping.getUpgradeInfo(fare.ClassOfService),
    seatsWarning: evaluateSeatWarning(fare.AvailableCount),
    hasCrmPromotion: isPromotion(view, fare, fareGrid),
  };
  return { ...elected, amountElected: ApplyRule_journeyAmountElected(elected) };
}

export const evaluateSeatWarning = (seatsLeft = 0): number => (seatsLeft > 0 ? seatsLeft : -1);

function isPromotion({ paxTypeExposed }: JourneyView, fare: Fare, fareGrid: FareGridLookup): boolean {
  const flags = fareGrid.getFareInfoByFareBasisCode(fare.FareBasisCode)?.fareBasis;
  const charges = findPaxFare(fare, paxTypeExposed)?.BookingServiceCharges ?? [];
  return (
    flags?.[FareBasisFlag.PromoCrm] === 'Y' ||
    charges.some(({ ChargeType: type }) => type === ChargeType.PromotionDiscount)
  );
}
