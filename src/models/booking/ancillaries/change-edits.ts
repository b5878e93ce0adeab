import type {
  AncillaryEditingAction,
  AncillaryEditingRequests,
  AncillaryServiceTarget,
} from '~/models/booking/hold/ancillary-edits';

type EditData<Target extends AncillaryServiceTarget = AncillaryServiceTarget> = AncillaryEditingAction<Target>['data'];

/** What an ancillary belongs to. There is one of each kind for it: one lounge in a station, one upgrade of a train. */
export function keyOfEdit(data: EditData): string {
  if (!data) return '';
  if ('station' in data) return data.station;
  return 'segmentKey' in data ? data.segmentKey : data.journeySellKey;
}

/** Upgrades of one train differ in the class to which they lead. */
function isSameChoice(a: EditData, b: EditData): boolean {
  const isOtherClass = a && b && 'upgradedFareCOS' in a && 'upgradedFareCOS' in b;
  return keyOfEdit(a) === keyOfEdit(b) && (!isOtherClass || a.upgradedFareCOS === b.upgradedFareCOS);
}

export const isChosen = <Target extends AncillaryServiceTarget>(
  edits: AncillaryEditingRequests,
  target: Target,
  data: EditData<Target>,
): boolean => !!edits[target]?.some((edit) => edit.action.startsWith('add') && isSameChoice(edit.data, data));

/**
 * The edits with one more. In a purchase nothing has been bought yet, so that what is removed again leaves no trace; on
 * a ticket the removal itself is asked of the back end.
 */
export function changeEdits<Target extends AncillaryServiceTarget>(
  edits: AncillaryEditingRequests,
  target: Target,
  edit: AncillaryEditingAction<Target>,
  isPurchase: boolean,
): AncillaryEditingRequests {
  const list = edits[target] ?? [];
  const rival = list.find(({ data }) => keyOfEdit(data) === keyOfEdit(edit.data));
  const isAdded = edit.action.startsWith('add');
  // Another upgrade has taken its place in the meantime.
  if (!isAdded && rival && !isSameChoice(rival.data, edit.data)) return edits;

  const others = list.filter((other) => other !== rival);
  const isForgotten = edit.action === 'clear' || (isPurchase && !isAdded);
  const { [target]: _, ...untouched } = edits;
  const changed = isForgotten ? others : [...others, edit];
  return changed.length > 0 ? { ...untouched, [target]: changed } : untouched;
}
