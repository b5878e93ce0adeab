/*
 * Supplies the help content in two separate ways: a support page written as a draft, and a list of
 * questions and answers made from a compact table. The page leaves the choice of language to say,
 * while the list picks its texts by the edition's language code. The tables are only read, so
 * calls don't affect each other. The imports are types alone and load nothing at run time.
 */
import type { ByLanguage } from '../../../src/config/language';
import type { FaqItem } from '../../../src/models/api/content-server-messages';
import type { Draft, Edition } from './edition';

/**
 * Only deeplink_params is taken from the result of edition.web; spreading the whole result, as the
 * offer cards do, would bring its other fields onto the page too. The empty contents mean a page
 * without cards, whose words are all in title, description and note. The phone number stands in
 * both the link and the visible text of each language, so a new number has to be changed in all
 * four places.
 */
export const support: Draft = (edition, say) => ({
  ...edition.scene('support'),
  title: say('Siamo qui per te', 'We are here for you'),
  description: say(
    '<p>Chiamaci al <a href="tel:+390200000000">02 0000 0000</a>, tutti i giorni dalle 6 alle 24.</p>',
    '<p>Call us on <a href="tel:+390200000000">+39 02 0000 0000</a>, every day from 6:00 to midnight.</p>',
  ),
  note: say(
    'Costa come una chiamata a un numero fisso. Tieni pronto il codice del biglietto.',
    'It costs as much as a call to a landline. Have your ticket’s code ready.',
  ),
  deeplink_params: edition.web('help/complaint').deeplink_params,
  contents: [],
});

/**
 * The satisfies check makes sure that each entry fits ByLanguage yet keeps the exact keys, from
 * which Category is made. With a plain Record annotation the keys would widen to string, and a
 * misspelled category in FAQS would pass. Tirvo Star is written twice because faqs looks labels up
 * by language.
 */
const CATEGORIES = {
  tickets: { it: 'Biglietti', en: 'Tickets' },
  onBoard: { it: 'A bordo', en: 'On board' },
  lounges: { it: 'Lounge e stazioni', en: 'Lounges and stations' },
  refunds: { it: 'Ritardi e rimborsi', en: 'Delays and refunds' },
  loyalty: { it: 'Tirvo Star', en: 'Tirvo Star' },
} satisfies Record<string, ByLanguage>;

/**
 * Follows the table above: a category added there can be used in FAQS at once, and one removed or
 * renamed there makes the rows that still use it fail the type check.
 */
type Category = keyof typeof CATEGORIES;

/**
 * Each row holds its categories, then the Italian pair, then the English pair, with the question
 * before the answer. The labels in the type are only for the reader: both pairs have the same
 * type, so swapped languages, or an answer put before its question, would still compile. Rows keep
 * this order in the result.
 */
