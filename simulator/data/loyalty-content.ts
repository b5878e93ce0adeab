/*
 * Builds the content of the loyalty programme in Italian and English: benefits by level, the
 * programme page, a notification, a slider and a set of editorial pages. Two functions work from
 * their arguments: benefitsOfLevels spreads a compact table of benefits over levels and card
 * holders, and programmePage picks what the dashboard shows for one level. The rest is constant,
 * put together on load, partly by small builders that give both languages the same structure.
 * LOYALTY_PAGES is merged into the app's table of pages, so its keys share one set of names with
 * the pages there.
 */
import type { ByLanguage, Language } from '../../src/config/language';
import type {
  BonusBenefitsPage,
  EditorialPage,
  LoyaltyBenefitLine,
  LoyaltyBenefitsContent,
  LoyaltyNotification,
  SliderContent,
} from '../../src/models/api/content-server-messages';
import { LoyaltyLevel } from '../../src/models/loyalty/loyalty-level';
import { pictures } from './pictures';

/** What the web site says about the loyalty programme. */

type Value = LoyaltyBenefitLine['value'];

/**
 * One benefit across all ranks, before levelEntry picks out the single value that a level gets.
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
 * Values are read by position, so each row must follow the order of RANKS. '1,5' is text because
 * of its decimal comma, and goes out in that form in English too.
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
 * The position in this list is the rank and the index into the four values of a benefit; levels in
 * the same row get equal benefits. A fifth row would read past those values and yield undefined.
 * The nine levels, each without and with the card, make 18 entries.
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

/**
 * Serves as the title of the terms in the extras, beside the address that leads to them.
 */
const TERMS: ByLanguage = { it: 'termini e condizioni', en: 'terms and conditions' };

/**
 * Picks one value per benefit. For Member, rank 0, the lounge is false without the card and 2 with
 * it, while the points stay 1 because a benefit with no withCard falls back to its ordinary
 * values. The extrasId has to equal the id of the entry in extras, or the level would point to no
 * terms.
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
 * Typed as plain strings so that includes accepts the level text handed to programmePage. Member
 * is listed although RANKS gives it benefits, because this list governs the dashboard alone.
 */
const NO_BENEFITS: readonly string[] = [LoyaltyLevel.None, LoyaltyLevel.Light, LoyaltyLevel.Base, LoyaltyLevel.Member];

