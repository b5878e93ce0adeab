/*
 * Writes the slides, boxes, banner and welcome pages for one edition, which supplies the language,
 * the addresses of pictures and pages, and the dates. Pages are drafts that get the edition and
 * its "say"; the two sliders' helpers and the boxes take the edition alone. The objects are put
 * together by spreading, so a later key replaces an earlier one, and the order of the spreads
 * matters wherever a default is changed. The slides for carnets and points are functions of their
 * own because several pages show them.
 */
import type {
  EditorialContent,
  InfoBoxContent,
  ReleaseRule,
  SliderContent,
  SliderSlide,
} from '../../../src/models/api/content-server-messages';
import type { Draft, Edition } from './edition';

/** What stands on Home and before it, and the slides of other pages. */

const everyRelease: ReleaseRule = {
  release_target: '*',
  release_from: ['*'],
  show_boarding: true,
  show_signin: true,
  show_boarding_update: false,
  show_signin_update: false,
};

/**
 * The pictures travel inside the answer, read from disk when the page is built. A scene therefore
 * needs a drawing both in "welcome" and in "scenes"; if one is missing, reading it throws and
 * there is no page. The text is wrapped in a paragraph here, so callers pass it bare.
 */
const welcome = (edition: Edition, scene: string, title: string, text: string): EditorialContent => ({
  ...edition.embeddedScene(scene),
  title,
  description: `<p>${text}</p>`,
});

/**
 * Both platforms get the same rule, so a change to everyRelease reaches iOS and Android together.
 * The slides appear in the order written.
 */
export const rulesUpdate: Draft = (edition, say) => ({
  context: { ios: everyRelease, android: everyRelease },
  contents: [
    welcome(
      edition,
      'roma',
      say('Benvenuto a bordo', 'Welcome on board'),
      say(
        'Cerca, confronta e compra il tuo viaggio in pochi tocchi.',
        'Find, compare and buy your journey in a few taps.',
      ),
    ),
    welcome(
      edition,
      'hills',
      say('I tuoi biglietti sempre con te', 'Your tickets at hand'),
      say('Cambia treno o posto anche all’ultimo minuto.', 'Change train or seat, even at the last minute.'),
    ),
    welcome(
      edition,
      'balloons',
      say('Ogni viaggio vale', 'Every journey counts'),
      say('Raccogli punti e parti gratis.', 'Collect points and travel free.'),
    ),
  ],
});

/**
 * The link comes from edition.web, which adds its kind and address: in English the path is
 * en/travel-information.html, in Italian the same without the folder. The banner has no entries of
 * its own, hence the empty contents.
 */
export const communicationBanner: Draft = (edition, say) => ({
  description: say('Possibili ritardi fra Bologna e Firenze', 'Possible delays between Bologna and Florence'),
  note: say(
    'Lavori sulla linea fino alle 18. <b>Controlla il tuo treno</b> prima di partire.',
    'Works on the line until 18:00. <b>Check your train</b> before you leave.',
  ),
  ...edition.web('travel-information'),
  contents: [],
});

/**
 * Has no link of its own. The shop pages show it like this, while homeSlider adds the kind
 * "buy-carnet" after spreading it.
 */
const carnetSlide = (edition: Edition): SliderSlide => ({
  ...edition.slide('carnet'),
  deeplink_name: edition.say('Dieci viaggi, un solo Carnet', 'Ten trips, one Travel Pack'),
});

/**
 * Shared with the shop page here and with the slider of the loyalty programme, so a change of
 * words or link shows in both places.
 */
export const pointsSlide = (edition: Edition): SliderSlide => ({
  ...edition.slide('points'),
  deeplink_type: 'booking-search-lyp',
  deeplink_name: edition.say('Parti gratis con i tuoi punti', 'Travel free with your points'),
});

export const carnetShop: Draft = (edition) => ({ contents: [carnetSlide(edition), pointsSlide(edition)] });

/**
 * The slide for companies comes first, and the carnet slide that private customers see follows it.
 */
export const carnetBusinessShop: Draft = (edition, say) => ({
  contents: [
    {
      ...edition.slide('business'),
      deeplink_type: 'orvantis',
      deeplink_name: say('In azienda, un Carnet per tutti', 'At work: one pack for the team'),
    },
    carnetSlide(edition),
  ],
});

