/*
 * Writes the pages about the programme, its partners, companies and the partner card, together
 * with the slider and the notification of the programme's screens. A draft returns a page with a
 * title and a list of entries, and pictures, texts and links are left out where an entry has none.
 * Links come in two forms: a kind of the app's own, with optional parameters, or a web address
 * from edition.web. Who may see an entry is given by its restrictions, which are only written down
 * here and not applied. Some figures, such as the price of a journey in points, are repeated in
 * several texts and must change together.
 */
import type {
  EditorialContent,
  LoyaltyNotification,
  SliderContent,
} from '../../../src/models/api/content-server-messages';
import type { Draft, Edition } from './edition';
import { pointsSlide } from './home';

/** The pages of the loyalty programme and its partners, and what else the programme's screens show. */

/** For the two highest levels of travellers. */
const HIGH_LEVELS = { restrictions: ['loyalty-privilege', 'loyalty-privilege-plus'] };

/** The app writes the customer's number in place of the brackets. */
const AS_CUSTOMER = '?member=[codice-utente]';

/**
 * Entries differ in what they carry: the ferries have no link, the credit card leads to a screen
 * of the app, the others to the web site. What is passed as the second argument of web goes
 * straight behind the address, so the English hotel link ends in
 * en/partners/hotels.html?member=[codice-utente] and the museum link in
 * museums.html|#|key=museums. The kind is kept as typed, which is why "external" and "External"
 * both occur. The last entry is for the two highest levels, by the restrictions spread at its end.
 */
export const partner: Draft = (edition, say) => ({
  title: say('I partner di Tirvo Star', 'Tirvo Star partners'),
  additionalText_a: say(
    '<p>Il viaggio continua: punti e sconti anche quando scendi dal treno.</p>',
    '<p>The journey goes on: points and discounts after you leave the train.</p>',
  ),
  contents: [
    {
      ...edition.scene('hotel'),
      title: say('Hotel Belvento', 'Belvento hotels'),
      additionalText_a: say('5 punti per ogni euro', '5 points for each euro'),
      additionalText_b: say(
        '<p>In 40 città, con la colazione compresa e la camera pronta dalle 12.</p>',
        '<p>In 40 cities, with breakfast included and your room ready from noon.</p>',
      ),
      description: say(
        '<p>I punti arrivano sul tuo profilo entro una settimana dal soggiorno.</p>',
        '<p>The points reach your profile within a week of your stay.</p>',
      ),
      note: say(
        '<p>Vale per camere prenotate da questa pagina. Le tasse di soggiorno non portano punti.</p>',
        '<p>For rooms booked from this page. City taxes bring no points.</p>',
      ),
      ...edition.web('partners/hotels', AS_CUSTOMER),
      deeplink_name: say('Prenota una camera', 'Book a room'),
    },
    {
      ...edition.scene('firenze'),
      title: say('Musei di Firenze', 'Museums of Florence'),
      additionalText_a: say('Due biglietti al prezzo di uno', 'Two tickets for the price of one'),
      description: say(
        '<p>Mostra il biglietto del treno all’ingresso, il giorno in cui arrivi o quello dopo.</p>',
        '<p>Show your train ticket at the door, on the day you arrive or the one after.</p>',
      ),
      note: say('<p>Chiusi il lunedì.</p>', '<p>Closed on Mondays.</p>'),
      ...edition.web('partners/museums', '|#|key=museums', 'External'),
      deeplink_name: say('I musei aderenti', 'Which museums'),
    },
    {
      ...edition.scene('card'),
      title: say('La carta di credito Tirvo', 'The Tirvo credit card'),
      additionalText_b: say(
        '<p>Un punto per ogni 2 euro di spesa, ovunque paghi.</p>',
        '<p>A point for every € 2 you spend, wherever you pay.</p>',
      ),
      deeplink_type: 'amex',
      deeplink_name: say('Scopri la carta', 'See the card'),
    },
    {
      ...edition.scene('napoli'),
      title: say('Golfo Navigazione', 'Gulf ferries'),
      additionalText_a: say('10% in meno per le isole', '10% off to the islands'),
      description: say(
        '<p>Lo sconto è già nel prezzo quando compri treno e nave insieme.</p>',
        '<p>The discount is in the price when you buy train and boat together.</p>',
      ),
    },
    {
      ...edition.scene('lounge'),
      title: say('Cena da Osteria Binario', 'Dinner at Osteria Binario'),
      additionalText_a: say('Un dolce in regalo', 'Dessert is on the house'),
      ...edition.web('partners/restaurants', AS_CUSTOMER),
      deeplink_name: say('Prenota un tavolo', 'Book a table'),
      ...HIGH_LEVELS,
    },
  ],
});

