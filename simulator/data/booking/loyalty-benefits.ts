import { LoyaltyLevel } from '../../../src/models/loyalty/loyalty-level';

/** What a loyalty level brings for free. */
export interface LevelBenefit {
  /** The name by which the app's texts speak of it. */
  readonly product: string;
  /** How many, each for one passenger; without it any number. */
  readonly uses?: number;
  /** Who may come along for free. */
  readonly companions: number;
}

const SOME_LOUNGES = { product: 'Lounge a Consumo', uses: 3, companions: 0 };
const ANY_LOUNGE = { product: 'Lounge', companions: 0 };
const ANY_LOUNGE_FOR_TWO = { product: 'Lounge Flex', companions: 1 };

export const LOUNGE_BENEFITS: Readonly<Record<string, LevelBenefit>> = {
  [LoyaltyLevel.Premium]: SOME_LOUNGES,
  [LoyaltyLevel.CorporatePremium]: SOME_LOUNGES,
  [LoyaltyLevel.Privilege]: ANY_LOUNGE,
  [LoyaltyLevel.CorporatePrivilege]: ANY_LOUNGE,
  [LoyaltyLevel.PrivilegePlus_exPlatinum]: ANY_LOUNGE_FOR_TWO,
  [LoyaltyLevel.CorporatePrivilegePlus_exPlatinum]: ANY_LOUNGE_FOR_TWO,
  [LoyaltyLevel.VipPlatinum]: ANY_LOUNGE_FOR_TWO,
  [LoyaltyLevel.VipBlack]: ANY_LOUNGE_FOR_TWO,
};

/** Upgrades of tickets that were bought already. */
export const UPGRADE_BENEFITS: Readonly<Record<string, LevelBenefit>> = {
  [LoyaltyLevel.Premium]: { product: 'Upgrade Gratuito', uses: 2, companions: 0 },
  [LoyaltyLevel.Privilege]: { product: 'Upgrade Gratuito', uses: 4, companions: 0 },
};
