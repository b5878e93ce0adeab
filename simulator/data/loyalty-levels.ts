/*
 * Works out, in one language, which benefits each loyalty level gives and what a customer of a
 * given level sees on the programme page. For the first, benefitsOfLevels crosses the levels in
 * RANKS with the rows of BENEFITS, once without the partner's card and once with it. For the
 * second, programmePage goes by the text of the level, not by its rank. The two use separate
 * tables, so a new level has to be considered for both.
 */
import type { ByLanguage, Language } from '../../src/config/language';
import type {
  BonusBenefitsPage,
  LoyaltyBenefitLine,
  LoyaltyBenefitsContent,
} from '../../src/models/api/content-server-messages';
import { LoyaltyLevel } from '../../src/models/loyalty/loyalty-level';

/** What the levels of the loyalty programme give. */

type Value = LoyaltyBenefitLine['value'];

/**
 * The tuple type makes the compiler insist on four values. A withCard row replaces the ordinary
 * one as a whole, not rank by rank.
 */
interface Benefit {
  readonly title: ByLanguage;
  readonly subtitle: ByLanguage;
  /** Of the four ranks, lowest first. */
  readonly values: readonly [Value, Value, Value, Value];
  /** For holders of the partner's card, where they have more. */
  readonly withCard?: Benefit['values'];
}

/**
 * Where the card improves only some ranks, withCard still repeats the others: for the fast track
 * only the first value changes, from false to true.
 */
const BENEFITS: readonly Benefit[] = [
  {
    title: { it: 'Punti per ogni euro', en: 'Points for each euro' },
    subtitle: { it: 'Su tutti i biglietti', en: 'On all tickets' },
    values: [1, '1,5', 2, 3],
  },
  {
    title: { it: 'Lounge', en: 'Lounge' },
    subtitle: { it: 'Ingressi ogni anno', en: 'Accesses a year' },
    values: [false, 3, true, true],
    withCard: [2, 5, true, true],
  },
  {
    title: { it: 'Upgrade di ambiente', en: 'Class upgrade' },
    subtitle: { it: 'Se ci sono posti', en: 'When seats are left' },
    values: [false, 2, 4, 4],
  },
  {
    title: { it: 'Fast track', en: 'Fast track' },
    subtitle: { it: 'A Roma, Milano, Firenze e Napoli', en: 'In Rome, Milan, Florence and Naples' },
    values: [false, true, true, true],
    withCard: [true, true, true, true],
  },
  {
    title: { it: 'Assistenza personale', en: 'Personal assistance' },
    subtitle: { it: 'Al telefono, giorno e notte', en: 'By phone, day and night' },
    values: [false, false, false, true],
  },
];

/**
 * Adding a level to a row is enough to give it that row's benefits. A level in no row gets no
 * entry at all.
 */
const RANKS: readonly (readonly LoyaltyLevel[])[] = [
  [LoyaltyLevel.Member],
  [LoyaltyLevel.Premium, LoyaltyLevel.CorporatePremium],
  [LoyaltyLevel.Privilege, LoyaltyLevel.CorporatePrivilege],
  [
    LoyaltyLevel.PrivilegePlus_exPlatinum,
    LoyaltyLevel.CorporatePrivilegePlus_exPlatinum,
    LoyaltyLevel.VipPlatinum,
    LoyaltyLevel.VipBlack,
  ],
];

const TERMS: ByLanguage = { it: 'termini e condizioni', en: 'terms and conditions' };

/**
 * For CorporatePremium, rank 1, the lounge value is 3 without the card and 5 with it, while the
 * class upgrade is 2 either way.
 */
const levelEntry = (code: LoyaltyLevel, rank: number, amexHolder: boolean, language: Language) => ({
  code,
  amexHolder,
  extrasId: 'terms',
  benefits: BENEFITS.map(({ title, subtitle, values, withCard = values }) => ({
    title: title[language],
    subtitle: subtitle[language],
    value: (amexHolder ? withCard : values)[rank],
    recap: title[language],
  })),
});

/** The address of the terms begins with the site's. */
export const benefitsOfLevels = (language: Language, site: string): LoyaltyBenefitsContent => ({
  levels: [false, true].flatMap((amexHolder) =>
    RANKS.flatMap((codes, rank) => codes.map((code) => levelEntry(code, rank, amexHolder, language))),
  ),
  extras: [
    {
      id: 'terms',
      attributes: [
        { key: 'footerTableTitle', value: TERMS[language] },
        { key: 'footerTableBody', value: `${site}${language === 'en' ? 'en/' : ''}loyalty/programme` },
      ],
    },
  ],
});

/**
 * Checked before anything is shown on the dashboard, so for these levels the lounge entry is built
 * but left out.
 */
const NO_BENEFITS: readonly string[] = [LoyaltyLevel.None, LoyaltyLevel.Light, LoyaltyLevel.Base, LoyaltyLevel.Member];

/** The tag that stands for what the customer has left depends on the level. */
const loungeTag = (level: string) => {
  // Must match from the first character: a text with 'Premium' further on does not count.
  if (level.startsWith('Premium')) return '[loungeaconsumo]';
  return level.startsWith('Privilege') ? '[lounge]' : '[loungeflex]';
};

const POINTS: ByLanguage<BonusBenefitsPage['PointsDescriptionSection']> = {
  it: [
    {
      Title: 'Punti Tirvo Star',
      Description: 'Usali per biglietti premio.',
      Tooltip: 'Ogni euro speso porta punti, che valgono fino alla fine dell’anno dopo.',
    },
    {
      Title: 'Punti qualificanti',
      Description: 'Contano per il prossimo livello e ripartono a gennaio.',
      Tooltip: 'Li porta ogni viaggio, ma non le promozioni.',
    },
  ],
  en: [
    {
      Title: 'Tirvo Star points',
      Description: 'Use them for award tickets.',
      Tooltip: 'Every euro brings points, which last until the end of the following year.',
    },
    {
      Title: 'Qualifying points',
      Description: 'They count towards your next level, and start anew each January.',
      Tooltip: 'Every journey brings them, promotions do not.',
    },
  ],
};

/**
 * Shows the lounge entry for each level outside NO_BENEFITS, and the upgrade entry after it for
 * two levels only. For Privilege both appear, in that order.
 */
export function programmePage(language: Language, level: string): BonusBenefitsPage {
  const words = language === 'en' ? ['accesses left', 'upgrades left'] : ['ingressi rimasti', 'upgrade rimasti'];
  const lounge = { Name: 'Lounge', DashboardDescription: `<b>${loungeTag(level)}</b> ${words[0]}`, Icon: 'lounge' };
  const upgrade = { Name: 'Upgrade', DashboardDescription: `<b>[upgradegratuito]</b> ${words[1]}`, Icon: 'upgrade' };
  // Compares whole values, so other levels of the same rank, such as CorporatePremium, get no
  // upgrade entry here.
  const hasUpgrades = level === LoyaltyLevel.Premium || level === LoyaltyLevel.Privilege;
  return {
    PointsDescriptionSection: POINTS[language],
    CurrentLevelInfo: {
      DashboardBenefits: NO_BENEFITS.includes(level) ? [] : [lounge, ...(hasUpgrades ? [upgrade] : [])],
    },
  };
}
