/*
 * Builds the bilingual content of the travel pages, with one exported function for a page or a
 * section of one. A function receives an edition and say: say takes the Italian text first and the
 * English second, while the edition's scene, web and search supply groups of properties that are
 * spread into the object. The functions keep no state and filter nothing, so a call returns a
 * fresh object with all its entries. Spread order matters: a property written below a spread
 * replaces one of the same name from it. CLASSES feeds the cards of travellingTop, and route
 * builds entries for destinationsTop and connectionsTop.
 */
import type { Draft, Edition } from './edition';

/** The pages about journeys: on board, at the stations, where the trains go. */

export const tirvoGo: Draft = (edition, say) => ({
  ...edition.scene('bus'),
  title: say('Tirvo GO: dalla stazione a dove vuoi', 'Tirvo GO: from the station to your door'),
  additionalText_a: say(
    '<p>Taxi, auto e biciclette ti aspettano all’arrivo. Per te che viaggi con noi costano meno.</p>',
    '<p>Taxis, cars and bicycles wait for you when you arrive. They cost less because you travel with us.</p>',
  ),
  contents: [
    {
      ...edition.scene('hotel'),
      title: say('Taxi a prezzo fisso', 'Taxis at a fixed price'),
      description: say(
        '<p>Prenotalo adesso e il tassista ti aspetta al binario, anche se il treno è in ritardo.</p>',
        '<p>Book now and your driver waits at the platform, even when the train is late.</p>',
      ),
      note: say(
        '<p>A Milano, Bologna, Firenze, Roma e Napoli, fino a 4 persone. Cancelli gratis fino a un’ora prima.</p>',
        '<p>In Milan, Bologna, Florence, Rome and Naples, for up to 4 people. Cancel for free until an hour before.</p>',
      ),
      ...edition.web('go/taxi', '|#|key=taxi'),
      deeplink_name: say('Prenota un taxi', 'Book a taxi'),
    },
    {
      ...edition.scene('hills'),
      title: say('Auto a noleggio dal 20% in meno', 'Car hire from 20% less'),
      description: say(
        '<p>Ritiri l’auto in stazione e la lasci in un’altra città, senza costi in più.</p>',
        '<p>Pick the car up at the station and leave it in another city at no extra cost.</p>',
      ),
      ...edition.web('go/car', '|#|key=car'),
      deeplink_name: say('Scegli l’auto', 'Choose a car'),
    },
    {
      ...edition.scene('bus'),
      title: say('In bus fino alle Dolomiti', 'By bus to the Dolomites'),
      description: say(
        '<p>Treno e bus con un solo biglietto: a Mestre il bus ti aspetta.</p>',
        '<p>Train and bus with one ticket: the bus waits for you in Mestre.</p>',
      ),
      ...edition.search('MC_', 'CTZ', '&key=bus'),
      deeplink_name: say('Cerca il viaggio', 'Find the journey'),
    },
    {
      ...edition.scene('firenze'),
      title: say('Deposito bagagli', 'Left luggage'),
      description: say(
        '<p>Lascia le valigie in stazione e visita la città a mani libere. La prima ora è gratis, basta mostrare il biglietto.</p>',
        '<p>Leave your bags at the station and see the city with free hands. Show your ticket and the first hour is free.</p>',
      ),
    },
  ],
});

/**
 * The outer object has a text and a link of its own, and contents holds the cards below it.
 * Signing up is offered twice, by the outer object and by the last card, and both links carry
 * anonymous_only, so change the two together. The analytics keys share the prefix TIRVO_LIVE_ and
 * differ in their last word (signup, cinema, news, map); a copied card needs a new word or its
 * figures mix with the first one's. A note is plain text here, but the taxi card of tirvoGo puts
 * it in a paragraph, so a reader of notes meets both forms.
 */