const FAQS: readonly [categories: readonly Category[], it: readonly [string, string], en: readonly [string, string]][] =
  [
    [
      ['tickets'],
      [
        'Fino a quando posso cambiare il biglietto?',
        'Con la tariffa Base anche dopo la partenza, con Economy fino alla partenza.',
      ],
      ['Until when can I change my ticket?', 'With the Base fare even after departure, with Economy until departure.'],
    ],
    [
      ['tickets', 'onBoard'],
      ['Posso viaggiare con il mio cane?', 'Sì: aggiungilo ai passeggeri quando cerchi il treno.'],
      ['May I travel with my dog?', 'Yes: add it to the passengers when you search for a train.'],
    ],
    [
      ['tickets'],
      [
        'Devo stampare il biglietto?',
        'No. Basta il codice nell’app, che si vede anche senza rete. Il personale può chiederti un documento.',
      ],
      [
        'Do I have to print my ticket?',
        'No. The code in the app is enough, and shows without a network too. Staff may ask for your ID.',
      ],
    ],
    [
      ['tickets'],
      [
        'Ho sbagliato a scrivere il nome: che cosa faccio?',
        'Apri il biglietto e scegli “Cambia nome”. Fino alla partenza è gratis.',
      ],
      ['I misspelled a name: what now?', 'Open the ticket and choose “Change name”. It is free until departure.'],
    ],
    [
      ['tickets', 'refunds'],
      [
        'Come chiedo il rimborso di un biglietto?',
        'Dal biglietto, finché il treno non è partito. I soldi tornano sulla carta con cui hai pagato, di solito in 5 giorni.',
      ],
      [
        'How do I return a ticket?',
        'From the ticket, until the train has left. The money goes back to the card you paid with, usually within 5 days.',
      ],
    ],
    [
      ['refunds'],
      [
        'Il treno è arrivato tardi: mi spetta qualcosa?',
        'Un quarto del prezzo da 60 minuti, la metà da 120. Ti mandiamo un buono da soli, entro 30 giorni.',
      ],
      [
        'My train was late: what do I get?',
        'A quarter of the price from 60 minutes on, half from 120. We send you a voucher by ourselves, within 30 days.',
      ],
    ],
    [
      ['refunds'],
      [
        'Il mio treno è stato cancellato',
        'Prendi il primo treno con posti liberi senza pagare, oppure chiedi indietro tutto il prezzo.',
      ],
      ['My train was cancelled', 'Take the first train with free seats at no cost, or ask for the whole price back.'],
    ],
    [
      ['onBoard'],
      ['Quanti bagagli posso portare?', 'Una valigia grande e una borsa a testa. Gli sci viaggiano gratis.'],
      ['How much luggage can I take?', 'One large suitcase and one bag each. Skis travel free.'],
    ],
    [
      ['onBoard'],
      [
        'C’è il wi-fi?',
        'Sì, gratis su tutti i treni. In galleria può rallentare: i film del portale di bordo si vedono lo stesso.',
      ],
      [
        'Is there wi-fi?',
        'Yes, free on all trains. It may slow down in tunnels, but the films of the portal on board go on.',
      ],
    ],
    [
      ['onBoard', 'lounges'],
      [
        'Che cosa è compreso in Brenvik?',
        'Lo scompartimento, la cena al posto e l’ingresso in lounge prima di partire.',
      ],
      ['What comes with Brenvik?', 'The compartment, dinner at your seat, and the lounge before you leave.'],
    ],
    [
      ['lounges'],
      ['Dove sono le Tirvo Lounge?', 'A Milano Centrale, Firenze, Roma Termini e Napoli, vicino ai binari.'],
      ['Where are the Tirvo Lounges?', 'In Milano Centrale, Florence, Roma Termini and Naples, near the platforms.'],
    ],
    [
      ['lounges'],
      [
        'Posso aggiungere una lounge a un biglietto che ho già?',
        'Sì: apri il biglietto e scegli la stazione. Costa meno che all’ingresso.',
      ],
      [
        'Can I add a lounge to a ticket that I have?',
        'Yes: open the ticket and choose the station. It costs less than at the door.',
      ],
    ],
    [
      ['lounges'],
      [
        'Posso fare una doccia prima di una riunione?',
        'Sì, nelle lounge di Milano e Roma. Gli asciugamani li mettiamo noi.',
      ],
      ['Can I have a shower before a meeting?', 'Yes, in the lounges of Milan and Rome. We have towels.'],
    ],
    [
      ['lounges', 'loyalty'],
      ['Quante volte entro gratis in lounge?', 'Dal livello Premium tre volte l’anno, da Privilege quando vuoi.'],
      [
        'How often do I get into a lounge for free?',
        'Three times a year from level Premium on, and as often as you like from Privilege.',
      ],
    ],
    [
      ['loyalty'],
      [
        'Chi viaggia con me entra in lounge?',
        'Con Privilege Plus sì, una persona alla volta. Negli altri livelli paga l’ingresso.',
      ],
      [
        'May my companion come to the lounge?',
        'With Privilege Plus, yes, one person at a time. On other levels they pay to get in.',
      ],
    ],
    [
      ['loyalty'],
      [
        'Ho dimenticato di usare il mio codice: perdo i punti?',
        'No. Hai 30 giorni per chiederli dal tuo profilo, con il codice del biglietto.',
      ],
      [
        'I forgot to use my code: are the points lost?',
        'No. You have 30 days to claim them from your profile, with the ticket’s code.',
      ],
    ],
  ];

/**
 * Gives one item per row, with new objects on each call. A question in two categories stays one
 * item with two labels, and the labels are translated words, not the keys of CATEGORIES, so they
 * change with the language.
 */
export const faqs = ({ language }: Edition): FaqItem[] =>
  FAQS.map(([categories, it, en]) => {
    // The names it and en become the keys of a small object that language then indexes, so they
    // must match the language codes. For 'en', the row about the dog gives the English pair, and
    // its categories tickets and onBoard become 'Tickets' and 'On board'; for 'it' they become
    // 'Biglietti' and 'A bordo'.
    const [question, answer] = { it, en }[language];
    return { question, answer, categories: categories.map((category) => CATEGORIES[category][language]) };
  });
