import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { LoyaltyBenefitStatus } from '~/models/loyalty/loyalty-benefit-status';
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import { LoyaltyBenefitMng } from './loyalty-benefit-mng';

const { Lounge, ProductUpgrade, Pet } = AncillaryServiceTarget;
const { LimitedCovers, None } = LoyaltyBenefitStatus;

const threeAccesses = { type: AncillaryKind.Lounge, productName: 'LOUNGE', remainingAvailability: 3 };

/** "+A" chooses the lounge in A, "-A" removes it. */
function countAll(seats: number, steps: string, status = LimitedCovers): number[] {
  let counter = new LoyaltyBenefitMng(threeAccesses, status, seats);
  return steps.split(' ').map((step) => {
    const action = step.startsWith('+') ? 'add' : 'remove';
    counter = counter.updateSelected(Lounge, { action, data: { station: step.slice(1) } });
    return counter.remaining;
  });
}

describe('The counter of free accesses', () => {
  it.each([
    ['covers everybody or nobody', 2, '+A +B -B -A', [1, 1, 1, 3]],
    ['counts each lounge', 1, '+A +B +C +D', [2, 1, 0, 0]],
    ['counts a lounge once', 1, '+A +A -A', [2, 2, 3]],
    ['passes on what a removed lounge had taken', 2, '+A +B -A -B', [1, 1, 1, 3]],
    ['gives back no more than was taken', 2, '-A', [3]],
  ])('%s', (_, seats, steps, left) => expect(countAll(seats, steps)).toEqual(left));

  it('minds the kind of the benefit, and whether it applies', () => {
    const counter = new LoyaltyBenefitMng(threeAccesses, LimitedCovers, 1);
    const upgrade = { segmentKey: 'S', upgradedFareCOS: 'SP', amount: 5 };
    expect(counter.updateSelected(ProductUpgrade, { action: 'add', data: upgrade }).remaining).toBe(3);
    const withoutKind = new LoyaltyBenefitMng(null, LimitedCovers, 1);
    expect(withoutKind.updateSelected(Pet, { action: 'add', data: { journeySellKey: 'OUT' } }).remaining).toBe(0);
    expect(countAll(1, '+A', None)).toEqual([3]);
  });

  it.each([
    [0, 'none', 'none'],
    [1, 'none', 'included'],
    [2, 'none', 'includedWithAddPax'],
    [3, 'asReminder', 'none'],
    [4, 'asCounter', 'selectable'],
    [5, 'asNotCovered', 'none'],
    [7, 'none', 'none'],
  ])('is presented as its status %i says', (status, headerMode, action) =>
    expect(new LoyaltyBenefitMng(null, status, 1).getBenefitUxRecap()).toEqual({ status, headerMode, action }),
  );
});
