import { Language } from '~/config/language';
import type { ByLanguage } from '~/config/language';
import type { BonusBenefitsPage } from '~/models/api/content-server-messages';
import type { GetLoyaltyPointsAnswer } from '~/models/api/customer-messages';
import { ErrorApi } from '~/models/api/error-api';
import { asList } from '~/models/reference/content-nodes';
import { NO_DESCRIPTION } from './loyalty-level-view';
import type { BannerBenefit, PointsDescription } from './loyalty-level-view';

/** Clients emit their failures as values. */
type Given<T> = T | ErrorApi | null | undefined;

/** The content server's tags, and the products whose remaining uses take their place. */
const PRODUCTS_BY_TAG: Readonly<Record<string, string>> = {
  '[upgradeamex]': 'Upgrade Amex',
  '[upgradegratuito]': 'Upgrade Gratuito',
  '[lounge]': 'Lounge',
  '[loungeflex]': 'Lounge Flex',
  '[loungeflexaconsumo]': 'Lounge Flex a Consumo',
  '[loungeaconsumo]': 'Lounge a Consumo',
};

const UNLIMITED: ByLanguage = { it: 'Illimitati', en: 'Unlimited' };

const EMPTY_BENEFIT: BannerBenefit = { name: '', description: '', icon: '' };

const answered = <T>(value: Given<T>): T | undefined => (value instanceof ErrorApi ? undefined : (value ?? undefined));

export function readPointsDescription(page: Given<BonusBenefitsPage>, index: number): PointsDescription {
  const section = answered(page)?.PointsDescriptionSection?.[index];
  if (!section) return NO_DESCRIPTION;
  return { title: section.Title, description: section.Description, tooltip: section.Tooltip };
}

/** The first place of each tag gets the customer's remaining uses. Without any benefit the tags stay. */
export function replaceBenefitTags(text: string, points: Given<GetLoyaltyPointsAnswer>, language: Language): string {
  const benefits = asList(answered(points)?.LoyaltyBenefits);
  if (benefits.length === 0) return text;
  const usesOf = (product: string): string => {
    const benefit = benefits.find(({ ProductName }) => (ProductName ?? '').toLowerCase() === product.toLowerCase());
    const uses = String(benefit?.RemainingAvailability ?? 0);
    return uses === '-1' ? UNLIMITED[language === Language.IT ? Language.IT : Language.EN] : uses;
  };
  return Object.entries(PRODUCTS_BY_TAG).reduce(
    (done, [tag, product]) => done.replace(tag, () => usesOf(product)),
    text,
  );
}

export const formatIconName = (name: string): string =>
  name.startsWith('icon-kdr-') ? name : `icon-kdr-${name.replace(/^icon-/, '')}`;

/** One empty benefit when any of them can't be read. */
export function readBannerBenefits(
  page: Given<BonusBenefitsPage>,
  points: Given<GetLoyaltyPointsAnswer>,
  language: Language,
): BannerBenefit[] {
  try {
    const benefits = answered(page)?.CurrentLevelInfo?.DashboardBenefits;
    if (!benefits?.every((benefit) => benefit.Icon != null && benefit.DashboardDescription != null))
      return [EMPTY_BENEFIT];
    return benefits.map(({ Name, DashboardDescription, Icon }) => ({
      name: Name,
      description: replaceBenefitTags(DashboardDescription, points, language),
      icon: formatIconName(Icon),
    }));
  } catch {
    // An entry of another kind: the customer's points beside it must still show.
    return [EMPTY_BENEFIT];
  }
}
