import type { LoyaltyInfo } from '~/models/customer/agent';
import { LoyaltyLevel } from './loyalty-level';
import type { LoyaltyReward } from './loyalty-reward';

/** Groups of levels. The content server knows them by these names. */
export enum LoyaltyCategory {
  Consumer = 0,
  Corporate = 1,
  Vip = 2,
}

/** Attributes in the extras of the levels' benefits. */
export enum LoyaltyTableKey {
  GroupKey = '__group',
  /** The words of the link to the terms. */
  FooterTableTitle = 'footerTableTitle',
  /** Its address. */
  FooterTableBody = 'footerTableBody',
}

export interface LoyaltyCategoryInfo {
  readonly ctg: LoyaltyCategory;
  /** Whether customers rise by the programme's rules or by the operator's choice. */
  readonly upgradeMode: 'byProgram' | 'byOperator';
  readonly canChangeUsername: boolean;
  /** Lowest first. */
  readonly codes: readonly string[];
}

const byCategory: readonly LoyaltyCategoryInfo[] = [
  {
    ctg: LoyaltyCategory.Consumer,
    upgradeMode: 'byProgram',
    canChangeUsername: true,
    codes: [LoyaltyLevel.Member, LoyaltyLevel.Premium, LoyaltyLevel.Privilege, LoyaltyLevel.PrivilegePlus_exPlatinum],
  },
  {
    ctg: LoyaltyCategory.Corporate,
    upgradeMode: 'byProgram',
    canChangeUsername: true,
    codes: [
      LoyaltyLevel.CorporatePremium,
      LoyaltyLevel.CorporatePrivilege,
      LoyaltyLevel.CorporatePrivilegePlus_exPlatinum,
    ],
  },
  {
    ctg: LoyaltyCategory.Vip,
    upgradeMode: 'byOperator',
    canChangeUsername: false,
    codes: [LoyaltyLevel.VipPlatinum, LoyaltyLevel.VipBlack],
  },
];

/** The programme's own table. */
export const LoyaltyConfig = {
  /** The trips that lift a customer from the level `Base`. */
  BASE_JourneyQualifyingTotal: 2,

  Levels: {
    byCategory,
    /** None for customers below the first level. */
    getCategoryInfo: (level: string | null | undefined): LoyaltyCategoryInfo | undefined =>
      byCategory.find(({ codes }) => codes.includes(level ?? '')),
  },

  IsRewardAccessible: (reward: Pick<LoyaltyReward, 'points'>, info: LoyaltyInfo): boolean =>
    info.AvailableLoyaltyPoints >= reward.points,
};