export const tirvoLive: Draft = (edition, say) => ({
  ...edition.scene('live'),
  title: say('Il portale di bordo', 'The portal on board'),
  description: say(
    '<p>Collegati al wi-fi <b>TirvoLive</b> e hai tutto sul tuo telefono: film, giornali e la posizione del treno.</p>',
    '<p>Join the wi-fi network <b>TirvoLive</b> and have it all on your phone: films, newspapers and where the train is.</p>',
  ),
  note: say('Gratis su tutti i treni, senza registrazione.', 'Free on all trains, without signing up.'),
  deeplink_type: 'customer-upsert',
  deeplink_params: 'anonymous_only',
  deeplink_name: say('Iscriviti e guarda di più', 'Sign up and watch more'),
  analytics: 'x=TIRVO_LIVE_signup',
  content_title: say('Che cosa trovi a bordo', 'What you find on board'),
  contents: [
    {
      ...edition.scene('live'),
      title: say('Cinema', 'Cinema'),
      note: say('Cento film e serie, anche in inglese', 'A hundred films and series, many in English'),
      description: say(
        '<p>Ogni mese venti titoli nuovi. Se scendi prima della fine, riprendi al prossimo viaggio da dove eri.</p>',
        '<p>Twenty new titles each month. If you leave before the end, go on from there on your next journey.</p>',
      ),
      analytics: 'x=TIRVO_LIVE_cinema',
      ...edition.web('live/cinema'),
      deeplink_name: say('I film di questo mese', 'This month’s films'),
    },
    {
      ...edition.scene('milano'),
      title: say('Edicola', 'Newsstand'),
      note: say('I giornali di oggi, dalle 6 del mattino', 'Today’s papers, from six in the morning'),
      description: say(
        '<p>Quotidiani e riviste in quattro lingue. Quello che apri a bordo resta tuo fino a sera.</p>',
        '<p>Newspapers and magazines in four languages. What you open on board is yours until the evening.</p>',
      ),
      analytics: 'x=TIRVO_LIVE_news',
    },
    {
      ...edition.scene('coast'),
      title: say('Dove siamo', 'Where we are'),
      note: say('La mappa, la velocità, l’ora di arrivo', 'The map, the speed, the time of arrival'),
      description: say(
        '<p>Segui il treno sulla mappa e scopri che cosa vedi dal finestrino.</p>',
        '<p>Follow the train on the map, and learn what you see from the window.</p>',
      ),
      analytics: 'x=TIRVO_LIVE_map',
      deeplink_type: 'home',
      deeplink_name: say('Il tuo prossimo viaggio', 'Your next journey'),
    },
    {
      ...edition.scene('balloons'),
      title: say('Anteprime per chi è iscritto', 'Previews for members'),
      note: say('Un film nuovo ogni venerdì', 'A new film every Friday'),
      description: say(
        '<p>Iscriviti a Tirvo Star e guardi le anteprime una settimana prima.</p>',
        '<p>Join Tirvo Star and see previews a week early.</p>',
      ),
      deeplink_type: 'customer-upsert',
      deeplink_params: 'anonymous_only',
      deeplink_name: say('Iscriviti', 'Sign up'),
    },
  ],
});

/**
 * The classes in the order in which travellingTop shows them. They stand outside a draft, where
 * there is no say, so a text is kept as a pair under the keys it and en and chosen later by the
 * edition's language. The text has no paragraph tags because travellingTop adds them; writing them
 * here would nest them. Here scene is inferred as a plain string, so the compiler does not notice
 * a misspelt one. The names are the same in both languages, and travellingBottom repeats Quillor
 * and Brenvik in its fast track card, so a new name has to be entered there too.
 */
const CLASSES = [
  {
    scene: 'hills',
    name: 'Ombrisk',
    note: { it: 'Comodo, al prezzo giusto', en: 'Comfortable, at the right price' },
    text: {
      it: 'Poltrone reclinabili, una presa per ogni posto e il wi-fi gratis. Il bar è aperto per tutto il viaggio.',
      en: 'Reclining seats, a socket at each of them and free wi-fi. The bar is open all the way.',
    },
  },
  {
    scene: 'coast',
    name: 'Kelvra',
    note: { it: 'Più spazio e il caffè di benvenuto', en: 'More room, and a coffee to start with' },
    text: {
      it: 'Tre poltrone per fila invece di quattro, un caffè o un bicchiere di vino al posto e il giornale.',
      en: 'Three seats a row instead of four, a coffee or a glass of wine at your seat, and the newspaper.',
    },
  },
  {
    scene: 'night',
    name: 'Quillor',
    note: { it: 'Silenzio, per lavorare o dormire', en: 'Quiet, to work or to sleep' },
    text: {
      it: 'Una carrozza senza telefonate, luci soffuse e un tavolo grande per ciascuno.',
      en: 'A coach without phone calls, with soft light and a large table for everybody.',
    },
  },
  {
    scene: 'lounge',
    name: 'Brenvik',
    note: { it: 'Un salotto tutto per voi', en: 'A room of your own' },
    text: {
      it: 'Scompartimenti fino a quattro persone, la cena servita al posto e l’ingresso in lounge prima di partire.',
      en: 'Compartments for up to four, dinner at your seat, and the lounge before you leave.',
    },
  },
];

