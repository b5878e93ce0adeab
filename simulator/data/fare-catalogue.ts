/*
 * Describes the fares and travel classes on sale as fixed tables, from which the fare codes are
 * derived. FARE_KINDS is keyed by a three-character suffix; on load, FARE_BASES walks it and joins
 * each product of a kind with that suffix, so the products list of a kind alone decides which
 * codes exist. Each basis keeps a reference to its kind, not a copy, and the fare grid groups
 * bases by that reference. The texts of the travel classes stand apart in PRODUCTS, under the same
 * product codes. A new fare therefore takes one entry in FARE_KINDS and no code written by hand.
 */
import type { ByLanguage } from '../../src/config/language';
import type { FareBasisNode } from '../../src/models/api/content-records-messages';

/** The travel classes: Kelvra, Ombrisk, Faldeno Business, Quillor Executive, Brenvik and its second half. */
export type Product = 'S' | 'T' | 'P' | 'C' | 'S1' | 'S2';

/** What a change or refund costs; "NC" and "NR" mean that there is none. */
export interface FarePolicy {
  /**
   * Either a percentage ready for display, such as '20%', or 'NC'. The fare grid compares this
   * text with '0%' exactly, so '0' would be shown as a fee and not as free of charge.
   */
  readonly ChangeFee: string;
  /**
   * Takes the same forms as ChangeFee, and equals it in the three policies below.
   */
  readonly ChangeNameFee: string;
  /**
   * Uses 'NR' where the other two use 'NC'. The grid treats both marks alike, whichever field
   * holds them.
   */
  readonly RefundFee: string;
}

/**
 * Taken from the fields of the message node, less the two that hold codes, so a misspelt flag
 * fails to compile. A field added to the node becomes a permitted flag at once, but
 * toFareBasisNode in the fare grid has to write it out as well.
 */
type FareFlag = Exclude<keyof FareBasisNode, 'code' | 'productClassCode'>;

/**
 * The bases of one suffix share one such object, so policy and texts cannot differ between their
 * travel classes. Where they must differ, two entries are needed, as with JNR for S and JNT for T.
 */
export interface FareKind {
  /** The class of service that the fare grid and each fare name. */
  readonly id: string;
  /**
   * Each product yields one fare basis, in this order: S and T under YNG give SYNG and TYNG. With
   * an empty list the grid would still write the fare, but with its id alone, and a product listed
   * twice would produce the same code twice.
   */
  readonly products: readonly Product[];
  /** The means that buys it: euro, loyalty points, or a coupon of a travel pack. */
  readonly currency: 'EUR' | 'LYP' | 'CRN';
  /**
   * A flag that is not listed goes out as 'N', so an empty list means 'N' for all of them, not
   * that they are unknown.
   */
  readonly flags: readonly FareFlag[];
  /**
   * The kinds below point to the shared objects free, changeable and fixed, so editing one of
   * those changes every kind that names it.
   */
  readonly policy: FarePolicy;
  readonly name: ByLanguage;
  /** An empty one lets the app sum up the policy instead. */
  readonly summary: ByLanguage;
  readonly description: ByLanguage;
}

export interface FareBasis {
  /**
   * The product followed by the suffix, such as S1BAS for S1 and BAS. The product part is one or
   * two characters long, so cutting off the first character does not recover it; read the product
   * field instead.
   */
  readonly code: string;
  readonly product: Product;
  /**
   * The very object held in FARE_KINDS. The fare grid finds the bases of a kind with ===, so a
   * cloned or spread kind would match none of them.
   */
  readonly kind: FareKind;
}

/**
 * Only the changes are free here: a refund still costs 20%.
 */
const free = { ChangeFee: '0%', ChangeNameFee: '0%', RefundFee: '20%' };
/**
 * Either change costs 20%, and there is no refund.
 */
const changeable = { ChangeFee: '20%', ChangeNameFee: '20%', RefundFee: 'NR' };
/**
 * Allows neither a change nor a refund, which both marks turn into "not available" in the grid.
 */
const fixed = { ChangeFee: 'NC', ChangeNameFee: 'NC', RefundFee: 'NR' };
/**
 * For texts that read the same in both languages, such as a fare name that is not translated.
 */
const same = (text: string): ByLanguage => ({ it: text, en: text });

/**
 * The key becomes the end of the fare code and is separate from id, which names the class of
 * service. LYP and CRN are both a key and a currency, but only the currency field says how a fare
 * is paid. A key must not begin with 1 or 2: S with '1AB' would give S1AB, the same code as S1
 * with 'AB'. The order of the entries is the order of the fares in the grid. The 14 entries here
 * yield 40 bases.
 */
