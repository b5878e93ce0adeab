/*
 * Builds the operator's content records as XML trees and files them under the ids from ENV. An
 * entry of CONTENT_DOCUMENTS is called with the day, so that the dates in connection notes and
 * portal settings move along with it; builders that need no day ignore the argument. Most builders
 * turn a small table from this module into elements, while the fare grid and the seat group rules
 * come from their own modules. The ports, lounges and upgrades are exported as well, so that other
 * code can work from the same data as the records.
 */
import type { DateTime } from 'luxon';
import { ENV } from '../../src/config/env';
import type { ByLanguage } from '../../src/config/language';
import { Language } from '../../src/config/language';
import type { SeaConnectionNode, SsrNode } from '../../src/models/api/content-records-messages';
import type { XmlElement } from '../frame/xml';
import { children, element } from '../frame/xml';
import { FARE_BASES } from './fare-catalogue';
import { fareGrid } from './fare-grid';
import { seatGroupRules } from './booking/coach-drawing';
import { VIP_DISCOUNTS } from './booking/promotions';

/**
 * A hint for one change between train and bus or boat. The short text becomes the description of
 * the arrival, the long one its subdescription.
 */
interface ConnectionNote {
  /**
   * A station code, or "*" for any departure. The star goes into the record as it is; whoever
   * reads the record does the matching.
   */
  readonly from: string;
  readonly to: string;
  /** Days from today on which the note holds; without it always. */
  readonly days?: readonly [first: number, last: number];
  readonly short: ByLanguage;
  readonly long: ByLanguage;
}

/**
 * Shared by the three notes that need no more than this as their short text. The bus with ski
 * racks has its own.
 */
const BUS_NOTE = { it: 'Prosegui in autobus', en: 'Continue by bus' };

/** How to get from the train to the bus or boat, and back. The first note that fits is shown. */
const CONNECTION_NOTES: readonly ConnectionNote[] = [
  {
    from: 'VMS',
    to: 'CTZ',
    days: [-30, 60],
    short: { it: 'Autobus con portasci', en: 'Bus with ski racks' },
    long: {
      it: 'L’autobus parte dal piazzale della stazione, fermata 4. Gli sci viaggiano gratis.',
      en: 'The bus leaves from the station square, stop 4. Skis travel free of charge.',
    },
  },
  {
    from: 'VMS',
    to: 'CTZ',
    short: BUS_NOTE,
    long: {
      it: 'L’autobus parte dal piazzale della stazione, fermata 4.',
      en: 'The bus leaves from the station square, stop 4.',
    },
  },
  {
    from: 'SAL',
    to: 'MTR',
    short: BUS_NOTE,
    long: { it: 'L’autobus aspetta davanti all’uscita principale.', en: 'The bus waits outside the main exit.' },
  },
  {
    from: 'MTR',
    to: 'SAL',
    short: { it: 'Prosegui in treno', en: 'Continue by train' },
    long: { it: 'L’autobus arriva davanti alla stazione.', en: 'The bus stops in front of the station.' },
  },
  {
    from: 'NAC',
    to: 'SRT',
    short: BUS_NOTE,
    long: { it: 'L’autobus parte da piazza Garibaldi.', en: 'The bus leaves from piazza Garibaldi.' },
  },
  {
    from: '*',
    to: 'NAC',
    short: { it: 'Prosegui in treno', en: 'Continue by train' },
    long: { it: 'I binari sono al piano terra.', en: 'The platforms are on the ground floor.' },
  },
];

/**
 * Writes the notes in the order of the table, and that order counts. VMS to CTZ stands there
 * twice: the note with days must come before the one without, or the general note would fit first
 * and the ski bus would never be shown.
 */
function connections(today: DateTime, language: Language): XmlElement {
  const day = (offset: number) => today.plus({ days: offset }).toFormat('dd/MM/yyyy');
  const notes = CONNECTION_NOTES.map(({ from, to, days, short, long }) => {
    // A range becomes two dates joined by a hyphen, which cannot be mistaken for part of a date
    // because the dates use slashes. On 15 June, [-30, 60] gives 16/05 to 14/08, each with its
    // year. A note without days gets the word "all".
    const arrival = {
      traveldaterange: days ? days.map(day).join('-') : 'all',
      description: short[language],
      subdescription: long[language],
    };
    // One departure for each note, even when two notes share the station, so a departure holds
    // exactly one arrival.
    return element('departure', { code: from }, [element('arrival', { code: to }, children(arrival))]);
  });
  return element('root', {}, [element('TirvoAllianceInfos', {}, notes)]);
}

