import { StationClass } from '../../src/models/reference/station';

interface Place {
  readonly name: string;
  readonly lat: number;
  readonly long: number;
}

/** The operator's train stations. */
export const TRAIN_STATIONS: Readonly<Record<string, Place>> = {
  ANC: { name: 'Ancona', lat: 43.6076, long: 13.4977 },
  BRC: { name: 'Bari Centrale', lat: 41.1179, long: 16.8698 },
  BNV: { name: 'Benevento', lat: 41.1424, long: 14.7693 },
  BC_: { name: 'Bologna Centrale', lat: 44.5058, long: 11.343 },
  BZN: { name: 'Bolzano', lat: 46.4966, long: 11.3583 },
  BSC: { name: 'Brescia', lat: 45.5326, long: 10.2129 },
  CST: { name: 'Caserta', lat: 41.0693, long: 14.3271 },
  DSG: { name: 'Desenzano del Garda', lat: 45.4633, long: 10.5363 },
  FER: { name: 'Ferrara', lat: 44.8425, long: 11.6036 },
  SMN: { name: 'Firenze S. M. Novella', lat: 43.7765, long: 11.2478 },
  FGG: { name: 'Foggia', lat: 41.4656, long: 15.5563 },
  FRL: { name: 'Forlì', lat: 44.2245, long: 12.0526 },
  GPP: { name: 'Genova Piazza Principe', lat: 44.4176, long: 8.9208 },
  MC_: { name: 'Milano Centrale', lat: 45.4861, long: 9.2044 },
  MPG: { name: 'Milano Porta Garibaldi', lat: 45.4844, long: 9.1876 },
  MRG: { name: 'Milano Rogoredo', lat: 45.4335, long: 9.239 },
  NAF: { name: 'Napoli Afragola', lat: 40.9314, long: 14.3315 },
  NAC: { name: 'Napoli Centrale', lat: 40.8529, long: 14.2722 },
  PDV: { name: 'Padova', lat: 45.4174, long: 11.8806 },
  PLA: { name: 'Paola', lat: 39.3587, long: 16.0363 },
  PSR: { name: 'Pesaro', lat: 43.9079, long: 12.9046 },
  RCC: { name: 'Reggio Calabria Centrale', lat: 38.1036, long: 15.6358 },
  REA: { name: 'Reggio Emilia AV Mediopadana', lat: 44.7243, long: 10.6546 },
  RHF: { name: 'Rho Fiera Milano', lat: 45.5212, long: 9.0887 },
  RMN: { name: 'Rimini', lat: 44.0645, long: 12.5739 },
  RMT: { name: 'Roma Termini', lat: 41.901, long: 12.502 },
  RTB: { name: 'Roma Tiburtina', lat: 41.9103, long: 12.5308 },
  ROV: { name: 'Rovigo', lat: 45.0757, long: 11.7823 },
  SAL: { name: 'Salerno', lat: 40.6752, long: 14.7729 },
  TPN: { name: 'Torino Porta Nuova', lat: 45.0622, long: 7.6785 },
  OUE: { name: 'Torino Porta Susa', lat: 45.0718, long: 7.6653 },
  TRN: { name: 'Trento', lat: 46.0724, long: 11.1192 },
  TSC: { name: 'Trieste Centrale', lat: 45.6574, long: 13.7722 },
  UDN: { name: 'Udine', lat: 46.0559, long: 13.2421 },
  VMS: { name: 'Venezia Mestre', lat: 45.4822, long: 12.2317 },
  VSL: { name: 'Venezia Santa Lucia', lat: 45.441, long: 12.3211 },
  VPN: { name: 'Verona Porta Nuova', lat: 45.4288, long: 10.9826 },
  VCZ: { name: 'Vicenza', lat: 45.5405, long: 11.5404 },
};

/** Sold for tickets made elsewhere, but never offered in the app. */
export const HIDDEN_STATIONS: Readonly<Record<string, Place>> = {
  RMO: { name: 'Roma Ostiense', lat: 41.8724, long: 12.4845 },
};

/** Places that a bus or a boat serves, with the train station where it meets the trains. */
export const CONNECTED_PLACES: Readonly<Record<string, Place & { stationClass: StationClass; hub: string }>> = {
  CTZ: { name: "Cortina d'Ampezzo", lat: 46.5391, long: 12.1382, stationClass: StationClass.BUS, hub: 'VMS' },
  MTR: { name: 'Matera', lat: 40.6666, long: 16.6044, stationClass: StationClass.BUS, hub: 'SAL' },
  SRT: { name: 'Sorrento', lat: 40.6259, long: 14.3797, stationClass: StationClass.BUS, hub: 'NAC' },
  CPR: { name: 'Capri Marina Grande', lat: 40.556, long: 14.2386, stationClass: StationClass.BOAT, hub: 'NAC' },
  ISC: { name: 'Ischia Porto', lat: 40.7434, long: 13.9441, stationClass: StationClass.BOAT, hub: 'NAC' },
};