/**
 * Fills the fields that the rewards have in common. The points go into additionalText_a as bare
 * digits, without a unit or a separator for thousands. Title and text must arrive in the edition's
 * language already, while the name of the link is chosen here. The text is wrapped in a paragraph,
 * so it should not bring one of its own.
 */
const reward = (edition: Edition, scene: string, points: string, title: string, text: string): EditorialContent => ({
  ...edition.scene(scene),
  title,
  description: `<p>${text}</p>`,
  additionalText_a: points,
  deeplink_type: 'booking-search-lyp',
  deeplink_params: '',
  deeplink_name: edition.say('Acquista con punti', 'Buy with points'),
});

/**
 * The first two rewards are journeys and lead to the search that is paid with points. The third
 * spreads a reward and then replaces the name of the link, so it reads "Find out more" while the
 * kind of link stays the same; placed before the spread, the new name would be lost. The 800
 * points for a short route are also named twice in fidelityProgramA.
 */
export const loyaltyRewards: Draft = (edition, say) => ({
  contents: [
    reward(
      edition,
      'roma',
      '800',
      say('Tratta breve', 'Short route'),
      say('Per esempio Napoli - Roma o Roma - Firenze.', 'Such as Naples - Rome or Rome - Florence.'),
    ),
    reward(
      edition,
      'venezia',
      '1500',
      say('Tratta lunga', 'Long route'),
      say('Per esempio Roma - Milano o Napoli - Venezia.', 'Such as Rome - Milan or Naples - Venice.'),
    ),
    {
      ...reward(
        edition,
        'lounge',
        '6000',
        say('Un anno di lounge', 'A year of lounges'),
        say('Per te e per chi viaggia con te.', 'For you and whoever travels with you.'),
      ),
      deeplink_name: say('Scopri di più', 'Find out more'),
      ...HIGH_LEVELS,
    },
  ],
});

/**
 * The page itself has a picture, a text and a link to sign up, and the entries below explain
 * earning, using and levels. The parameter "anonymous_only" belongs to the link, whereas
 * restrictions belong to a whole entry, as in the last one for card holders, which has just a
 * picture and a title. The note on the levels is the same in both languages because their names
 * are not translated; HIGH_LEVELS stands for the last two of the four. The 800 points must agree
 * with the short route in loyaltyRewards.
 */