/**
 * Both islands are reached from the same station, NAC. Each has two codes of its own, one to sell
 * and one to ask for availability, which differ in the first letter alone.
 */
export const SEA_CONNECTIONS: readonly SeaConnectionNode[] = [
  {
    code: 'CPR',
    ssrToSell: 'HCPR',
    ssrForAvailability: 'ACPR',
    stationHub: 'NAC',
    connectionType: 'Hydrofoil',
    advertising: 'napoli-capri.svg',
  },
  {
    code: 'ISC',
    ssrToSell: 'HISC',
    ssrForAvailability: 'AISC',
    stationHub: 'NAC',
    connectionType: 'Ferry',
    advertising: 'napoli-ischia.svg',
  },
];

/**
 * A port is passed whole as the attributes of its Station, so the field names of SeaConnectionNode
 * are also the names in the record. Renaming a field changes the record.
 */
const seaConnections = () =>
  element('Boats', {}, [
    element(
      'Stations',
      {},
      SEA_CONNECTIONS.map((port) => element('Station', port)),
    ),
  ]);

/**
 * One record serves both languages, so title and text stand in it twice, told apart by "lang". The
 * texts carry their own HTML.
 */
const accessFeeStations = () =>
  element('AccessFeeStationList', {}, [
    element('station', { code: 'VSL' }, [
      element('title', { lang: 'it' }, 'Contributo di accesso a Venezia'),
      element('title', { lang: 'en' }, 'Venice access fee'),
      element(
        'text',
        { lang: 'it' },
        '<p>In alcuni giorni chi visita la città senza dormirvi paga un <b>contributo di accesso</b>.</p>',
      ),
      element(
        'text',
        { lang: 'en' },
        '<p>On some days visitors who do not stay overnight pay an <b>access fee</b>.</p>',
      ),
    ]),
  ]);

/**
 * Here the languages are told apart by the element's name, not by an attribute. The number of
 * passengers goes into the count and into both texts from the same value, so that they cannot
 * disagree.
 */
const vipDiscounts = () =>
  element(
    'ScontoVipList',
    {},
    VIP_DISCOUNTS.map(({ level, passengers, code }) =>
      element(
        'ScontoVip',
        { loyaltyLevel: level },
        children({
          MaxPaxCount: passengers,
          Promocode: code,
          HtmlContentITA: `<p>Il tuo sconto vale fino a <b>${passengers}</b> viaggiatori.</p>`,
          HtmlContentENG: `<p>Your discount is for up to <b>${passengers}</b> travellers.</p>`,
        }),
      ),
    ),
  );

/**
 * The two dates are written differently: DisableRefundCC lies twelve months back as yyyyMMdd, the
 * feature's date thirty days back as dd/MM/yyyy. Both are counted from the day asked for, so they
 * stay in the past however long the simulator is in use.
 */
function webPortals(today: DateTime): XmlElement {
  const taxiStations = { MC_: 'Milano Centrale', RMT: 'Roma Termini', SMN: 'Firenze S. M. Novella' };
  const taxi = {
    DropOffFormattedTimeOffset: 30,
    PickupFormattedTimeOffset: 15,
    ExperienceModeSwitchingThreshold: 2,
  };
  return element('WebPortalsConfig', {}, [
    element('DisableRefundCC', { Date: today.minus({ months: 12 }).toFormat('yyyyMMdd') }),
    element('Uber', taxi, [
      element(
        'ServiceStations',
        {},
        Object.entries(taxiStations).map(([code, name]) => element('ServiceStation', { code, name })),
      ),
    ]),
    element('RetrieveProductCarnetLoyalty', {}, 'true'),
    element('FeatureOnOff', {
      id: 'snake',
      enabled: true,
      Date: today.minus({ days: 30 }).toFormat('dd/MM/yyyy'),
    }),
  ]);
}

/** The codes that sell a lounge: for euro, then as a benefit of the programme and of the partner card. */
export const LOUNGES: Readonly<Record<string, readonly string[]>> = {
  SMN: ['LSMN', 'LLSM', 'LASM'],
  MC_: ['LMC_', 'LLMC', 'LAMC'],
  NAC: ['LNAC', 'LLNA', 'LANA'],
  RMT: ['LRMT', 'LLRM', 'LARM'],
  RTB: ['LRTB'],
  OUE: ['LOUE', 'LLOU', 'LAOU'],
  VSL: ['LVSL', 'LLVS', 'LAVS'],
};
/**
 * Stands as the fee code beside the euro code of each lounge, whatever the station.
 */
