/*
 * Runs the lookups over one level that has two entries, told apart only by whether the customer
 * holds the partner's card.
 */
import { LoyaltyBenefitsHelper } from './loyalty-benefits-helper';

const line = (value: boolean | number, recap?: string | string[]) => ({ title: '', subtitle: '', value, recap });

it('finds what belongs to a level and to a holder of the partner’s card', () => {
  const benefits = [line(true, 'A'), line(false, 'B'), line(1, ['C', 'D']), line(0)];
  const helper = new LoyaltyBenefitsHelper();
  helper.setState({
    levels: [
      { code: 'Premium', amexHolder: false, benefits, extrasId: 'x' },
      { code: 'Premium', amexHolder: true, benefits: [], extrasId: 'unknown' },
    ],
    extras: [{ id: 'x', attributes: ['1', '2'].map((value) => ({ key: 'k', value })) }],
  });
  expect(helper.getBenefits('Premium', false)).toBe(benefits);
  // Only a strict `false` drops a line, so B goes; the 0 stays but has no recap to add, and the
  // list C, D is flattened.
  expect(helper.getBenefits('Premium', false, true)).toEqual(['A', 'C', 'D']);
  expect(helper.getBenefits('premium', false)).toEqual([]);
  const extras = [
    ['Premium', false],
    ['Premium', true],
    ['Member', false],
  ] as const;
  // Both attributes share the key `k`, so the later value wins; an extras id without a match gives
  // an empty object, an unlisted level null.
  expect(extras.map(([code, isHolder]) => helper.getExtras(code, isHolder))).toEqual([{ k: '2' }, {}, null]);
});
