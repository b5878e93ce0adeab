import { AppGlobals } from '~/config/app-globals';
import { Currency } from '~/models/common/currency';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { BookingState } from '~/models/booking/booking-state';
import type { JourneyPaxs, Passenger } from '~/models/booking/passengers/passengers';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import type { CatalogueProduct } from '~/models/booking/fares/product-catalogue';
import { SearchAnomaly } from '~/models/booking/search/search-request';
import type { SearchRequest } from '~/models/booking/search/search-request';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';

/** Who may use what. */

const LEVELS_WITHOUT_POINTS: readonly string[] = [LoyaltyLevel.None, LoyaltyLevel.Light, LoyaltyLevel.Base];

/** Points buy tickets from the first level of the programme on. */
export const HasLoyaltyEligibleForLYP = (customer: Pick<Agent, 'LoyaltyInfo'> | null): boolean =>
  !!customer && !LEVELS_WITHOUT_POINTS.includes(customer.LoyaltyInfo?.LoyaltyLevel ?? LoyaltyLevel.None);

/** Only somebody who travels alone may be moved from seat to seat along the way. */
export function IsEligibleForSnakeMode({ adult, senior, young, pet }: JourneyPaxs, identity: BookingIdentity): boolean {
  const isSession = identity.isSessionBuyTicket(Currency.Euro) || identity.isSessionEditJourney(Currency.Euro);
  return isSession && adult + senior + young === 1 && pet === 0;
}

/** Some promo codes are for the people of certain firms, told by their e-mail. One of the travellers may be somebody else. */
export function ApplyRule_validatePromoReserved(
  promocode: { readonly code: string | null } | null,
  passengers: readonly Pick<Passenger, 'email'>[],
): boolean {
  const reserved = promocode && AppGlobals.PROMOCODE_RESERVED.find(({ code }) => code === promocode.code);
  if (!reserved) return true;
  const entitled = passengers.filter(({ email }) =>
    reserved.domains.some((domain) => email.slice(email.indexOf('@')) === `@${domain}`),
  );
  return entitled.length >= Math.max(1, passengers.length - 1);
}

/** A carnet's fare must never be asked for outside the session that spends the carnet. */
export function CheckSearchAnomalies(
  { ProductName, ProductClass }: Pick<SearchRequest, 'ProductName' | 'ProductClass'>,
  { identity }: Pick<BookingState, 'identity'>,
): SearchAnomaly[] {
  const hasCarnetFare = !!ProductName || !!ProductClass;
  return hasCarnetFare && !identity.isSessionBuyWithCarnet()
    ? [SearchAnomaly.CarnetFareRequestWithIncoherentSessionIntent]
    : [];
}

/** The class in which the passengers travel: after an upgrade not the one that they bought. */
export function ApplyProductUpgradeRule({
  productUpgradeInfo,
  productElected,
}: Pick<JourneyView, 'productUpgradeInfo' | 'productElected'>): CatalogueProduct | undefined {
  if (!productUpgradeInfo) return productElected;
  return ProductCatalogue.find(({ key }) => key === productUpgradeInfo.productClassCode);
}