const LOUNGE_FOR_POINTS = 'LNLY';
const FAST_TRACKS: Readonly<Record<string, string>> = { SMN: 'FTSM', MC_: 'FTMC', NAC: 'FTNA', RMT: 'FTRM' };

/**
 * The place of a code in LOUNGES decides its role: the first is sold, the rest are benefits. SMN
 * gives four entries: LSMN with fee LSMN, LSMN with fee LNLY, then LLSM and LASM as benefits. RTB
 * has one code and gives just the first two.
 */
function ssrList(): XmlElement {
  const lounges = Object.entries(LOUNGES).flatMap(([stationCode, [euro, ...benefits]]): SsrNode[] => [
    { ssrCode: euro, ssrFeeCode: euro, stationCode, isBenefitSsr: false },
    { ssrCode: euro, ssrFeeCode: LOUNGE_FOR_POINTS, stationCode, isBenefitSsr: false },
    ...benefits.map((code) => ({ ssrCode: code, ssrFeeCode: code, stationCode, isBenefitSsr: true })),
  ]);
  // A fast track has a single code, which is both what is sold and its fee, and it is not a
  // benefit.
  const fastTracks = Object.entries(FAST_TRACKS).map(([stationCode, code]): SsrNode => ({
    ssrCode: code,
    ssrFeeCode: code,
    stationCode,
    isBenefitSsr: false,
  }));
  return element('SSRList', {}, [
    element(
      'SSRLounges',
      {},
      lounges.map((lounge) => element('SSRLounge', lounge)),
    ),
    element(
      'SSRFastTracks',
      {},
      fastTracks.map((fastTrack) => element('SSRFastTrack', fastTrack)),
    ),
  ]);
}

/** Upgrades from class to class, with the greatest rise of the price in percent. */
export const UPGRADES = [
  ['SX', 'S', 'T', 120],
  ['SP', 'S', 'P', 200],
  ['SC', 'S', 'C', 350],
  ['XP', 'T', 'P', 120],
  ['XC', 'T', 'C', 250],
  ['PC', 'P', 'C', 150],
] as const;
/** Cheapest first: the first fare within the limit is the one offered. */
const UPGRADABLE_KINDS = ['LowCost', 'Economy', 'Base'];

/**
 * The rules point to the offers by product letter. A product that is new in UPGRADES must
 * therefore join the list of letters below too, or its rules would name an offer that is not in
 * the record.
 */
function fareUpgradeRules(): XmlElement {
  const offers = ['S', 'T', 'P', 'C'].map((product) => {
    // Going through the kinds first puts the fares in the order of UPGRADABLE_KINDS, whatever
    // their order in the catalogue. One filter over the catalogue would keep the catalogue's order
    // and could put a dearer fare first. Fares of other kinds drop out.
    const bases = UPGRADABLE_KINDS.flatMap((id) =>
      FARE_BASES.filter((basis) => basis.product === product && basis.kind.id === id),
    );
    return element(
      'Offer',
      { id: product },
      bases.map(({ code }) => element('fareBasis', { code })),
    );
  });
  // A row reads: code of the upgrade, product before, product after, greatest rise. ['SX', 'S',
  // 'T', 120] lets a fare of S rise to T by at most 120 percent.
  const rules = UPGRADES.map(([cosUpgrade, initialOfferId, finalOfferId, delta]) =>
    element('FareUpgradeRule', { initialOfferId, finalOfferId, cosUpgrade, delta }),
  );
  return element('FareUpgradeRules', { fareUpgradeAllowed: true, roundTripAllowed: true }, [
    element('Offers', {}, offers),
    ...rules,
  ]);
}

const { vyx } = ENV;

/** The operator's content records by their ids, as they stand on the day. */
export const CONTENT_DOCUMENTS: Readonly<Record<number, (today: DateTime) => XmlElement>> = {
  // Fares and connections have a record for each language, so these entries fix the language and
  // leave only the day open.
  [vyx.fareGridID_IT]: (today) => fareGrid(today, Language.IT),
  [vyx.fareGridID_EN]: (today) => fareGrid(today, Language.EN),
  [vyx.connections_IT]: (today) => connections(today, Language.IT),
  [vyx.connections_EN]: (today) => connections(today, Language.EN),
  [vyx.seaConnections_IT_EN]: seaConnections,
  [vyx.accessFeeStations_IT_EN]: accessFeeStations,
  [vyx.vipDiscount_IT_EN]: vipDiscounts,
  [vyx.wepPortalsConfig]: webPortals,
  [vyx.ssrList]: ssrList,
  [vyx.fareUpgradeRules]: fareUpgradeRules,
  [vyx.seatMapGroupRules]: seatGroupRules,
};