/** Metropolitan areas with the stations that they group. */
export const METROPOLITAN_AREAS: Readonly<Record<string, Place & { englishName: string; stations: string[] }>> = {
  MI0: {
    name: 'Milano (tutte le stazioni)',
    englishName: 'Milan (all stations)',
    lat: 45.4642,
    long: 9.19,
    stations: ['MC_', 'MPG', 'MRG', 'RHF'],
  },
  NA0: {
    name: 'Napoli (tutte le stazioni)',
    englishName: 'Naples (all stations)',
    lat: 40.8518,
    long: 14.2681,
    stations: ['NAC', 'NAF'],
  },
  RM0: {
    name: 'Roma (tutte le stazioni)',
    englishName: 'Rome (all stations)',
    lat: 41.8967,
    long: 12.4822,
    stations: ['RMT', 'RTB'],
  },
  TO0: {
    name: 'Torino (tutte le stazioni)',
    englishName: 'Turin (all stations)',
    lat: 45.0703,
    long: 7.6869,
    stations: ['OUE', 'TPN'],
  },
  VE0: {
    name: 'Venezia (tutte le stazioni)',
    englishName: 'Venice (all stations)',
    lat: 45.4343,
    long: 12.3388,
    stations: ['VSL', 'VMS'],
  },
};

/** Stations of partner railways, and the departures from which they are not on sale. */
export const PARTNER_STATIONS: Readonly<Record<string, Place & { excludeList: string[] }>> = {
  CTN: { name: 'Catania Centrale', lat: 37.5067, long: 15.0996, excludeList: ['RCC'] },
  LCC: { name: 'Lecce', lat: 40.3455, long: 18.1661, excludeList: ['BRC', 'FGG'] },
  PSC: { name: 'Pisa Centrale', lat: 43.7084, long: 10.3985, excludeList: ['SMN'] },
  SNA: { name: 'Siena', lat: 43.3318, long: 11.3236, excludeList: ['SMN', 'RM0', 'RMT', 'RTB'] },
};

/** The lines that trains run on, station by station; they run both ways. */
export const LINES: readonly (readonly string[])[] = [
  ['TPN', 'OUE', 'RHF', 'MPG', 'MC_', 'MRG', 'REA', 'BC_', 'SMN', 'RTB', 'RMT', 'NAF', 'NAC', 'SAL'],
  ['UDN', 'VSL', 'VMS', 'PDV', 'ROV', 'FER', 'BC_', 'SMN', 'RTB', 'RMT', 'NAF', 'NAC', 'SAL'],
  ['BZN', 'TRN', 'VPN', 'BC_', 'SMN', 'RTB', 'RMT', 'NAF', 'NAC'],
  ['TPN', 'OUE', 'MC_', 'BSC', 'DSG', 'VPN', 'VCZ', 'PDV', 'VMS', 'VSL', 'TSC'],
  ['GPP', 'MRG', 'MC_', 'BSC', 'VPN', 'VCZ', 'PDV', 'VMS', 'VSL'],
  ['MC_', 'MRG', 'REA', 'BC_', 'FRL', 'RMN', 'PSR', 'ANC'],
  ['MC_', 'BC_', 'SMN', 'RTB', 'RMT', 'CST', 'BNV', 'FGG', 'BRC'],
  ['MC_', 'BC_', 'SMN', 'RTB', 'RMT', 'NAC', 'SAL', 'PLA', 'RCC'],
];

/** Cities between which travel packs are sold, with their main station. */
export const CARNET_CITIES: Readonly<Record<string, { stationCode: string; reaches: string[] }>> = {
  Bologna: { stationCode: 'BC_', reaches: ['Firenze', 'Milano', 'Roma'] },
  Brescia: { stationCode: 'BSC', reaches: ['Milano'] },
  Firenze: { stationCode: 'SMN', reaches: ['Bologna', 'Milano', 'Napoli', 'Roma'] },
  Milano: { stationCode: 'MC_', reaches: ['Bologna', 'Brescia', 'Firenze', 'Napoli', 'Roma', 'Torino', 'Venezia'] },
  Napoli: { stationCode: 'NAC', reaches: ['Firenze', 'Milano', 'Roma'] },
  Roma: { stationCode: 'RMT', reaches: ['Bologna', 'Firenze', 'Milano', 'Napoli', 'Torino', 'Venezia'] },
  Torino: { stationCode: 'OUE', reaches: ['Milano', 'Roma'] },
  Venezia: { stationCode: 'VSL', reaches: ['Milano', 'Roma'] },
};
