import type { LocalDateTime } from '~/models/common/date-helper';

/** Texts that may hold markup; empty ones show nothing. */
export interface PointsDescription {
  readonly title: string;
  readonly description: string;
  readonly tooltip: string;
}

export interface BannerBenefit {
  readonly name: string;
  /** May hold markup. */
  readonly description: string;
  /** Begins with "icon-kdr-". */
  readonly icon: string;
}

/** A customer's standing in the programme. The texts and benefits are filled in from the content server. */
export interface LoyaltyLevelView {
  readonly level: string;
  readonly hasVipLevel: boolean;
  readonly hasCorporateLevel: boolean;
  readonly isAmexHolder: boolean;
  readonly base_journeyDone: number;
  readonly base_journeyTot: number;
  readonly expirationDt?: LocalDateTime;
  readonly pointsAvailable: number;
  readonly pointsQualifying: number;
  readonly pointsToNextTier: number;
  readonly pointsTirvoStarDescription: PointsDescription;
  readonly pointsLivelloDescription: PointsDescription;
  readonly bannerBenefits: readonly BannerBenefit[];
}

export const NO_DESCRIPTION: PointsDescription = { title: '', description: '', tooltip: '' };
