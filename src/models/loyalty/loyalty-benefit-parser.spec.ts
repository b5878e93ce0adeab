/*
 * Checks the notice of remaining uses: a single use takes the singular key, more take the plural,
 * while zero and the unlimited -1 both give null.
 */
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import { LoyaltyBenefitParser } from './loyalty-benefit-parser';

it.each([
  [1, { qty: 1, key: 'TICKET.benefitAvailable.one' }],
  [3, { qty: 3, key: 'TICKET.benefitAvailable.more' }],
  [0, null],
  [-1, null],
])('tells of %i uses that are left', (remainingAvailability, notice) => {
  const benefits = [{ type: AncillaryKind.Lounge, productName: 'Lounge', remainingAvailability }];
  expect(LoyaltyBenefitParser.GetStandaloneBenefitI18N('TICKET', benefits, AncillaryKind.Lounge)).toEqual(notice);
  // No upgrade is in the list, so the fallback benefit with zero uses makes this null in every
  // row.
  expect(LoyaltyBenefitParser.GetStandaloneBenefitI18N('TICKET', benefits, AncillaryKind.Upgrade)).toBeNull();
});
