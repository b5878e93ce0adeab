import type { OneOrMore } from './stations-messages';

export interface VyxContentRequest {
  ContentID: number;
  MD5checksum: string;
  SourceSystem: number;
}

export interface VyxContentResponse {
  /** The document: UTF-8 text as a list of byte values. */
  Data: number[];
  MD5checksum: string;
}

/** What the documents hold, under the names of their elements and attributes; every value is a text in the XML. */

type Flag = 'Y' | 'N';

export interface FareBasisNode {
  code: string;
  productClassCode: string;
  /** Sold together with another train. */
  congiunti: Flag;
  reseating: Flag;
  /** Out and back on one day. */
  ar: Flag;
  fam: Flag;
  flx: Flag;
  /** Never shown as a journey's price, though on sale. */
  hidebestfare: Flag;
  promoCRM: Flag;
}

export interface ClassOfServiceNode {
  id: string;
  displayName: string;
  shortDescription: string;
  subtitle: string;
  subdescription: string;
  farePolicies?: { farePolicy: FarePolicyNode[] };
}

export interface FarePolicyNode {
  label: string;
  icon: Flag | 'W' | '';
  value: string;
}

export interface ProductClassNode {
  code: string;
  displayName: string;
  shortDescription: string;
  description: string;
}

export interface SeaConnectionNode {
  code: string;
  ssrToSell: string;
  ssrForAvailability: string;
  /** The train station that serves the port. */
  stationHub: string;
  connectionType: 'Hydrofoil' | 'Ferry';
  /** File name of the timetable's picture. */
  advertising: string;
}

export interface SsrNode {
  ssrCode: string;
  ssrFeeCode: string;
  stationCode: string;
  isBenefitSsr: boolean;
}

/** What holds for the seat groups named in `Codice`, such as "1,2". */
export interface SeatGroupRuleNode {
  Codice: string;
  Descrizione: string;
  Css: string;
}

export interface SeatGroupRulesDocument {
  seatGroupRules?: { seatGroupRule?: OneOrMore<SeatGroupRuleNode> };
}