export const fidelityProgramA: Draft = (edition, say) => ({
  ...edition.scene('balloons'),
  title: say('Come funziona', 'How it works'),
  description: say(
    '<p>Iscriversi è gratis. Ogni euro speso porta punti, e con 800 punti parti senza pagare.</p>',
    '<p>Joining is free. Every euro brings points, and with 800 points you travel without paying.</p>',
  ),
  deeplink_type: 'customer-upsert',
  deeplink_params: 'anonymous_only',
  deeplink_name: say('Iscriviti', 'Sign up'),
  contents: [
    {
      ...edition.scene('hills'),
      title: say('Come accumulare punti', 'How to earn points'),
      note: say('Con ogni treno, e non solo', 'With every train, and beyond'),
      description: say(
        '<p>Viaggia con il tuo codice: ogni euro vale un punto, nei livelli più alti fino a tre. Hai dimenticato il codice? Hai 30 giorni per chiedere i punti.</p>',
        '<p>Travel with your code: every euro brings a point, on the highest levels up to three. Forgot your code? You have 30 days to claim the points.</p>',
      ),
      deeplink_type: 'booking-search',
      deeplink_params: 'key=how-to-earn-points',
      deeplink_name: say('Prenota', 'Book'),
    },
    {
      ...edition.scene('venezia'),
      title: say('Come usare i punti', 'How to use points'),
      note: say('Viaggi gratis da 800 punti', 'Free journeys from 800 points'),
      description: say(
        '<p>Quando cerchi un treno scegli di pagare con i punti: vedi subito quanti ne servono.</p>',
        '<p>Choose to pay with points when you search for a train, and see at once how many it takes.</p>',
      ),
      deeplink_type: 'booking-search-lyp',
      deeplink_name: say('Parti con i punti', 'Travel with points'),
    },
    {
      ...edition.scene('lounge'),
      title: say('I livelli', 'The levels'),
      note: say('Member, Premium, Privilege, Privilege Plus', 'Member, Premium, Privilege, Privilege Plus'),
      description: say(
        '<p>Più viaggi, più trovi: lounge, fast track e upgrade. Il livello vale fino alla fine dell’anno dopo.</p>',
        '<p>The more you travel, the more you find: lounges, fast track and upgrades. A level lasts until the end of the following year.</p>',
      ),
      deeplink_type: 'customer-upsert',
      deeplink_params: 'anonymous_only',
      deeplink_name: say('Comincia da Member', 'Start as a Member'),
    },
    {
      ...edition.scene('card'),
      title: say('Per i titolari della carta', 'For card holders'),
      restrictions: ['loyalty-premium-amex'],
    },
  ],
});

/**
 * Questions and answers, without pictures: the title is the question, the description the answer,
 * and a link follows only where there is something to do. Points earned in March of one year last,
 * by the first answer, until the end of December of the next, the same span that fidelityProgramA
 * gives for a level. The link to the rules puts |#|key=rules behind the address of the page, so in
 * English it ends in en/loyalty/programme.html|#|key=rules.
 */
export const fidelityProgramB: Draft = (edition, say) => ({
  title: say('Domande sul programma', 'Questions about the programme'),
  contents: [
    {
      title: say('Quando scadono i punti?', 'When do points expire?'),
      description: say(
        '<p>Alla fine dell’anno dopo quello in cui li hai guadagnati.</p>',
        '<p>At the end of the year after the one in which you earned them.</p>',
      ),
    },
    {
      title: say('Posso regalare un viaggio premio?', 'Can I give a free journey away?'),
      description: say(
        '<p>Sì: compri con i tuoi punti e scrivi il nome di chi parte.</p>',
        '<p>Yes: buy with your points and write the name of whoever travels.</p>',
      ),
      deeplink_type: 'booking-search-lyp',
      deeplink_name: say('Regala un viaggio', 'Give a journey'),
    },
    {
      title: say('Dove leggo il regolamento?', 'Where can I read the rules?'),
      description: say(
        '<p>Sul nostro sito, con tutte le tabelle dei punti.</p>',
        '<p>On our site, with all tables of points.</p>',
      ),
      ...edition.web('loyalty/programme', '|#|key=rules', 'External'),
      deeplink_name: say('Apri il regolamento', 'Open the rules'),
    },
  ],
});

/**
 * The entries are bare titles, with neither text nor link, so whatever shows this page must manage
 * without a description. The picture is the one that stands for the card in partner and amexA too.
 */
export const fidelityProgramC: Draft = (edition, say) => ({
  ...edition.scene('card'),
  title: say('La carta del nostro partner', 'Our partner’s card'),
  contents: [
    { title: say('Scopri i vantaggi', 'See the benefits') },
    { title: say('Richiedi la carta', 'Apply for the card') },
  ],
});

/**
 * Opens with a link to sign up, marked "anonymous_only" like the one in fidelityProgramA. The
 * first entry leads to the customer's own points, the second has no link. The three accesses to
 * the lounge are what companies are offered; the card in amexA offers two, so the numbers differ
 * on purpose of the texts and are not one shared figure.
 */
