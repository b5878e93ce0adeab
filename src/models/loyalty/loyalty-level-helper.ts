import { LoyaltyLevel } from './loyalty-level';

interface LevelLook {
  readonly label: string;
  /** The style class of the programme's colours. */
  readonly css: string;
}

const LOOKS: Partial<Record<string, LevelLook>> = {
  [LoyaltyLevel.Member]: { label: 'Member', css: 'member-program' },
  [LoyaltyLevel.Premium]: { label: 'Premium', css: 'premium-program' },
  [LoyaltyLevel.Privilege]: { label: 'Privilege', css: 'privilege-program' },
  [LoyaltyLevel.PrivilegePlus_exPlatinum]: { label: 'Privilege Plus', css: 'platinum-program' },
  [LoyaltyLevel.CorporatePremium]: { label: 'Corporate Premium', css: 'corporate-premium-program' },
  [LoyaltyLevel.CorporatePrivilege]: { label: 'Corporate Privilege', css: 'corporate-privilege-program' },
  [LoyaltyLevel.CorporatePrivilegePlus_exPlatinum]: {
    label: 'Corporate Privilege Plus',
    css: 'corporate-platinum-program',
  },
  [LoyaltyLevel.VipPlatinum]: { label: 'Platinum', css: 'vip-platinum-program' },
  [LoyaltyLevel.VipBlack]: { label: 'Black', css: 'vip-black-program' },
};

/** What screens show of a level, by its code; empty for customers below the first level. */
export class LoyaltyLevelHelper {
  static AsLabel(level: string): string {
    return LOOKS[level]?.label ?? '';
  }

  static AsCss(level: string): string {
    return LOOKS[level]?.css ?? '';
  }
}
