/*
 * Builds pages of offer cards with Italian and English texts, one function per page, and nothing
 * is built until a function is called with an edition and say. The scene's fields are spread
 * first, so the title and contents written after them win over fields of the same name. Texts go
 * to say as Italian first and English second, and both strings are built before say runs, so a
 * date from endOfMonth is worked out once for each language. Some cards write their deeplink
 * fields by hand, others spread the result of edition.web or edition.search, and a few have no
 * link. Calls share no state.
 */
import type { Draft } from './edition';

/** The pages of offers. Some cards have a key, by which a link opens them. */

export const offers: Draft = (edition, say) => ({
  ...edition.scene('hills'),
  title: say('Offerte', 'Offers'),
  contents: [
    {
      title: say('Weekend: 30% in meno', 'Weekend: 30% off'),
      description: edition.illustrated(
        'firenze',
        say(
          `<p>Parti di sabato o di domenica e paghi <b>il 30% in meno</b> su tutti i treni, fino al ${edition.endOfMonth(1)}.</p>`,
          `<p>Travel on a Saturday or Sunday and pay <b>30% less</b> on all trains, until ${edition.endOfMonth(1)}.</p>`,
        ),
      ),
      note: say(
        '<p>I posti in offerta sono limitati. Il biglietto si può cambiare fino alla partenza, una volta sola.</p>',
        '<p>Seats at this price are limited. The ticket can be changed once, until departure.</p>',
      ),
      deeplink_type: 'booking-search',
      deeplink_name: say('Prenota', 'Book now'),
    },
    {
      title: say('Solo per te: punti doppi il martedì', 'Just for you: double points on Tuesdays'),
      description: say(
        '<p>Ogni viaggio di martedì e mercoledì vale il doppio dei punti, in tutti gli ambienti.</p>',
        '<p>Every journey on a Tuesday or Wednesday brings twice the points, in all classes.</p>',
      ),
      deeplink_type: 'my-loyalty-program',
      deeplink_name: say('I tuoi punti', 'Your points'),
      restrictions: ['loyalty'],
    },
    {
      title: say('Al mare da € 19,90', 'To the sea from € 19,90'),
      description: edition.illustrated(
        'sea',
        say(
          '<p>Rimini, Ancona, Salerno, Paola: scendi dal treno e sei <b>in spiaggia</b>.</p><ul><li>Bici e tavola da surf viaggiano gratis</li><li>Sconti negli stabilimenti vicino alla stazione</li></ul>',
          '<p>Rimini, Ancona, Salerno, Paola: leave the train and you are <b>on the beach</b>.</p><ul><li>Your bicycle and surfboard travel free</li><li>Discounts at the beaches near the station</li></ul>',
        ),
      ),
      note: say(
        `<p>Per viaggi fino al ${edition.endOfMonth(3)}, comprati almeno 7 giorni prima.</p>`,
        `<p>For journeys until ${edition.endOfMonth(3)}, bought at least 7 days ahead.</p>`,
      ),
      ...edition.web('offers/sea', '|#|key=summer', 'External'),
      deeplink_name: say('Scopri le spiagge', 'See the beaches'),
    },
    {
      title: say('Andata e ritorno in giornata', 'There and back in a day'),
      description: edition.illustrated(
        'roma',
        say(
          '<p>Parti la mattina e torni per cena: se viaggi nello stesso giorno, il ritorno costa <b>la metà</b>.</p><ul><li>Dal lunedì al venerdì, su tutti i treni</li><li>In Kelvra e Ombrisk</li></ul>',
          '<p>Leave in the morning, be home for dinner: the way back costs <b>half</b> when you travel on the same day.</p><ul><li>From Monday to Friday, on all trains</li><li>In Kelvra and Ombrisk</li></ul>',
        ),
      ),
      note: say(
        '<p>Lo sconto si vede quando scegli il treno di ritorno.</p>',
        '<p>You see the discount when you choose the train back.</p>',
      ),
      ...edition.search('RMT', 'MC_', '&key=day-trip'),
      deeplink_name: say('Scegli i treni', 'Choose trains'),
    },
    {
      title: say('Benvenuto: 5 € sul primo viaggio', 'Welcome: € 5 off your first journey'),
      description: say(
        '<p>Iscriviti gratis a Tirvo Star e trovi subito un buono nel tuo profilo.</p>',
        '<p>Join Tirvo Star for free and find a voucher in your profile at once.</p>',
      ),
      deeplink_type: 'customer-upsert',
      deeplink_params: 'anonymous_only',
      deeplink_name: say('Iscriviti', 'Sign up'),
      restrictions: ['anonymous'],
    },
    {
      title: say('Venerdì in Quillor', 'Fridays in Quillor'),
      description: say(
        '<p>Il venerdì passi in Quillor allo stesso prezzo, se ci sono posti.</p>',
        '<p>On Fridays you travel in Quillor at the same price, while there are seats.</p>',
      ),
      deeplink_type: 'my-tickets',
      deeplink_name: say('I tuoi biglietti', 'Your tickets'),
      restrictions: ['Loyalty-Premium'],
    },
    {
      title: say('Per chi ha la carta del partner', 'For holders of the partner’s card'),
      description: say('<p>Dieci lounge in regalo ogni anno.</p>', '<p>Ten free lounges a year.</p>'),
      restrictions: ['loyalty-premium-amex'],
    },
    {
      title: say('Famiglia: i bambini viaggiano gratis', 'Family: children travel free'),
      description: say(
        '<p>Fino a 14 anni non pagano, se viaggiano con almeno un adulto. Basta aggiungerli ai passeggeri.</p>',
        '<p>Up to the age of 14 they pay nothing when an adult travels with them. Just add them to the passengers.</p>',
      ),
      note: say(
        '<p>Vale per gruppi da 2 a 5 persone, in Ombrisk.</p>',
        '<p>For groups of 2 to 5 people, in Ombrisk.</p>',
      ),
    },
    {
      title: say('Giovani: da € 14,90 fino a 29 anni', 'Young: from € 14,90 until you are 29'),
      description: say(
        '<p>Un prezzo leggero su ogni tratta, anche all’ultimo minuto.</p>',
        '<p>A light price on every route, even at the last minute.</p>',
      ),
      deeplink_type: 'booking-search',
      deeplink_params: 'adt=0&yng=1',
      deeplink_name: say('Cerca un treno', 'Find a train'),
    },
  ],
});

