/*
 * Pins down what screens get for a level code: label, style class and badge, the next level, the
 * fill of the bar and the texts with remaining uses. Most tests are tables of a customer or code
 * with the expected result. The bar's rows sit on the edges of the point ranges, where a changed
 * limit shows first.
 */
import { Language } from '~/config/language';
import { ErrorApi } from '~/models/api/error-api';
import type { GetLoyaltyPointsAnswer } from '~/models/api/customer-messages';
import { Agent } from '~/models/customer/agent';
import { createMember } from '~/testing/loyalty-fixtures';
import { LoyaltyLevelHelper } from './loyalty-level-helper';

/**
 * The third argument makes the customer a holder of the partner's card, which moves a consumer
 * level from the shared point scale to the table of its own level.
 */
const customer = (level: string, QualifyingPoints = 0, AmexCardHolder = false) =>
  createMember(level, { QualifyingPoints, AmexCardHolder });

/**
 * Builds just the two fields of each benefit that these tests need; the cast covers the rest of
 * the answer.
 */
const benefits = (...uses: [ProductName: string, RemainingAvailability: number][]) =>
  ({
    LoyaltyBenefits: uses.map(([ProductName, RemainingAvailability]) => ({ ProductName, RemainingAvailability })),
  }) as GetLoyaltyPointsAnswer;

describe('LoyaltyLevelHelper', () => {
  // Codes are matched with their case, so "platinum" finds nothing. "Base" has a badge but neither
  // label nor class.
  it.each([
    ['', '', '', ''],
    ['-', '', '', ''],
    ['Base', '', '', 'tirvostar.svg'],
    ['Platinum', 'Privilege Plus', 'platinum-program', 'tirvostar-privilege-plus.svg'],
    ['Platinum_Vip', 'Platinum', 'vip-platinum-program', 'tirvostar-platinum.svg'],
    ['Premium_Corporate', 'Corporate Premium', 'corporate-premium-program', 'tirvostar-premium.svg'],
    ['platinum', '', '', ''],
  ])('shows the level "%s" as "%s"', (level, label, css, badge) => {
    // Taking the methods off the class works only while they don't use `this`.
    const { AsLabel, AsCss, AsBadge } = LoyaltyLevelHelper;
    expect([AsLabel(level), AsCss(level), AsBadge(level)]).toEqual([label, css, badge]);
  });

  // The VIP pair shows the flag at work: the operator alone lifts these customers, so "Black_Vip"
  // appears only when the programme's limit is off.
  it.each([
    ['Member', true, 'Premium'],
    ['Privilege', true, 'Platinum'],
    ['Platinum', true, null],
    ['Platinum_Corporate', true, null],
    ['Platinum_Vip', true, null],
    ['Platinum_Vip', false, 'Black_Vip'],
    ['Base', true, null],
  ])('after "%s" (by the programme: %s) comes "%s"', (level, byProgramOnly, next) => {
    expect(LoyaltyLevelHelper.GetNextLevel(level, byProgramOnly)).toBe(next);
  });

  // Without the card, points alone decide: a "Member" with 800 already gets the premium class.
  // With it, or at a corporate level, points outside the level's own table give an empty class, as
  // 3000 does for "Premium", whose steps end at 2499. The last row has a level but no programme
  // data, so there is no view to fill a bar from.
  it.each([
    [customer('Member', 0), 'consumer-member-lv-0'],
    [customer('Member', 350), 'consumer-member-lv-1'],
    [customer('Member', 351), 'consumer-member-lv-2'],
    [customer('Member', 800), 'consumer-premium-lv-0'],
    [customer('Premium', 2499), 'consumer-premium-lv-2'],
    [customer('Premium', 2500), 'consumer-privilege-lv-0'],
    [customer('Premium', 6499), 'consumer-privilege-lv-2'],
    [customer('Platinum', 6500), 'consumer-platinum-lv-0'],
    [customer('Premium', 0, true), 'corporate-premium-lv-0'],
    [customer('Premium', 3000, true), ''],
    [customer('Privilege', 1000, true), 'corporate-privilege-lv-1'],
    [customer('Privilege_Corporate', 2500), 'corporate-privilege-lv-0'],
    [customer('Platinum_Corporate', 6000), ''],
    [customer('Member', 100, true), ''],
    [customer('Base', 100), ''],
    [customer('Black_Vip', 9000), ''],
    [new Agent({ LoyaltyLevel: 'Member' }), ''],
  ])('fills the bar of levels (%#)', (who, css) => {
    expect(LoyaltyLevelHelper.AsBarLevelCss(who)).toBe(css);
  });

  // Only the first of two equal tags is replaced. A known list without the benefit writes 0,
  // whereas an empty list or a failed answer leaves the tag in the text.
  it.each([
    ['[lounge] and [lounge]', benefits(['LOUNGE', -1]), 'Unlimited and [lounge]'],
    ['[lounge] [upgradeamex]', benefits(['Lounge', 3]), '3 0'],
    ['[lounge]', benefits(), '[lounge]'],
    ['[lounge]', new ErrorApi(), '[lounge]'],
  ])('writes the uses that are left into "%s"', (text, points, written) => {
    expect(LoyaltyLevelHelper.ReplaceBenefitTags(text, points, Language.EN)).toBe(written);
  });

  // One bad entry empties the whole list, including the readable one before it.
  it('shows one empty benefit where any cannot be read', () => {
    const readable = { Name: 'a', DashboardDescription: '[lounge] free', Icon: 'icon-lounge' };
    const page = (...DashboardBenefits: (object | null)[]) => ({ CurrentLevelInfo: { DashboardBenefits } }) as never;
    const read = (given: never) => LoyaltyLevelHelper.GetBannerBenefits(given, benefits(['Lounge', -1]), Language.IT);
    const empty = [{ name: '', description: '', icon: '' }];
    expect(read(page(readable))).toEqual([{ name: 'a', description: 'Illimitati free', icon: 'icon-kdr-lounge' }]);
    // The icon is missing, then is not a text, and finally the entire entry is null.
    for (const unreadable of [{ ...readable, Icon: undefined }, { ...readable, Icon: 5 }, null])
      expect(read(page(readable, unreadable))).toEqual(empty);
    expect(read(new ErrorApi() as never)).toEqual(empty);
  });
});
