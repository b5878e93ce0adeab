import { isSameCode } from '~/models/common/is-same-code';
import { JourneySide } from '~/models/reference/journey-enums';
import type { CartData } from './cart-data';
import type { ChangeSegment, JourneyView } from '~/models/booking/journeys/side-view';

/** Finds journeys and trains in a cart. */

export type JourneysBySide = Record<JourneySide, JourneyView | null>;

/** With `editedOnly`, a session that changes or cancels journeys gives only these. */
export function findJourneys({ identity, journeyOut, journeyIn }: CartData, editedOnly: boolean): JourneysBySide {
  const isEdit = identity.isSessionEditJourney() || identity.isSessionCancelAndRefund();
  if (!editedOnly || !isEdit) return { outbound: journeyOut, inbound: journeyIn };
  // The chosen journey has a sell key of its own: the ticket's key tells which side is changed.
  const isEdited = (key: string | undefined) => !!key && !!identity.assetParams?.sellKeys.includes(key);
  return {
    outbound: isEdited(identity.ticket?.journeyOut?.key) ? journeyOut : null,
    inbound: isEdited(identity.ticket?.journeyIn?.key) ? journeyIn : null,
  };
}

export function findSide(
  journeys: JourneysBySide,
  isWanted: (journey: JourneyView, side: JourneySide) => boolean,
): JourneySide | null {
  const side = Object.values(JourneySide).find((candidate) => {
    const journey = journeys[candidate];
    return journey && isWanted(journey, candidate);
  });
  return side ?? null;
}

export const hasSegment = (journey: JourneyView, segmentKey: string): boolean =>
  journey.changes.sequence.some((change) => isSameCode(change.segmentKey, segmentKey));

export function findSegments(
  cart: CartData,
  journeySellKey: string,
  departureStations: readonly string[] | null,
): ChangeSegment[] {
  const journey = [cart.journeyOut, cart.journeyIn].find((view) => view?.journeySellKey === journeySellKey);
  const sequence = journey?.changes.sequence ?? [];
  return sequence.filter(({ departureStation }) => departureStations?.includes(departureStation) ?? true);
}

/** Whether a ticket that is changed gets another train or another fare on this side. */
export function isSideEdited({ identity, journeyOut, journeyIn }: CartData, side: JourneySide): boolean {
  const { ticket } = identity;
  if (!ticket) return false;
  const [view, journey] =
    side === JourneySide.Outbound ? [journeyOut, ticket.journeyOut] : [journeyIn, ticket.journeyIn];
  return view?.journeySellKey !== journey?.key || view?.fareElected?.FareSellKey !== journey?.fareElected.FareSellKey;
}