/**
 * Has the drawing and the words of the partner slide in homeSlider, but leads to a page of the app
 * instead of the web site, and carries no restriction.
 */
export const promoPartners: Draft = (edition, say) => ({
  contents: [
    {
      ...edition.slide('partners'),
      deeplink_type: 'tirvo-partner',
      deeplink_name: say('Oltre il treno: hotel, taxi e musei', 'And beyond: hotels, taxis, museums'),
    },
  ],
});

/** Editors write the kind of a link by hand: one of them has a blank too many. */
export const homeSlider = (edition: Edition): SliderContent => ({
  speed: 8000,
  slides: [
    {
      ...edition.slide('venezia'),
      ...edition.search('RMT', 'VSL'),
      deeplink_name: edition.say('Ciao Venezia: da € 24,90', 'Meet Venice: from € 24,90'),
    },
    {
      ...edition.slide('sea'),
      deeplink_type: 'tirvo-offers',
      deeplink_params: 'content-key=summer',
      deeplink_name: edition.say('Al mare da € 19,90', 'To the sea from € 19,90'),
    },
    {
      ...edition.slide('partners'),
      ...edition.web('partners/hotels', '?member=[codice-utente]', 'External '),
      deeplink_name: edition.say('Oltre il treno: hotel, taxi e musei', 'And beyond: hotels, taxis, museums'),
      restrictions: ['loyalty'],
    },
    { ...carnetSlide(edition), deeplink_type: 'buy-carnet' },
  ],
});

/**
 * The boxes cover each case of the time window: running now, over since yesterday, starting in a
 * week, and without an end. They are handed out regardless of the day, so leaving out those that
 * are not due is up to the receiver.
 */
export const informationBoxes = (edition: Edition): InfoBoxContent => {
  const { say } = edition;
  // Gives the picture, the kind and a window from 30 days ago to 60 days ahead. A box with other
  // dates must spread its own window after this one. For "Open night", window(-20, -1) ends
  // yesterday at 23:59:59. For "Without end", window(-7) sets showTo to undefined, and since
  // spreading copies undefined too, the default end disappears.
  const box = (scene: string, type?: string) => ({
    img: edition.scene(scene).img_smartphone_b64,
    type,
    ...edition.window(-30, 60),
  });
  // The speed is text here but a number in homeSlider, so a reader has to cope with both.
  return {
    speed: '8000',
    contents: [
      {
        ...box('sea', 'offer'),
        title: 'Weekend',
        text_a: '-30%',
        text_b: say('Sabato e domenica', 'Saturday and Sunday'),
        deeplink_type: 'tirvo-offers',
      },
      {
        ...box('lounge', 'info'),
        title: 'Lounge',
        text_b: say('Aspetta con calma', 'Wait in comfort'),
        deeplink_type: 'tirvo-services',
      },
      {
        ...box('balloons', 'loyalty'),
        title: say('I tuoi punti', 'Your points'),
        text_b: say('Guarda i premi', 'See the rewards'),
        deeplink_type: 'my-loyalty-program',
        restrictions: ['loyalty'],
      },
      {
        ...box('balloons', 'loyalty'),
        title: 'Tirvo Star',
        text_a: '-5 €',
        text_b: say('Iscriviti, è gratis', 'Join, it’s free'),
        deeplink_type: 'customer-upsert',
        restrictions: ['anonymous'],
      },
      {
        ...box('alps'),
        title: 'Cortina',
        text_b: say('In treno e bus', 'By train and bus'),
        deeplink_type: 'tirvo-connections',
      },
      {
        ...box('night', 'offer'),
        title: say('Notte bianca', 'Open night'),
        text_a: '-50%',
        text_b: say('È finita ieri', 'It ended yesterday'),
        deeplink_type: 'tirvo-offers',
        ...edition.window(-20, -1),
      },
      {
        ...box('napoli', 'offer'),
        title: say('Le isole', 'The islands'),
        text_b: say('Si comincia fra una settimana', 'It starts in a week'),
        deeplink_type: 'tirvo-connections',
        ...edition.window(7, 60),
      },
      {
        ...box('milano', 'info'),
        title: say('Senza fine', 'Without end'),
        text_b: say('Manca l’ultimo giorno', 'Its last day is missing'),
        deeplink_type: 'home',
        ...edition.window(-7),
      },
    ],
  };
};