/**
 * Calls nest from the inside out: on the first card say gets both texts, and its result then goes
 * to illustrated with the picture's name, so the picture is named once for both languages. Both
 * texts call endOfMonth with the same 1; change the two together, or the languages will promise
 * different dates. The search call takes two station codes and then '&key=triple-points', and
 * deeplink_name stands after the spread so that this label wins. Restrictions name each loyalty
 * level by itself: the lounge card lists three, while the first two cards carry no restrictions.
 */
export const loyaltyOffers: Draft = (edition, say) => ({
  ...edition.scene('balloons'),
  title: say('Offerte Tirvo Star', 'Tirvo Star offers'),
  contents: [
    {
      title: say('Punti tripli verso il mare', 'Three times the points to the sea'),
      description: edition.illustrated(
        'coast',
        say(
          `<p>Fino al ${edition.endOfMonth(1)} ogni euro vale tre punti sui treni per Rimini, Ancona e Salerno.</p>`,
          `<p>Until ${edition.endOfMonth(1)} each euro brings three points on trains to Rimini, Ancona and Salerno.</p>`,
        ),
      ),
      ...edition.search('MC_', 'RMN', '&key=triple-points'),
      deeplink_name: say('Prenota', 'Book now'),
    },
    {
      title: say('Biglietti premio a metà punti', 'Award tickets at half the points'),
      description: say(
        '<p>Nei giorni feriali, fra le 10 e le 16, un viaggio gratis costa la metà dei punti.</p>',
        '<p>On weekdays, between 10:00 and 16:00, a free journey costs half the points.</p>',
      ),
      note: say('<p>Esclusi i giorni festivi.</p>', '<p>Not on public holidays.</p>'),
      deeplink_type: 'booking-search-lyp',
      deeplink_name: say('Parti con i punti', 'Travel with points'),
    },
    {
      title: say('Porta un amico in lounge', 'Bring a friend to the lounge'),
      description: edition.illustrated(
        'lounge',
        say(
          '<p>Questo mese chi viaggia con te entra gratis in tutte le Tirvo Lounge.</p>',
          '<p>This month whoever travels with you gets into every Tirvo Lounge for free.</p>',
        ),
      ),
      deeplink_type: 'tirvo-services',
      deeplink_name: say('Dove sono le lounge', 'Where the lounges are'),
      restrictions: ['loyalty-premium', 'loyalty-privilege', 'loyalty-privilege-plus'],
    },
  ],
});