/**
 * The cards are not written out but mapped from CLASSES, so a class added there appears here
 * without further work. The edition's language is used as a key into note and text: with "en", the
 * third entry gets the title Quillor, the note "Quiet, to work or to sleep" and its English text
 * inside a paragraph. Another language would therefore need its own key in the note and the text
 * of all four classes. Link type and button text are written once and are the same on all the
 * cards.
 */
export const travellingTop: Draft = (edition, say) => ({
  ...edition.scene('coast'),
  title: say('Scegli il tuo ambiente', 'Choose your class'),
  description: say(
    '<p>Da Torino a Salerno in meno di sei ore. Tu scegli come: in compagnia, al lavoro o in silenzio.</p>',
    '<p>From Turin to Salerno in under six hours. You choose how: in company, at work or in silence.</p>',
  ),
  contents: CLASSES.map(({ scene, name, note, text }) => ({
    ...edition.scene(scene),
    title: name,
    note: note[edition.language],
    description: `<p>${text[edition.language]}</p>`,
    deeplink_type: 'booking-search',
    deeplink_name: say('Cerca un treno', 'Find a train'),
  })),
});

/**
 * Questions with their answers: the title holds the question and the description the reply. Unlike
 * the sections around it, neither this object nor its entries take a scene, so nothing that scene
 * supplies may be expected here. The pet answer tells the reader to add the animal to the
 * passengers, and its deeplink_params do so in advance with pet=1 beside adt=1; the two parts are
 * joined by "&" as in a query string. The last answer has no deeplink properties because it is
 * complete in itself, so an entry without a button is valid.
 */
export const travellingMiddle: Draft = (edition, say) => ({
  title: say('Prima di partire', 'Before you leave'),
  contents: [
    {
      title: say('Quanti bagagli posso portare?', 'How much luggage can I take?'),
      description: say(
        '<p>Una valigia grande e una borsa a testa, senza pagare. Le biciclette pieghevoli contano come una valigia.</p>',
        '<p>One large suitcase and one bag each, free of charge. Folding bicycles count as a suitcase.</p>',
      ),
      ...edition.web('luggage', '|#|key=luggage', 'EXTERNAL'),
      deeplink_name: say('Misure e regole', 'Sizes and rules'),
    },
    {
      title: say('Viaggio con un animale', 'Travelling with a pet'),
      description: say(
        '<p>I piccoli viaggiano gratis nel trasportino. Per un cane grande serve un posto: aggiungilo ai passeggeri.</p>',
        '<p>Small ones travel free in their carrier. A big dog needs a seat: add it to the passengers.</p>',
      ),
      deeplink_type: 'booking-search',
      deeplink_params: 'adt=1&pet=1',
      deeplink_name: say('Cerca un treno', 'Find a train'),
    },
    {
      title: say('Mi serve assistenza per salire', 'I need help to board'),
      description: say(
        '<p>Chiamaci 12 ore prima: una persona ti accompagna dall’ingresso della stazione al tuo posto.</p>',
        '<p>Call us 12 hours ahead: somebody takes you from the station’s entrance to your seat.</p>',
      ),
      deeplink_type: 'tirvo-support',
      deeplink_name: say('Chiedi assistenza', 'Ask for help'),
    },
    {
      title: say('A che ora devo essere al binario?', 'When should I be at the platform?'),
      description: say(
        '<p>Le porte si chiudono 2 minuti prima. Il binario appare nell’app 15 minuti prima della partenza.</p>',
        '<p>The doors close 2 minutes early. The app shows your platform 15 minutes before departure.</p>',
      ),
    },
  ],
});

