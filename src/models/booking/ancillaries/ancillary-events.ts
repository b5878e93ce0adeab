import type { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';

/** What the parts of the passengers page that sell ancillaries tell each other over the page's event bus. */
export enum AncillaryEvents {
  /** The traveller adds or removes something: goes along with the next hold. */
  Action = 'anc:action',
  ActionDelegated = 'anc:actionDelegated',
  /** A card has something to offer. */
  AvailabilityStatus = 'anc:availabilityStatus',
  /** The kit of a journey asks the dog of that journey for its state, and gets it. */
  PetKitCardReady = 'anc:petKitCardReady',
  SetPetKitCardState = 'anc:setPetKitCardState',
}

/** The payload of `Action` and `AvailabilityStatus`. */
export interface AncillaryEventMsg<Data = unknown, Card extends AncillaryCard = AncillaryCard> {
  readonly data: Data;
  readonly params: { readonly type: AncillaryEvents };
  readonly instance: Card;
}

export interface AncillaryCard {
  readonly type: AncillaryServiceTarget;
}