export const FARE_KINDS: Readonly<Record<string, FareKind>> = {
  BAS: {
    id: 'Base',
    products: ['S', 'T', 'P', 'C', 'S1', 'S2'],
    currency: 'EUR',
    flags: ['flx'],
    policy: free,
    name: same('Base'),
    summary: same(''),
    description: {
      it: 'Cambi quando vuoi, anche dopo la partenza, e chiedi il rimborso fino alla partenza.',
      en: 'Change whenever you like, even after departure, and ask for a refund until departure.',
    },
  },
  ECO: {
    id: 'Economy',
    products: ['S', 'T', 'P', 'C'],
    currency: 'EUR',
    flags: [],
    policy: changeable,
    name: same('Economy'),
    summary: same(''),
    description: {
      it: 'Un buon prezzo, e fino alla partenza puoi ancora cambiare giorno e treno.',
      en: 'A good price, and until departure you can still change day and train.',
    },
  },
  LOW: {
    id: 'LowCost',
    products: ['S', 'T', 'P'],
    currency: 'EUR',
    flags: [],
    policy: fixed,
    name: same('Low Cost'),
    summary: { it: 'Il prezzo più basso, senza cambi né rimborsi', en: 'The lowest price, no changes or refunds' },
    description: {
      it: 'Pochi posti al prezzo più basso, per chi ha già deciso.',
      en: 'A few seats at the lowest price, for those who have made up their mind.',
    },
  },
  YNG: {
    id: 'Under30',
    products: ['S', 'T'],
    currency: 'EUR',
    flags: ['hidebestfare'],
    policy: fixed,
    name: same('Under 30'),
    summary: { it: 'Solo per chi ha meno di 30 anni', en: 'Only for travellers under 30' },
    description: {
      it: 'Porta con te un documento: il personale di bordo controlla l’età.',
      en: 'Bring an identity card: the staff on board check your age.',
    },
  },
  DAY: {
    id: 'AndataRitornoGiornata',
    products: ['S', 'T', 'P'],
    currency: 'EUR',
    flags: ['ar'],
    policy: changeable,
    name: { it: 'A/R in giornata', en: 'Day return' },
    summary: { it: 'Andata e ritorno nello stesso giorno', en: 'There and back on the same day' },
    description: {
      it: 'Vale per un viaggio di andata e uno di ritorno nello stesso giorno.',
      en: 'Valid for an outbound and a return journey on the same day.',
    },
  },
  FAM: {
    id: 'Family',
    products: ['S', 'T'],
    currency: 'EUR',
    flags: ['fam'],
    policy: changeable,
    name: same('Family'),
    summary: { it: 'Per famiglie da 2 a 5 persone', en: 'For families of 2 to 5' },
    description: {
      it: 'Almeno un adulto e un ragazzo: i più piccoli viaggiano a metà prezzo.',
      en: 'At least one adult and one child: the little ones travel at half price.',
    },
  },
  JNR: {
    id: 'CongiuntaConPosto',
    products: ['S'],
    currency: 'EUR',
    flags: ['congiunti', 'reseating'],
    policy: fixed,
    name: { it: 'Insieme', en: 'Together' },
    summary: { it: 'Posti vicini, assegnati dopo l’acquisto', en: 'Seats side by side, assigned after purchase' },
    description: {
      it: 'Vendiamo insieme i posti vicini: dopo il pagamento puoi riceverne di migliori.',
      en: 'Seats side by side are sold together: after paying you may be given better ones.',
    },
  },
  JNT: {
    id: 'Congiunta',
    products: ['T'],
    currency: 'EUR',
    flags: ['congiunti'],
    policy: fixed,
    name: { it: 'Insieme Light', en: 'Together Light' },
    summary: { it: 'Posti vicini, senza cambio di posto', en: 'Seats side by side, no change of seat' },
    description: {
      it: 'Vendiamo insieme i posti vicini. Il posto assegnato non cambia più.',
      en: 'Seats side by side are sold together. The seats given stay as they are.',
    },
  },
  CRM: {
    id: 'PromoPersonale',
    products: ['S', 'T'],
    currency: 'EUR',
    flags: ['promoCRM'],
    policy: changeable,
    name: { it: 'Solo per te', en: 'Just for you' },
    summary: { it: 'La tua offerta personale', en: 'Your personal offer' },
    description: {
      it: 'Un prezzo riservato a te: viaggia con chi vuoi, tu devi esserci.',
      en: 'A price reserved for you: travel with whom you like, as long as you come along.',
    },
  },
  LYP: {
    id: 'Punti',
    products: ['S', 'T', 'P', 'C', 'S1', 'S2'],
    currency: 'LYP',
    flags: [],
    policy: changeable,
    name: { it: 'Biglietto premio', en: 'Reward ticket' },
    summary: { it: 'Si paga con i punti', en: 'Paid with points' },
    description: {
      it: 'Un viaggio al posto dei punti. I punti tornano se cambi prima della partenza.',
      en: 'A journey for your points. They come back if you change before departure.',
    },
  },
  CRN: {
    id: 'Carnet',
    products: ['S', 'T', 'P', 'C'],
    currency: 'CRN',
    flags: [],
    policy: free,
    name: { it: 'Carnet', en: 'Travel Pack' },
    summary: { it: 'Un viaggio del tuo carnet', en: 'One trip of your Travel Pack' },
    description: {
      it: 'Ogni prenotazione usa un viaggio del carnet.',
      en: 'Each booking uses one trip of the pack.',
    },
  },
  TLV: {
    id: 'TirvoLavoro',
    products: ['S', 'T', 'P'],
    currency: 'EUR',
    flags: [],
    policy: free,
    name: same('Tirvo Lavoro'),
    summary: { it: 'Viaggi di lavoro del personale', en: 'Business trips of our staff' },
    description: { it: 'Solo per chi lavora con noi, in servizio.', en: 'Only for our staff, on duty.' },
  },
  TPS: {
    id: 'TirvoPass',
    products: ['S', 'T'],
    currency: 'EUR',
    flags: [],
    policy: free,
    name: same('Tirvo Pass'),
    summary: { it: 'Per il personale e la famiglia', en: 'For our staff and their family' },
    description: { it: 'Per le persone indicate nel profilo.', en: 'For the people named in the profile.' },
  },
  TX3: {
    id: 'TirvoX3',
    products: ['S'],
    currency: 'EUR',
    flags: [],
    policy: changeable,
    name: same('Tirvo Per Tre'),
    summary: { it: 'Fino a tre persone insieme', en: 'Up to three people together' },
    description: {
      it: 'Fino a tre delle persone indicate nel profilo.',
      en: 'Up to three of the people named in the profile.',
    },
  },
};

