export enum StationClass {
  TRAIN = 'T',
  BUS = 'B',
  BOAT = 'N',
  /** A metropolitan area that groups other stations; in filters, every class. */
  ALL = '',
  WHITELABEL = 'W',
}

export enum PrefType {
  NO = '',
  /** A favourite; in filters, every preference. */
  ALL = 'ALL',
  WORK = 'WORK',
  HOME = 'HOME',
}

export interface Station {
  code: string;
  name: string;
  stationClass: StationClass;
  /** "true" for an entry that groups other stations, in any letter case. */
  isMac?: string;
  /** "hide" keeps the station out of the finder, in any letter case. */
  isPriority?: string;
  /** Of a partner station: the departures from which it is not offered. */
  excludeList?: string[];
  lat?: number | string;
  long?: number | string;
  /** Added by the app: the area that lists the station. */
  parentMac?: string;
  /** Added by the app: the traveller's own mark. */
  preferred?: PrefType;
}

export interface City {
  stationCode: string;
  cityName: string;
  /** Cities reachable with a travel pack. */
  arrivalCity?: string | string[];
}
