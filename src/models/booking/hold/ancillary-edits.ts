/** What can be added to a booking beside the journeys. */
export enum AncillaryServiceTarget {
  Lounge = 'Lounge',
  ProductUpgrade = 'ProductUpgrade',
  Pet = 'Pet',
  PetKit = 'PetKit',
  RefundOption = 'RefundOption',
}

interface AncillaryEdit<Data> {
  readonly action: 'add' | 'addFree' | 'remove' | 'clear';
  readonly data: Data;
}

interface EditDataByTarget {
  [AncillaryServiceTarget.Lounge]: { readonly station: string };
  [AncillaryServiceTarget.ProductUpgrade]: {
    readonly segmentKey: string;
    readonly upgradedFareCOS: string;
    readonly amount: number;
  };
  [AncillaryServiceTarget.Pet]: { readonly journeySellKey: string };
  [AncillaryServiceTarget.PetKit]: { readonly journeySellKey: string };
  [AncillaryServiceTarget.RefundOption]: null;
}

export type AncillaryEditingAction<Target extends AncillaryServiceTarget = AncillaryServiceTarget> = AncillaryEdit<
  EditDataByTarget[Target]
>;

/** What the traveller has chosen since the last hold. */
export type AncillaryEditingRequests = {
  readonly [Target in AncillaryServiceTarget]?: readonly AncillaryEditingAction<Target>[];
};
