/*
 * Turns a level code and a customer's programme data into what screens display. Labels, classes
 * and badges come from one table by code, while categories and the order of levels come from the
 * programme's configuration. The view gathers the customer's numbers with empty texts, and the
 * bar's class is worked out from that view. Consumers without the partner's card are measured on
 * one scale across levels, the others within their own level. The class keeps no state of its own.
 */
import type { Agent } from '~/models/customer/agent';
import { DateHelper } from '~/models/common/date-helper';
import { formatIconName, readBannerBenefits, readPointsDescription, replaceBenefitTags } from './banner-benefits';
import { consumerBarCss, levelBarCss } from './bar-level-css';
import { LoyaltyCategory, LoyaltyConfig } from './loyalty-config';
import type { LoyaltyCategoryInfo } from './loyalty-config';
import { LoyaltyLevel } from './loyalty-level';
import { NO_DESCRIPTION } from './loyalty-level-view';
import type { LoyaltyLevelView } from './loyalty-level-view';

interface LevelLook {
  readonly label?: string;
  /** The style class of the programme's colours. */
  readonly css?: string;
  /** Corporate levels share the pictures of the others. */
  readonly badge: string;
}

/**
 * The keys are the back end's codes, matched exactly. A code without an entry, such as "-" or an
 * empty one, gives empty texts through the fallbacks below.
 */
const LOOKS: Partial<Record<string, LevelLook>> = {
  [LoyaltyLevel.Base]: { badge: 'tirvostar.svg' },
  [LoyaltyLevel.Member]: { label: 'Member', css: 'member-program', badge: 'tirvostar-member.svg' },
  [LoyaltyLevel.Premium]: { label: 'Premium', css: 'premium-program', badge: 'tirvostar-premium.svg' },
  [LoyaltyLevel.Privilege]: { label: 'Privilege', css: 'privilege-program', badge: 'tirvostar-privilege.svg' },
  [LoyaltyLevel.PrivilegePlus_exPlatinum]: {
    label: 'Privilege Plus',
    css: 'platinum-program',
    badge: 'tirvostar-privilege-plus.svg',
  },
  [LoyaltyLevel.CorporatePremium]: {
    label: 'Corporate Premium',
    css: 'corporate-premium-program',
    badge: 'tirvostar-premium.svg',
  },
  [LoyaltyLevel.CorporatePrivilege]: {
    label: 'Corporate Privilege',
    css: 'corporate-privilege-program',
    badge: 'tirvostar-privilege.svg',
  },
  [LoyaltyLevel.CorporatePrivilegePlus_exPlatinum]: {
    label: 'Corporate Privilege Plus',
    css: 'corporate-platinum-program',
    badge: 'tirvostar-privilege-plus.svg',
  },
  [LoyaltyLevel.VipPlatinum]: { label: 'Platinum', css: 'vip-platinum-program', badge: 'tirvostar-platinum.svg' },
  [LoyaltyLevel.VipBlack]: { label: 'Black', css: 'vip-black-program', badge: 'tirvostar-black.svg' },
};

/**
 * `Consumer` is 0, so callers must compare the result with `undefined` and not test whether it is
 * truthy.
 */
const categoryOf = (level: string): LoyaltyCategory | undefined => LoyaltyConfig.Levels.getCategoryInfo(level)?.ctg;

/** What screens show of a level, by its code; empty for customers below the first level. */
export class LoyaltyLevelHelper {
  static AsLabel(level: string): string {
    return LOOKS[level]?.label ?? '';
  }

  static AsCss(level: string): string {
    return LOOKS[level]?.css ?? '';
  }

  /** A picture in "assets/img/loyalty/badges". */
  static AsBadge(level: string): string {
    return LOOKS[level]?.badge ?? '';
  }

  static IsCorporateLevel(level: string): boolean {
    return categoryOf(level) === LoyaltyCategory.Corporate;
  }

  static IsVipLevel(level: string): boolean {
    return categoryOf(level) === LoyaltyCategory.Vip;
  }

