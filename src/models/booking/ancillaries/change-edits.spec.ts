import type { AncillaryEditingAction, AncillaryEditingRequests } from '~/models/booking/hold/ancillary-edits';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { changeEdits, isChosen } from './change-edits';

const { Lounge, ProductUpgrade } = AncillaryServiceTarget;
type Edit<Target extends AncillaryServiceTarget> = AncillaryEditingAction<Target>;

const lounge = (action: 'add' | 'remove' | 'clear', station: string): Edit<typeof Lounge> => ({
  action,
  data: { station },
});
const upgrade = (action: 'add' | 'remove', upgradedFareCOS: string): Edit<typeof ProductUpgrade> => ({
  action,
  data: { segmentKey: 'S1', upgradedFareCOS, amount: 5 },
});

const apply = <Target extends AncillaryServiceTarget>(target: Target, edits: Edit<Target>[], isPurchase: boolean) =>
  edits.reduce<AncillaryEditingRequests>((result, edit) => changeEdits(result, target, edit, isPurchase), {});

describe('The edits of ancillaries', () => {
  const [addA, addB, removeA] = [lounge('add', 'A'), lounge('add', 'B'), lounge('remove', 'A')];

  it.each([
    ['a purchase keeps what is chosen at last', true, [addA, removeA, addA], { Lounge: [addA] }],
    ['a purchase forgets what is removed', true, [addA, removeA], {}],
    ['a ticket asks for the removal', false, [addA, removeA], { Lounge: [removeA] }],
    ['a ticket takes a second station', false, [addA, addB], { Lounge: [addA, addB] }],
    ['nothing is left of what is cleared', false, [addA, lounge('clear', 'B'), lounge('clear', 'A')], {}],
  ])('%s', (_, isPurchase, edits, result) => expect(apply(Lounge, edits, isPurchase)).toEqual(result));

  it.each([true, false])('know one upgrade for each train (purchase: %s)', (isPurchase) => {
    const [business, first] = [upgrade('add', 'SP'), upgrade('add', 'SC')];
    // The card that was replaced may still report its own end.
    const edits = apply(ProductUpgrade, [business, first, upgrade('remove', 'SP')], isPurchase);
    expect(edits).toEqual({ ProductUpgrade: [first] });
    expect([business, first].map(({ data }) => isChosen(edits, ProductUpgrade, data))).toEqual([false, true]);
  });
});
