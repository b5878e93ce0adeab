import type { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';

/** What the parts of the passengers page that sell ancillaries tell each other over the event bus. */
export enum AncillaryEvents {
  /** A card has something to offer. */
  AvailabilityStatus = 'anc:availabilityStatus',
}

/** The payload of `AvailabilityStatus`. */
export interface AncillaryEventMsg<Data = unknown, Card extends AncillaryCard = AncillaryCard> {
  readonly data: Data;
  readonly params: { readonly type: AncillaryEvents };
  readonly instance: Card;
}

export interface AncillaryCard {
  readonly type: AncillaryServiceTarget;
}