/**
 * Titles such as Tirvo Lounge and Fast track are plain strings because they read the same in both
 * languages; Casa Tirvo differs in English and goes through say. The lounge button leads to
 * find-ticket and not to booking-search, as the lounge is added to a journey. The fast track card
 * has no link and is there to be read. It says in which classes the entrance is included, and that
 * sentence depends on the names in CLASSES, which nothing checks. The list of cities is written
 * out in each language, so a new lounge means two edits.
 */
export const travellingBottom: Draft = (edition, say) => ({
  ...edition.scene('lounge'),
  title: say('In stazione', 'At the station'),
  contents: [
    {
      ...edition.scene('lounge'),
      title: 'Tirvo Lounge',
      note: say('A Milano, Firenze, Roma e Napoli', 'In Milan, Florence, Rome and Naples'),
      description: say(
        '<p>Caffè, dolci e wi-fi fino alla chiamata del tuo treno. Aperte dalle 6:30 alle 21.</p>',
        '<p>Coffee, cakes and wi-fi until your train is called. Open from 6:30 to 21:00.</p>',
      ),
      deeplink_type: 'find-ticket',
      deeplink_name: say('Aggiungi una lounge', 'Add a lounge'),
    },
    {
      ...edition.scene('roma'),
      title: 'Fast track',
      note: say('Al binario senza coda', 'To the platform without a queue'),
      description: say(
        '<p>Un ingresso riservato, a due passi dal binario. È compreso in Quillor e Brenvik.</p>',
        '<p>An entrance of your own, steps from the platform. It comes with Quillor and Brenvik.</p>',
      ),
    },
    {
      ...edition.scene('support'),
      title: say('Casa Tirvo', 'Tirvo desk'),
      note: say('Persone vere, anche la domenica', 'Real people, on Sundays too'),
      description: say(
        '<p>Cambiamo il tuo biglietto, cerchiamo un oggetto perso, troviamo un’altra strada quando qualcosa va storto.</p>',
        '<p>We change your ticket, look for what you lost, and find another way when something goes wrong.</p>',
      ),
      deeplink_type: 'tirvo-support',
      deeplink_name: say('Altri modi per parlarci', 'Other ways to reach us'),
    },
  ],
});

/**
 * Makes one entry that searches for trains between two places. The caller passes a description
 * that say has already translated, while the button text is translated here through edition.say,
 * since no say is handed in. The title is taken as it is, which suits place names. Mind the order
 * of the arguments: from, to, title and description are all strings, so swapping two of them still
 * compiles. For example, RMT and NAC with "Roma – Napoli" give that title and the properties of
 * edition.search('RMT', 'NAC'). The label comes last, so it wins over one that search might bring.
 */
const route = (edition: Edition, from: string, to: string, title: string, description: string) => ({
  title,
  description,
  ...edition.search(from, to),
  deeplink_name: edition.say('Vedi i treni', 'See the trains'),
});

/**
 * Two entries carry restrictions: Milano – Genova is marked loyalty and the invitation to sign up
 * is marked anonymous. The draft returns them whoever is looking, so the choice has to be made by
 * whoever reads the marks. As route has no argument for restrictions, the Genova entry spreads its
 * result into a new object and adds them there; do the same for another special case. Torino –
 * Salerno is written by hand because route would give it a search and a button, and it has
 * neither. Descriptions are plain text in this list, without the paragraph tags used in
 * destinationsBottom.
 */
