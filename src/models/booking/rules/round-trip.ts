import { AppGlobals } from '~/config/app-globals';
import type { FareBasisRestrictionRules } from '~/models/api/booking-records';
import type { Cart } from '~/models/booking/cart/cart';
import { FareBasisFlag } from '~/models/booking/fares/fare-basis-flag';
import type { ResultPrefs } from '~/models/booking/journeys/result-prefs';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { DateHelper } from '~/models/common/date-helper';
import type { LocalDateTime } from '~/models/common/date-helper';
import type { FareInfo } from '~/models/reference/content/fare-grid';
import { JourneySide } from '~/models/reference/journey-enums';

/** How the two journeys of a round trip bind each other. */

/** Named after the side on which the traveller chose. */
export interface InvalidJourneySelection {
  readonly invalidSelectionTimeOutbound?: true;
  readonly invalidSelectionTimeInbound?: true;
}

/** A changed journey must leave time enough between the two. Null when it does. */
export function ApplyRule_validateEditJourneySelection(
  view: Pick<JourneyView, 'depTime' | 'arrTime'>,
  side: JourneySide,
  { identity }: Pick<Cart, 'identity'>,
): InvalidJourneySelection | null {
  const { journeyOut, journeyIn } = identity.ticket ?? {};
  if (!identity.isSessionEditJourney() || !journeyOut || !journeyIn) return null;
  const isOutbound = side === JourneySide.Outbound;
  const arrival = isOutbound ? view.arrTime : journeyOut.arrTime;
  const departure = isOutbound ? journeyIn.depTime : view.depTime;
  // The device's own clock may change between the two: only Italy's counts.
  const gap = (DateHelper.getUTCTimestamp(departure) - DateHelper.getUTCTimestamp(arrival)) / 60_000;
  if (gap >= AppGlobals.booking.gapRoundTripScheduleMin) return null;
  return isOutbound ? { invalidSelectionTimeOutbound: true } : { invalidSelectionTimeInbound: true };
}

/** A day-return fare comes back on its own day, at a day-return fare; any other fare never with one. */
export function ApplyFilterForDayReturnFares(
  outboundFare: FareInfo | null,
  dayLimit: LocalDateTime,
  prefs: ResultPrefs = {},
): ResultPrefs {
  const equalTo = outboundFare?.fareBasis[FareBasisFlag.DayReturn] === 'Y';
  const fareBasisFlagRules = [{ flag: FareBasisFlag.DayReturn, equalTo, value: 'Y' }];
  return { ...prefs, ...(equalTo && { dayLimit }), fareBasisFlagRules };
}

/**
 * Fares of one group go together only with each other. The fare of the other side decides: in a purchase
 * that is the outbound one, which itself is free; in a change it is the one that stays.
 */
export function FindFareBaseRestrictionsSuitable(
  prefs: ResultPrefs,
  rule: FareBasisRestrictionRules | null,
  side: JourneySide,
  isRoundTrip: boolean,
  cart: Cart,
): ResultPrefs {
  if (!isRoundTrip || !rule?.FareBasisGroups) return prefs;
  const isOutbound = side === JourneySide.Outbound;
  if (isOutbound && !cart.identity.isSessionEditJourney()) return { ...prefs, fareBasisRestrictions: undefined };

  const journeys = cart.getJourneys();
  const otherFare = (isOutbound ? journeys.in : journeys.out)?.fareElected;
  const groups = rule.FareBasisGroups.filter(
    ({ FareBasis }) => otherFare && FareBasis.includes(otherFare.FareBasisCode),
  );
  return {
    ...prefs,
    fareBasisRestrictions:
      groups.length > 0 ? { rule: { ...rule, FareBasisGroups: groups }, equalTo: true } : { rule, equalTo: false },
  };
}