export const corporateA: Draft = (edition, say) => ({
  ...edition.scene('milano'),
  title: say('Che cosa cambia per te', 'What changes for you'),
  description: say(
    '<p>La tua azienda viaggia con noi? Collega il tuo profilo e parti dal livello Premium.</p>',
    '<p>Does your company travel with us? Link your profile and start at level Premium.</p>',
  ),
  deeplink_type: 'customer-upsert',
  deeplink_params: 'anonymous_only',
  deeplink_name: say('Iscriviti', 'Sign up'),
  contents: [
    {
      ...edition.scene('night'),
      title: say('Punti anche sui viaggi di lavoro', 'Points on business trips too'),
      note: say('Paga l’azienda, i punti sono tuoi', 'The company pays, the points are yours'),
      description: say(
        '<p>Usali per le vacanze: non scadono se cambi lavoro.</p>',
        '<p>Use them for your holidays: you keep them when you change jobs.</p>',
      ),
      deeplink_type: 'my-loyalty-program',
      deeplink_name: say('I tuoi punti', 'Your points'),
    },
    {
      ...edition.scene('lounge'),
      title: say('Lounge prima di ogni riunione', 'A lounge before each meeting'),
      note: say('Tre ingressi l’anno per cominciare', 'Three accesses a year to start with'),
      description: say(
        '<p>Wi-fi veloce, caffè e una stanza per le telefonate.</p>',
        '<p>Fast wi-fi, coffee and a room for phone calls.</p>',
      ),
    },
  ],
});

/**
 * Two cases, each with its own way out: whoever has a profile goes to it to add the work address,
 * and whoever misses the company goes to "orvantis", the same target as the business slide in
 * carnetBusinessShop. Neither entry has a picture.
 */
export const corporateB: Draft = (edition, say) => ({
  title: say('Come si collega il profilo', 'How to link your profile'),
  contents: [
    {
      title: say('Ho già un profilo', 'I have a profile'),
      description: say(
        '<p>Aggiungi il tuo indirizzo di lavoro nei dati personali e conferma il messaggio che ti mandiamo.</p>',
        '<p>Add your work address to your personal data, and confirm the message that we send you.</p>',
      ),
      deeplink_type: 'my-profile',
      deeplink_name: say('Apri il profilo', 'Open your profile'),
    },
    {
      title: say('La mia azienda non c’è', 'My company is missing'),
      description: say(
        '<p>Bastano cinque minuti e una partita IVA.</p>',
        '<p>It takes five minutes and a VAT number.</p>',
      ),
      deeplink_type: 'orvantis',
      deeplink_name: say('Porta la tua azienda', 'Bring your company'),
    },
  ],
});

/**
 * Needs only the words, but the edition comes first in a Draft, so it is taken and marked with an
 * underscore. The second entry is restricted to "anonymous" as a whole, so its question and answer
 * go together with the link; "anonymous_only" in the parameters, as in corporateA, would mark the
 * link alone.
 */
export const corporateC: Draft = (_edition, say) => ({
  title: say('Buono a sapersi', 'Good to know'),
  contents: [
    {
      title: say('Chi vede i miei viaggi?', 'Who sees my journeys?'),
      description: say(
        '<p>L’azienda vede solo quelli che paga lei.</p>',
        '<p>The company sees only those it pays for.</p>',
      ),
    },
    {
      title: say('Devo essere iscritto a Tirvo Star?', 'Do I need to be a member of Tirvo Star?'),
      description: say(
        '<p>Sì, ma puoi farlo nello stesso momento, con lo stesso modulo.</p>',
        '<p>Yes, but you can join at the same moment, with the same form.</p>',
      ),
      deeplink_type: 'customer-upsert',
      deeplink_name: say('Iscriviti', 'Sign up'),
      restrictions: ['anonymous'],
    },
  ],
});

/**
 * A web link has its address as the parameters, so the mark "anonymous_only" is put behind it
 * after |#|, where customer-upsert has it as the whole parameter. The 5,000 points are said to be
 * enough for three journeys from Milan to Rome: at the 1500 points of a long route in
 * loyaltyRewards that makes 4500, with 500 left over. If that price rises above 1666, the text no
 * longer holds. The entry about the lounge has no link.
 */