export const destinationsTop: Draft = (edition, say) => ({
  ...edition.scene('coast'),
  title: say('Gli orari dei nostri treni', 'Timetables of our trains'),
  contents: [
    route(
      edition,
      'RMT',
      'NAC',
      'Roma – Napoli',
      say('16 treni al giorno, in un’ora e 10', '16 trains a day, in an hour and 10 minutes'),
    ),
    route(
      edition,
      'MC_',
      'VSL',
      'Milano – Venezia',
      say('16 treni al giorno, con fermata a Verona', '16 trains a day, with a stop in Verona'),
    ),
    {
      title: 'Torino – Salerno',
      description: say('Tutta l’Italia senza cambiare treno', 'Through the whole country without a change'),
    },
    route(edition, 'RMT', 'SMN', 'Roma – Firenze', say('Il centro in 90 minuti', 'The centre in 90 minutes')),
    route(
      edition,
      'BC_',
      'BRC',
      'Bologna – Bari',
      say('Lungo l’Adriatico, con vista sul mare', 'Along the Adriatic, with a view of the sea'),
    ),
    {
      ...route(
        edition,
        'MC_',
        'GPP',
        'Milano – Genova',
        say('Novità: prenota prima degli altri', 'New: book before everybody else'),
      ),
      restrictions: ['loyalty'],
    },
    {
      title: say('Salva le tue tratte', 'Save your routes'),
      description: say('Iscriviti e le ritrovi a ogni ricerca.', 'Sign up, and find them again each time you search.'),
      deeplink_type: 'customer-upsert',
      deeplink_name: say('Iscriviti', 'Sign up'),
      restrictions: ['anonymous'],
    },
    route(
      edition,
      'VPN',
      'BZN',
      'Verona – Bolzano',
      say('Fra i vigneti, verso le Dolomiti', 'Through the vineyards to the Dolomites'),
    ),
  ],
});

/**
 * The two entries lead on in different ways. Cortina opens tirvo-connections and needs no
 * stations, whereas Capri goes straight to a search from RMT to CPR. The same pair of codes stands
 * in connectionsBottom, so a change to one belongs in the other as well. The descriptions are
 * wrapped in paragraph tags in both languages; keep the tags inside the two texts given to say,
 * because nothing here adds them afterwards.
 */
export const destinationsBottom: Draft = (edition, say) => ({
  ...edition.scene('alps'),
  title: say('Ancora più lontano', 'Further with us'),
  contents: [
    {
      title: say('Cortina in treno e bus', 'Cortina by train and bus'),
      description: say(
        '<p>Un solo biglietto fino alle montagne: il bus ti aspetta a Mestre.</p>',
        '<p>One ticket to the mountains: the bus waits for you in Mestre.</p>',
      ),
      deeplink_type: 'tirvo-connections',
      deeplink_name: say('Scopri di più', 'Find out more'),
    },
    {
      title: say('Capri in treno e aliscafo', 'Capri by train and boat'),
      description: say(
        '<p>Dalla stazione al porto di Napoli in dieci minuti.</p>',
        '<p>From the station to the port of Naples in ten minutes.</p>',
      ),
      ...edition.search('RMT', 'CPR'),
      deeplink_name: say('Cerca il viaggio', 'Find the journey'),
    },
  ],
});

/**
 * The titles name just the destination, and the descriptions tell where the bus leaves. The search
 * still starts at MC_ or RMT and not at the place of the change: Cortina is searched from MC_ to
 * CTZ although its bus starts in Mestre, so that one search covers train and bus together. The
 * airport entry takes its link from edition.web instead, since its button offers a timetable and
 * not a journey. The three bus routes share the button text of route; the two entries below them
 * are written by hand because they need their own.
 */
export const connectionsTop: Draft = (edition, say) => ({
  ...edition.scene('bus'),
  title: say('Treno e bus, un solo biglietto', 'Train and bus, one ticket'),
  contents: [
    route(
      edition,
      'MC_',
      'CTZ',
      'Cortina d’Ampezzo',
      say('Da Mestre in 2 ore, quattro volte al giorno', 'From Mestre in 2 hours, four times a day'),
    ),
    route(
      edition,
      'RMT',
      'MTR',
      'Matera',
      say('Da Salerno, con arrivo vicino ai Sassi', 'From Salerno, to the edge of the old town'),
    ),
    route(
      edition,
      'RMT',
      'SRT',
      'Sorrento',
      say('Da Napoli in un’ora, valigie comprese', 'From Naples in an hour, luggage included'),
    ),
    {
      title: say('Aeroporto di Malpensa', 'Malpensa airport'),
      description: say('Da Milano Centrale ogni 20 minuti', 'From Milano Centrale every 20 minutes'),
      ...edition.web('connections/airport'),
      deeplink_name: say('Orari', 'Timetable'),
    },
    {
      title: say('La rivista di bordo', 'The magazine on board'),
      description: say('Dieci idee per un fine settimana in montagna', 'Ten ideas for a weekend in the mountains'),
      // A place that this release of the app does not know yet: nothing happens.
      deeplink_type: 'tirvo-magazine',
      deeplink_name: say('Leggi', 'Read'),
    },
  ],
});

