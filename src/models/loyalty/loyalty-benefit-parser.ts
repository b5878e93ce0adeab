import type { LoyaltyBenefitData } from '~/models/api/booking-records';
import { asList } from '~/models/reference/content-nodes';
import type { AncillaryKind } from '~/models/ticket/ancillary-offers';

/** A free upgrade or lounge access to which the customer is entitled. */
export interface LoyaltyBenefit {
  /** Texts are looked up by it. */
  readonly productName: string;
  readonly type: AncillaryKind;
  /** Uses that are left; -1 for any number. */
  readonly remainingAvailability: number;

  readonly classOfService?: string;
  readonly additionalPax?: number;
  /** The uses are counted for each passenger. */
  readonly multiPax?: boolean;
  readonly maxAvailability?: number;
  readonly usedBenefits?: number;
}

type Benefits<T> = T | (T | null)[] | null | undefined;

const listOf = <T extends object>(benefits: Benefits<T>): T[] =>
  asList<T | null>(benefits).filter((benefit) => benefit !== null);

export const LoyaltyBenefitParser = {
  ParseData(benefits: Benefits<LoyaltyBenefitData>): LoyaltyBenefit[] {
    return listOf(benefits).map((benefit) => ({
      productName: benefit.ProductName,
      type: benefit.Type,
      classOfService: benefit.ClassOfService,
      additionalPax: benefit.AdditionalPax,
      multiPax: benefit.MultiPax,
      remainingAvailability: benefit.RemainingAvailability,
      maxAvailability: benefit.MaxAvailability,
      usedBenefits: benefit.UsedBenefits,
    }));
  },

  GetBenefitByType(benefits: Benefits<LoyaltyBenefit>, kind: AncillaryKind): LoyaltyBenefit {
    const found = listOf(benefits).find(({ type }) => type === kind);
    return found ?? { type: kind, productName: '', remainingAvailability: 0 };
  },

  /** The notice of uses that are left; none where there are none, or any number. */
  GetStandaloneBenefitI18N(
    prefix: string,
    benefits: Benefits<LoyaltyBenefit>,
    kind: AncillaryKind,
  ): { qty: number; key: string } | null {
    const { remainingAvailability: qty } = LoyaltyBenefitParser.GetBenefitByType(benefits, kind);
    return qty > 0 ? { qty, key: `${prefix}.benefitAvailable.${qty === 1 ? 'one' : 'more'}` } : null;
  },
};