  /** Null for the last level of a category, and where only the operator lifts a customer. */
  static GetNextLevel(level: string, byProgramOnly = true): string | null {
    const category = LoyaltyConfig.Levels.getCategoryInfo(level);
    if (!category || (byProgramOnly && category.upgradeMode !== 'byProgram')) return null;
    // The category was found by this code, so `indexOf` can't be -1 here. "Member" is at 0 and
    // leads to "Premium" at 1; after the last code the index runs past the end and gives null.
    return category.codes[category.codes.indexOf(level) + 1] ?? null;
  }

  static CanUpgradeLevel(level: string, mode: LoyaltyCategoryInfo['upgradeMode']): boolean {
    // A level outside the categories, such as "Base", has no mode and therefore answers false to
    // either one.
    return LoyaltyConfig.Levels.getCategoryInfo(level)?.upgradeMode === mode;
  }

  /** Null for a customer of whom the operator sent nothing about the programme. */
  static GetInfoForViews({ LoyaltyInfo: info, isAmexHolder }: Agent): LoyaltyLevelView | null {
    if (!info) return null;
    const level = info.LoyaltyLevel;
    // The descriptions and banner benefits start empty, so the view can be shown before the
    // content server's texts are there.
    return {
      level,
      hasVipLevel: LoyaltyLevelHelper.IsVipLevel(level),
      hasCorporateLevel: LoyaltyLevelHelper.IsCorporateLevel(level),
      isAmexHolder,
      base_journeyDone: info.JourneyCompleted,
      base_journeyTot: LoyaltyConfig.BASE_JourneyQualifyingTotal,
      expirationDt: DateHelper.JsonToDate(info.ExpirationDate, true) ?? undefined,
      pointsAvailable: info.AvailableLoyaltyPoints,
      pointsQualifying: info.QualifyingPoints,
      pointsToNextTier: info.NextTierGapPoints,
      pointsTirvoStarDescription: NO_DESCRIPTION,
      pointsLivelloDescription: NO_DESCRIPTION,
      bannerBenefits: [],
    };
  }

  /**
   * These four are the functions of the banner module themselves, offered here so that callers
   * need only this class.
   */
  static readonly GetPointDescriptionSection = readPointsDescription;
  static readonly GetBannerBenefits = readBannerBenefits;
  static readonly ReplaceBenefitTags = replaceBenefitTags;
  static readonly FormatIconName = formatIconName;

  /** How far the bar of levels is filled. */
  static AsBarLevelCss(customer: Agent): string {
    // The category is taken from the customer's own `LoyaltyLevel`, whereas the view carries the
    // level inside `LoyaltyInfo`.
    const category = categoryOf(customer.LoyaltyLevel);
    const view = LoyaltyLevelHelper.GetInfoForViews(customer);
    // VIP levels have no bar, as points don't lift them.
    if (!view || category === undefined || category === LoyaltyCategory.Vip) return '';
    return category === LoyaltyCategory.Consumer && !view.isAmexHolder
      ? LoyaltyLevelHelper.AsBarLevelCss_consumer_no_amex(view)
      : LoyaltyLevelHelper.AsBarLevelCss_all_amex_or_corporate(view);
  }

  static AsBarLevelCss_consumer_no_amex({ pointsQualifying }: LoyaltyLevelView): string {
    // The level is left out on purpose of the scale: a "Member" with 800 points gets
    // "consumer-premium-lv-0".
    return consumerBarCss(pointsQualifying);
  }

  static AsBarLevelCss_all_amex_or_corporate({ level, isAmexHolder, pointsQualifying }: LoyaltyLevelView): string {
    // Repeats the caller's choice for direct calls, so that a consumer without the card gets an
    // empty class and not a corporate one.
    const isMeant = categoryOf(level) !== LoyaltyCategory.Consumer || isAmexHolder;
    // A cardholder at "Privilege" with 1000 points misses the exact step at 2500 and takes the
    // next, up to 4500: "corporate-privilege-lv-1". A level without a table, such as "Member" or a
    // VIP one, gives an empty class.
    return isMeant ? levelBarCss(level, pointsQualifying) : '';
  }
}