/**
 * Both islands are searched from RMT, so the result is the whole journey and not the crossing
 * alone. The entries resemble those of route but are written out because their button says "Find
 * the journey", while route has a fixed text about trains. Capri and Ischia are plain strings, as
 * the names do not change with the language. The times and the number of crossings are part of the
 * sentences, once in Italian and once in English, and have to be kept equal by hand.
 */
export const connectionsBottom: Draft = (edition, say) => ({
  ...edition.scene('napoli'),
  title: say('Treno e nave per le isole', 'Train and boat to the islands'),
  contents: [
    {
      title: 'Capri',
      description: say(
        '<p>L’aliscafo parte sei volte al giorno dal Molo Beverello. Tieni 50 minuti per arrivare al porto.</p>',
        '<p>The hydrofoil leaves six times a day from Molo Beverello. Allow 50 minutes to reach the port.</p>',
      ),
      ...edition.search('RMT', 'CPR'),
      deeplink_name: say('Cerca il viaggio', 'Find the journey'),
    },
    {
      title: 'Ischia',
      description: say(
        '<p>Le terme a tre ore da Roma, con un biglietto solo.</p>',
        '<p>Hot springs three hours from Rome, with a single ticket.</p>',
      ),
      ...edition.search('RMT', 'ISC'),
      deeplink_name: say('Cerca il viaggio', 'Find the journey'),
    },
  ],
});

/**
 * The entry on air states the same fact twice: every three minutes in the title and twenty times
 * an hour in the text, since 60 / 3 = 20. Change one number and the other must follow, in both
 * languages. The entries on air and on luggage have no link. The last one is marked loyalty,
 * because its promise holds for members of Tirvo Star; the draft itself includes it for everybody.
 * The guide is the one link here that comes from edition.web, and its label stands below the
 * spread so that it is kept.
 */
export const travelSafely: Draft = (edition, say) => ({
  ...edition.scene('safety'),
  title: say('Insieme, in sicurezza', 'Safe, together'),
  contents: [
    {
      title: say('Persone che puoi chiamare', 'People you can call'),
      description: say(
        '<p>Su ogni treno c’è personale formato per il primo soccorso. Lo trovi nella carrozza 4.</p>',
        '<p>On every train there is staff trained in first aid. You find them in coach 4.</p>',
      ),
      deeplink_type: 'tirvo-support',
      deeplink_name: say('Tutti i contatti', 'All contacts'),
    },
    {
      title: say('Aria nuova ogni tre minuti', 'Fresh air every three minutes'),
      description: say(
        '<p>I filtri cambiano l’aria di tutta la carrozza venti volte l’ora.</p>',
        '<p>Filters change the air of the whole coach twenty times an hour.</p>',
      ),
    },
    {
      title: say('Tieni d’occhio i bagagli', 'Keep an eye on your bags'),
      description: say(
        '<p>Mettili sopra il tuo posto o nello scaffale all’ingresso, con un’etichetta. Borse e portafogli restano con te.</p>',
        '<p>Put them above your seat or on the rack at the door, with a label. Keep handbags and wallets with you.</p>',
      ),
    },
    {
      title: say('Se il treno si ferma', 'If the train stops'),
      description: say(
        '<p>Resta a bordo e ascolta gli annunci: scendere sui binari è pericoloso. Le uscite di emergenza sono segnate in verde.</p>',
        '<p>Stay on board and listen to the announcements: it is dangerous on the tracks. Emergency exits are marked in green.</p>',
      ),
      ...edition.web('safety', '|#|print', 'External'),
      deeplink_name: say('La guida completa', 'The full guide'),
    },
    {
      title: say('Un numero solo per te', 'A number just for you'),
      description: say(
        '<p>Con Tirvo Star l’assistenza risponde giorno e notte.</p>',
        '<p>With Tirvo Star, help answers day and night.</p>',
      ),
      deeplink_type: 'my-profile',
      deeplink_name: say('Il tuo profilo', 'Your profile'),
      restrictions: ['loyalty'],
    },
  ],
});