/**
 * The title is a bare string because the name reads the same in Italian and English; a title that
 * differs by language has to go through say, as the cards' titles do. Nothing here calls
 * endOfMonth, so the page has no date that moves with the edition. Terms such as 20:00, € 59 and
 * groups of 6 are only words in the texts: no code here computes or checks them, and a new price
 * must be written in both languages. The middle card takes its link fields from edition.web, while
 * the other two name a deeplink_type and give no parameters.
 */
export const vuskoOffers: Draft = (edition, say) => ({
  ...edition.scene('night'),
  title: 'Vusko',
  contents: [
    {
      title: say('Treni della sera a metà prezzo', 'Evening trains at half the price'),
      description: say(
        '<p>Con Vusko i treni che partono <b>dopo le 20</b> costano la metà, tutti i giorni.</p>',
        '<p>With Vusko, trains that leave <b>after 20:00</b> cost half, every day.</p>',
      ),
      note: say('<p>Il biglietto non si cambia e non si rimborsa.</p>', '<p>No changes, no refunds.</p>'),
      deeplink_type: 'booking-search',
      deeplink_name: say('Trova un treno', 'Find a train'),
    },
    {
      title: say('Tre città, un solo prezzo', 'Three cities, one price'),
      description: edition.illustrated(
        'milano',
        say(
          '<p>Milano, Bologna e Firenze in tre giorni, con € 59 a persona.</p>',
          '<p>Milan, Bologna and Florence in three days, for € 59 each.</p>',
        ),
      ),
      ...edition.web('offers/three-cities', '', 'EXTERNAL'),
      deeplink_name: say('Come funziona', 'How it works'),
    },
    {
      title: say('Gruppi da 6 persone', 'Groups of 6 and more'),
      description: say(
        '<p>Viaggiate vicini e uno di voi non paga. Scrivici una settimana prima.</p>',
        '<p>Sit together, and one of you travels free. Write to us a week ahead.</p>',
      ),
      deeplink_type: 'tirvo-support',
      deeplink_name: say('Contattaci', 'Contact us'),
    },
  ],
});

/**
 * Each card here carries a key, and its written form depends on how the link is made. With
 * edition.web it follows '|#|' in the second argument, as in '|#|key=invoice'; where
 * deeplink_params is written by hand it stands bare, as in 'key=changes' and 'key=pack'; the
 * searches on the pages above put '&' before it. Keep the form when a card moves from one kind of
 * link to another. Links open a card by its key, so renaming a key cuts off links that still use
 * the old one. The web call leaves out the third argument that the calls above pass.
 */
export const orvantis: Draft = (edition, say) => ({
  ...edition.scene('milano'),
  title: 'Orvantis',
  contents: [
    {
      title: say('Viaggi di lavoro, una sola fattura', 'Business travel, one invoice'),
      description: say(
        '<p>I tuoi colleghi comprano da soli, l’azienda riceve <b>una fattura al mese</b>.</p>',
        '<p>Your colleagues buy for themselves, the company gets <b>one invoice a month</b>.</p>',
      ),
      note: say(
        '<p>Per aziende con partita IVA italiana, senza spesa minima.</p>',
        '<p>For companies with an Italian VAT number, without a minimum.</p>',
      ),
      ...edition.web('business', '|#|key=invoice'),
      deeplink_name: say('Registra l’azienda', 'Register your company'),
    },
    {
      title: say('Cambi liberi fino alla partenza', 'Free changes until departure'),
      description: say(
        '<p>La riunione finisce tardi? Prendi il treno dopo, senza pagare niente.</p>',
        '<p>The meeting runs late? Take the next train and pay nothing.</p>',
      ),
      deeplink_type: 'find-ticket',
      deeplink_params: 'key=changes',
      deeplink_name: say('Cambia un biglietto', 'Change a ticket'),
    },
    {
      title: say('Carnet per la squadra', 'Travel Packs for the team'),
      description: say(
        '<p>Dieci viaggi fra due città, per chiunque in azienda.</p>',
        '<p>Ten journeys between two cities, for anybody in the company.</p>',
      ),
      deeplink_type: 'buy-carnet',
      deeplink_params: 'key=pack',
      deeplink_name: say('Vedi i Carnet', 'See the packs'),
    },
  ],
});
