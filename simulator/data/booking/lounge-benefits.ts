import { LoyaltyLevel } from '../../../src/models/loyalty/loyalty-level';

/** The free lounge accesses that a loyalty level brings. */
export interface LoungeBenefit {
  readonly product: string;
  /** For each passenger one; without it any number. */
  readonly accesses?: number;
  /** Who may come along for free. */
  readonly companions: number;
}

export const LOUNGE_BENEFITS: Readonly<Record<string, LoungeBenefit>> = {
  [LoyaltyLevel.Premium]: { product: 'LOUNGE_PREMIUM', accesses: 3, companions: 0 },
  [LoyaltyLevel.CorporatePremium]: { product: 'LOUNGE_PREMIUM', accesses: 3, companions: 0 },
  [LoyaltyLevel.Privilege]: { product: 'LOUNGE_PRIVILEGE', companions: 0 },
  [LoyaltyLevel.CorporatePrivilege]: { product: 'LOUNGE_PRIVILEGE', companions: 0 },
  [LoyaltyLevel.PrivilegePlus_exPlatinum]: { product: 'LOUNGE_PRIVILEGE_PLUS', companions: 1 },
  [LoyaltyLevel.CorporatePrivilegePlus_exPlatinum]: { product: 'LOUNGE_PRIVILEGE_PLUS', companions: 1 },
  [LoyaltyLevel.VipPlatinum]: { product: 'LOUNGE_VIP', companions: 1 },
  [LoyaltyLevel.VipBlack]: { product: 'LOUNGE_VIP', companions: 1 },
};