/** The tag that stands for what the customer has left depends on the level. */
const loungeTag = (level: string) => {
  // A prefix test, so any level text that begins with 'Premium' counts, not just the plain level.
  // It is case-sensitive.
  if (level.startsWith('Premium')) return '[loungeaconsumo]';
  // The last tag is the fallback for all other texts, unknown ones included.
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
 * An unknown level is not refused: it is not in NO_BENEFITS, so it gets the lounge entry with the
 * fallback tag and no upgrades. The levels in NO_BENEFITS get an empty list, while the
 * descriptions of the points are the same for every level.
 */
export function programmePage(language: Language, level: string): BonusBenefitsPage {
  // Read by position: the first goes with the lounge, the second with the upgrades. Any language
  // but 'en' gets the Italian words.
  const words = language === 'en' ? ['accesses left', 'upgrades left'] : ['ingressi rimasti', 'upgrade rimasti'];
  // The bracketed tag goes out as it is, since the customer's own count is not known here.
  const lounge = { Name: 'Lounge', DashboardDescription: `<b>${loungeTag(level)}</b> ${words[0]}`, Icon: 'lounge' };
  const upgrade = { Name: 'Upgrade', DashboardDescription: `<b>[upgradegratuito]</b> ${words[1]}`, Icon: 'upgrade' };
  // An exact match, unlike the prefix test in loungeTag: a longer text that begins with 'Premium'
  // gets the lounge tag of that level but no upgrade entry.
  const hasUpgrades = level === LoyaltyLevel.Premium || level === LoyaltyLevel.Privilege;
  return {
    PointsDescriptionSection: POINTS[language],
    CurrentLevelInfo: {
      DashboardBenefits: NO_BENEFITS.includes(level) ? [] : [lounge, ...(hasUpgrades ? [upgrade] : [])],
    },
  };
}

/**
 * The style is the same word in both languages, so it must not be translated along with the
 * message.
 */
export const LOYALTY_NOTIFICATION: ByLanguage<LoyaltyNotification> = {
  it: {
    notification: {
      message: '<b>Punti doppi</b> su ogni viaggio verso il mare, fino al 31 agosto.',
      style: 'PROMOZIONE',
      deeplink_type: 'offers',
      deeplink_params: '',
    },
  },
  en: {
    notification: {
      message: '<b>Double points</b> on every journey to the sea, until 31 August.',
      style: 'PROMOZIONE',
      deeplink_type: 'offers',
      deeplink_params: '',
    },
  },
};

/**
 * The points are display text, not a number to reckon with. Restrictions are left out here; an
 * entry that needs them spreads RESTRICTED after the result.
 */
const reward = (sky: string, points: string, title: string, description: string, deeplink_name: string) => ({
  ...pictures(sky, 390, 200),
  title,
  description: `<p>${description}</p>`,
  additionalText_a: points,
  deeplink_type: 'booking-search-lyp',
  deeplink_params: '',
  deeplink_name,
});

/** For the two highest levels of travellers. */
const RESTRICTED = { restrictions: ['loyalty-privilege', 'loyalty-privilege-plus'] };

/**
 * Like reward, it puts the description into a paragraph without escaping it. The deeplink_params
 * are fixed, so every entry made here leads to the same place.
 */
const howToEarn = (title: string, description: string, deeplink_name: string) => ({
  title,
  description: `<p>${description}</p>`,
  deeplink_type: 'booking-search',
  deeplink_params: 'key=how-to-earn-points',
  deeplink_name,
});

/** On the page of the programme. The second one is for the two highest levels of travellers alone. */
const slider = (offers: string, lounges: string): SliderContent => ({
  speed: 8000,
  slides: [
    { ...pictures('#9a3d00', 390, 156), deeplink_type: 'offers', deeplink_name: offers },
    { ...pictures('#1a6b3c', 390, 156), deeplink_type: 'booking-search', deeplink_name: lounges, ...RESTRICTED },
  ],
});

/**
 * Only the two labels differ by language; speed, pictures, order and restrictions come from slider
 * and cannot drift apart.
 */
export const LOYALTY_SLIDER: ByLanguage<SliderContent> = {
  it: slider('Scopri le offerte', 'Viaggia con la lounge'),
  en: slider('See the offers', 'Travel with the lounge'),
};

/**
 * Builds a page with a single slide, whose label is the one thing that changes with the language.
 */
const partners = (name: string) => ({
  pagename: 'partners-slideshow',
  contents: [{ ...pictures('#0b5563', 390, 156), deeplink_type: 'tirvo-partner', deeplink_name: name }],
});

/**
 * Each key is repeated as the pagename in both languages, so change them together. PAGES spreads
 * this table after its own entries, so a key such as 'rules-update' here would silently replace
 * the page of that name.
 */
export const LOYALTY_PAGES: Readonly<Record<string, ByLanguage<EditorialPage>>> = {
  'loyalty-rewards': {
    it: {
      pagename: 'loyalty-rewards',
      contents: [
        reward('#0b5563', '800', 'Tratta breve', 'Per esempio Napoli - Roma o Roma - Firenze.', 'Acquista con punti'),
        reward(
          '#9a3d00',
          '1500',
          'Tratta lunga',
          'Per esempio Roma - Milano o Napoli - Venezia.',
          'Acquista con punti',
        ),
        {
          ...reward('#1a6b3c', '6000', 'Un anno di lounge', 'Per te e per chi viaggia con te.', 'Scopri di più'),
          ...RESTRICTED,
        },
      ],
    },
    en: {
      pagename: 'loyalty-rewards',
      contents: [
        reward('#0b5563', '800', 'Short route', 'Such as Naples - Rome or Rome - Florence.', 'Buy with points'),
        reward('#9a3d00', '1500', 'Long route', 'Such as Rome - Milan or Naples - Venice.', 'Buy with points'),
        {
          ...reward('#1a6b3c', '6000', 'A year of lounges', 'For you and whoever travels with you.', 'Find out more'),
          ...RESTRICTED,
        },
      ],
    },
  },
  'partners-slideshow': { it: partners('I vantaggi dei partner'), en: partners('See what partners give') },
  'programma-fedelta-a': {
    it: {
      pagename: 'programma-fedelta-a',
      title: 'Il programma',
      contents: [howToEarn('Come accumulare punti', 'Viaggia con il tuo codice: ogni euro vale un punto.', 'Prenota')],
    },
    en: {
      pagename: 'programma-fedelta-a',
      title: 'The programme',
      contents: [howToEarn('How to earn points', 'Travel with your code: every euro brings a point.', 'Book')],
    },
  },
  'programma-fedelta-c': {
    it: {
      ...pictures('#11262b', 390, 200),
      pagename: 'programma-fedelta-c',
      title: 'La carta del nostro partner',
      contents: [{ title: 'Scopri i vantaggi' }, { title: 'Richiedi la carta' }],
    },
    en: {
      ...pictures('#11262b', 390, 200),
      pagename: 'programma-fedelta-c',
      title: 'Our partner’s card',
      contents: [{ title: 'See the benefits' }, { title: 'Apply for the card' }],
    },
  },
};