export const amexA: Draft = (edition, say) => ({
  ...edition.scene('card'),
  title: say('I vantaggi della carta', 'What the card gives'),
  description: say(
    '<p>Ogni spesa ti avvicina a un viaggio gratis. Il primo anno la carta non costa nulla.</p>',
    '<p>Everything you buy brings a free journey closer. The card costs nothing in the first year.</p>',
  ),
  ...edition.web('card/apply', '|#|anonymous_only'),
  deeplink_name: say('Richiedi la carta', 'Apply for the card'),
  contents: [
    {
      ...edition.scene('balloons'),
      title: say('5.000 punti di benvenuto', '5,000 points to start with'),
      note: say('Dopo la prima spesa', 'After your first purchase'),
      description: say(
        '<p>Bastano per tre viaggi da Milano a Roma.</p>',
        '<p>Enough for three journeys from Milan to Rome.</p>',
      ),
      ...edition.web('card/points'),
      deeplink_name: say('Tutti i punti', 'All the points'),
    },
    {
      ...edition.scene('lounge'),
      title: say('In lounge anche da Member', 'Into the lounge as a Member'),
      note: say('Due ingressi l’anno', 'Two accesses a year'),
      description: say(
        '<p>Mostra la carta all’ingresso, insieme al biglietto del giorno.</p>',
        '<p>Show the card at the door, with your ticket of the day.</p>',
      ),
    },
  ],
});

/**
 * The free first year is promised in amexA as well, so both texts must change together. The second
 * answer links to the web site with its kind in capitals and the mark for anonymous readers behind
 * the address. Since web copies the kind as it is given, "EXTERNAL" reaches the app like that,
 * beside the "external" and "External" of other entries, and a comparison that minds the case
 * would miss it.
 */
export const amexB: Draft = (edition, say) => ({
  title: say('Domande sulla carta', 'Questions about the card'),
  contents: [
    {
      title: say('Quanto costa?', 'How much does it cost?'),
      description: say(
        '<p>Il primo anno niente, poi 75 euro l’anno.</p>',
        '<p>Nothing in the first year, then 75 euros a year.</p>',
      ),
    },
    {
      title: say('Ho già un’altra carta', 'I have another card already'),
      description: say(
        '<p>Puoi tenerla: i punti di tutte e due arrivano sullo stesso profilo.</p>',
        '<p>Keep it: the points of both reach the same profile.</p>',
      ),
      ...edition.web('card/switch', '|#|anonymous_only', 'EXTERNAL'),
      deeplink_name: say('Come funziona', 'How it works'),
    },
  ],
});

/** On the page of the programme. The second one is for the two highest levels of travellers alone. */
export const loyaltySlider = (edition: Edition): SliderContent => ({
  speed: '8000',
  slides: [
    pointsSlide(edition),
    {
      ...edition.slide('lounge'),
      deeplink_type: 'tirvo-services',
      deeplink_name: edition.say('In lounge l’attesa è un piacere', 'The lounge: wait in comfort'),
      ...HIGH_LEVELS,
    },
  ],
});

/**
 * The offer runs until the last day of next month, so it is never over on the day it is shown: on
 * 10 May the English text says 30 June, the Italian one 30 giugno. Both texts are built before say
 * picks one, and both have the month in the edition's language; the one with the wrong mixture is
 * the one that is dropped. The style is a fixed word for both languages and is not translated.
 */
export const loyaltyNotification = (edition: Edition): LoyaltyNotification => ({
  notification: {
    message: edition.say(
      `<b>Punti tripli</b> su ogni viaggio verso il mare, fino al ${edition.endOfMonth(1)}.`,
      `<b>Three times the points</b> on every journey to the sea, until ${edition.endOfMonth(1)}.`,
    ),
    style: 'PROMOZIONE',
    deeplink_type: 'offers-plus',
    deeplink_params: 'content-key=triple-points',
  },
});
