import type { AncillaryEditingAction, AncillaryEditingRequests } from './ancillary-edits';
import { AncillaryServiceTarget } from './ancillary-edits';

export enum AncillaryOperation {
  Add = 0,
  Delete = 1,
  AddFree = 2,
}

interface PetEntry {
  JourneySellKey: string;
  PetBase?: AncillaryOperation;
  PetMiniKit?: AncillaryOperation;
}

/** The ancillaries that a hold adds and removes. */
export interface AncillaryService {
  LoungeData?: { Lounges: { LoungeStation: string; Operation: AncillaryOperation }[] };
  UpgradeData?: { Segments: { SegmentSellKey: string; UpgradeClassOfService: string; Amount: number }[] };
  PetData?: { Pets: PetEntry[] };
  /** The refund option. */
  ErasabilityOption?: { Operation: AncillaryOperation };
}

const { Add, AddFree, Delete } = AncillaryOperation;

const operationOf = ({ action }: AncillaryEditingAction) => (action === 'add' ? Add : Delete);
const loungeOperationOf = (edit: AncillaryEditingAction) => (edit.action === 'addFree' ? AddFree : operationOf(edit));

/** A kit travels with its dog: whoever adds or removes one keeps the dog. */
function composePets(edits: AncillaryEditingRequests): PetEntry[] {
  const entries = [
    ...(edits.Pet ?? []).map((edit) => ({ ...edit.data, change: { PetBase: operationOf(edit) } })),
    ...(edits.PetKit ?? []).map((edit) => ({ ...edit.data, change: { PetMiniKit: operationOf(edit), PetBase: Add } })),
  ];
  const byJourney = new Map<string, PetEntry>();
  for (const { journeySellKey, change } of entries) {
    byJourney.set(journeySellKey, { JourneySellKey: journeySellKey, ...byJourney.get(journeySellKey), ...change });
  }
  return [...byJourney.values()];
}

export function composeAncillaryService(edits: AncillaryEditingRequests): AncillaryService {
  const service: AncillaryService = {};
  if (edits.Lounge) {
    service.LoungeData = {
      Lounges: edits.Lounge.map((edit) => ({ LoungeStation: edit.data.station, Operation: loungeOperationOf(edit) })),
    };
  }
  if (edits.ProductUpgrade) {
    service.UpgradeData = {
      Segments: edits.ProductUpgrade.filter(({ action }) => action === 'add').map(({ data }) => ({
        SegmentSellKey: data.segmentKey,
        UpgradeClassOfService: data.upgradedFareCOS,
        Amount: data.amount,
      })),
    };
  }
  if (edits.Pet || edits.PetKit) service.PetData = { Pets: composePets(edits) };
  const [refundOption] = edits[AncillaryServiceTarget.RefundOption] ?? [];
  if (refundOption) service.ErasabilityOption = { Operation: operationOf(refundOption) };
  return service;
}
