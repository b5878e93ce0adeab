/*
 * Supplies ready-made editorial content in Italian and English: named pages, a home slider, info
 * boxes, questions with answers, and a notice of a new release. All but the release notice is
 * constant data put together once when the module loads; the notice is made per call, because its
 * addresses depend on the site passed in. Small builders fill in what the slides and the rules
 * pages have in common. PAGES takes in the loyalty pages last, so a loyalty page under a name
 * already used there would replace that page.
 */
import type { ByLanguage } from '../../src/config/language';
import type {
  EditorialPage,
  FaqItem,
  InfoBoxContent,
  ReleaseWarningConfig,
  SliderContent,
} from '../../src/models/api/content-server-messages';
import { LOYALTY_PAGES } from './loyalty-content';
import { pictures } from './pictures';

/**
 * Makes a window with FAR_AHEAD that runs from 2020 to the end of 2099, so the info boxes do not
 * drop out as the calendar moves on. Both are text with the day first, and must keep the same
 * format.
 */
const LONG_AGO = '01/01/2020 00:00:00';
const FAR_AHEAD = '31/12/2099 23:59:59';

/**
 * The description goes into the paragraph as it stands, with no escaping, so markup in it reaches
 * the page unchanged. The picture fields are spread first, so title and description win over
 * fields of the same name.
 */
const slide = (sky: string, title: string, description: string) => ({
  ...pictures(sky, 390, 700),
  title,
  description: `<p>${description}</p>`,
});

/**
 * One object serves both ios and android in rulesUpdate, so a change here reaches both systems. To
 * treat them differently, give each its own copy.
 */
const everyRelease = {
  release_target: '*',
  release_from: ['*'],
  show_boarding: true,
  show_signin: true,
  show_boarding_update: false,
  show_signin_update: false,
};

/**
 * Both languages go through here, so they can differ only in their slides.
 */
const rulesUpdate = (contents: EditorialPage['contents']): EditorialPage => ({
  pagename: 'rules-update',
  context: { ios: everyRelease, android: everyRelease },
  contents,
});

/** The pages of the app that the web site holds, by name. The app shows nothing for any other. */
export const PAGES: Readonly<Record<string, ByLanguage<EditorialPage>>> = {
  'rules-update': {
    it: rulesUpdate([
      slide('#0b5563', 'Benvenuto a bordo', 'Cerca, confronta e compra il tuo viaggio in pochi tocchi.'),
      slide('#9a3d00', 'I tuoi biglietti sempre con te', 'Cambia treno o posto anche all’ultimo minuto.'),
      slide('#1a6b3c', 'Ogni viaggio vale', 'Raccogli punti e parti gratis.'),
    ]),
    en: rulesUpdate([
      slide('#0b5563', 'Welcome on board', 'Find, compare and buy your journey in a few taps.'),
      slide('#9a3d00', 'Your tickets at hand', 'Change train or seat, even at the last minute.'),
      slide('#1a6b3c', 'Every journey counts', 'Collect points and travel free.'),
    ]),
  },
  'massive-communication-banner': {
    it: {
      pagename: 'massive-communication-banner',
      description: 'Possibili ritardi fra Bologna e Firenze',
      note: 'Lavori sulla linea fino alle 18. <b>Controlla il tuo treno</b> prima di partire.',
      deeplink_type: 'home',
      contents: [],
    },
    en: {
      pagename: 'massive-communication-banner',
      description: 'Possible delays between Bologna and Florence',
      note: 'Works on the line until 18:00. <b>Check your train</b> before you leave.',
      deeplink_type: 'home',
      contents: [],
    },
  },
  ...LOYALTY_PAGES,
};

/**
 * The slides of the two languages match one to one in order, colour and deeplink_type; only the
 * wording of deeplink_name differs.
 */