/** Every fare that may be on sale. One that is missing here is unknown to the app, which then hides its train. */
export const FARE_BASES: readonly FareBasis[] = Object.entries(FARE_KINDS).flatMap(([suffix, kind]) =>
  kind.products.map((product) => ({ code: `${product}${suffix}`, product, kind })),
);

/**
 * The Record type makes the compiler demand an entry for each Product, so a new travel class
 * cannot be left without texts. S1 and S2 share the name Brenvik and differ in their texts, so the
 * name does not identify a class; the code does. The grid writes the classes in the order of these
 * keys.
 */
export const PRODUCTS: Readonly<Record<Product, { name: string; summary: ByLanguage; description: ByLanguage }>> = {
  S: {
    name: 'Kelvra',
    summary: { it: 'Comodità al miglior prezzo', en: 'Comfort at the best price' },
    description: {
      it: 'Poltrone in pelle, presa a ogni posto e film a bordo.',
      en: 'Leather seats, a socket at every seat and films on board.',
    },
  },
  T: {
    name: 'Ombrisk',
    summary: { it: 'Più spazio per te', en: 'More room for you' },
    description: {
      it: 'Poltrone più larghe, tre per fila, in una carrozza tranquilla.',
      en: 'Wider seats, three to a row, in a quiet coach.',
    },
  },
  P: {
    name: 'Faldeno Business',
    summary: { it: 'Lavora e riposa in viaggio', en: 'Work and rest as you travel' },
    description: {
      it: 'Accesso rapido ai binari, bevanda e snack al posto, ampi tavoli.',
      en: 'Fast track to the platform, drink and snack at your seat, large tables.',
    },
  },
  C: {
    name: 'Quillor Executive',
    summary: { it: 'Il massimo del comfort', en: 'Comfort at its best' },
    description: {
      it: 'Lounge in stazione, cucina al posto e personale dedicato.',
      en: 'Lounge at the station, meals at your seat and staff of your own.',
    },
  },
  S1: {
    name: 'Brenvik',
    summary: { it: 'Un salottino tutto per voi', en: 'A compartment of your own' },
    description: {
      it: 'Quattro poltrone in un salottino riservato, con lounge e cucina.',
      en: 'Four seats in a private compartment, with lounge and meals.',
    },
  },
  S2: {
    name: 'Brenvik',
    summary: { it: 'Un salottino per due', en: 'A compartment for two' },
    description: {
      it: 'Due poltrone in un salottino riservato, con lounge e cucina.',
      en: 'Two seats in a private compartment, with lounge and meals.',
    },
  },
};