export const HOME_SLIDER: ByLanguage<SliderContent> = {
  it: {
    speed: 8000,
    slides: [
      { ...pictures('#0b5563', 390, 200), deeplink_type: 'booking-search', deeplink_name: 'Cerca il tuo treno' },
      { ...pictures('#9a3d00', 390, 200), deeplink_type: 'offers', deeplink_name: 'Scopri le offerte' },
    ],
  },
  en: {
    speed: 8000,
    slides: [
      { ...pictures('#0b5563', 390, 200), deeplink_type: 'booking-search', deeplink_name: 'Find your train' },
      { ...pictures('#9a3d00', 390, 200), deeplink_type: 'offers', deeplink_name: 'See the offers' },
    ],
  },
};

/**
 * Spread first in each box, so a box that needs a shorter period can set its own showFrom or
 * showTo after it and win.
 */
const always = { showFrom: LONG_AGO, showTo: FAR_AHEAD };

export const INFO_BOXES: ByLanguage<InfoBoxContent> = {
  it: {
    contents: [
      {
        ...always,
        type: 'offer',
        title: 'Weekend',
        text_a: '-30%',
        text_b: 'Sabato e domenica',
        deeplink_type: 'offers',
      },
      { ...always, type: 'info', title: 'Lounge', text_b: 'Aspetta con calma', deeplink_type: 'tirvo-services' },
      {
        ...always,
        type: 'loyalty',
        title: 'I tuoi punti',
        text_b: 'Guarda i premi',
        deeplink_type: 'fidelity-program',
        restrictions: ['loyalty'],
      },
    ],
  },
  en: {
    contents: [
      {
        ...always,
        type: 'offer',
        title: 'Weekend',
        text_a: '-30%',
        text_b: 'Saturday and Sunday',
        deeplink_type: 'offers',
      },
      { ...always, type: 'info', title: 'Lounge', text_b: 'Wait in comfort', deeplink_type: 'tirvo-services' },
      {
        ...always,
        type: 'loyalty',
        title: 'Your points',
        text_b: 'See the rewards',
        deeplink_type: 'fidelity-program',
        restrictions: ['loyalty'],
      },
    ],
  },
};

/**
 * Categories are words in the language of the entry, not shared codes: 'Biglietti' in one list is
 * 'Tickets' in the other. A question may have several, as the one about the dog does.
 */
export const FAQS: ByLanguage<FaqItem[]> = {
  it: [
    {
      question: 'Fino a quando posso cambiare il biglietto?',
      answer: 'Con la tariffa Base anche dopo la partenza, con Economy fino alla partenza.',
      categories: ['Biglietti'],
    },
    {
      question: 'Posso viaggiare con il mio cane?',
      answer: 'Sì: aggiungilo ai passeggeri quando cerchi il treno.',
      categories: ['Biglietti', 'A bordo'],
    },
  ],
  en: [
    {
      question: 'Until when can I change my ticket?',
      answer: 'With the Base fare even after departure, with Economy until departure.',
      categories: ['Tickets'],
    },
    {
      question: 'May I travel with my dog?',
      answer: 'Yes: add it to the passengers when you search for a train.',
      categories: ['Tickets', 'On board'],
    },
  ],
};

/**
 * The site must end with a slash, since the path is joined on directly: 'site/' gives
 * 'site/app/ios', while 'site' would give 'siteapp/ios'. Each system has one redirect whose two
 * language fields hold the same address; only the messages differ by language.
 */
export const releaseWarnings = (site: string): ReleaseWarningConfig => ({
  types: [
    {
      code: 1129,
      messages: [
        { lang: 'it', body: '<p>È uscita una nuova versione dell’app.</p>', actionLabel: 'Aggiorna' },
        { lang: 'en', body: '<p>There is a new version of the app.</p>', actionLabel: 'Update' },
      ],
      redirects: ['ios', 'android'].map((system) => ({
        system,
        lang_IT: `${site}app/${system}`,
        lang_EN: `${site}app/${system}`,
      })),
    },
  ],
});
