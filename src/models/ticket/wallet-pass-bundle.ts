import type { ClassOfServiceNode } from '~/models/api/content-records-messages';

/** Describes the pass of one passenger on one train. */
export interface WalletPassBundle {
  readonly pnr: string;
  /** The edition of the app. */
  readonly appCtx: 'zolvena' | 'tirvo';
  readonly isOutbound: boolean;
  readonly departureCode: string;
  readonly arrivalCode: string;
  /** Names are in capitals. */
  readonly departureStation: string;
  readonly arrivalStation: string;
  /** Instants, in milliseconds. */
  readonly depTime: number;
  readonly arrTime: number;
  readonly passengerName: string;
  readonly passengerSurname: string;
  readonly passengerNumber: number;
  /** Empty where the passenger changes seats along the way. */
  readonly seatUnitDesignator: string;
  /** Of the rail network. */
  readonly trainNumber: string;
  readonly platform: string;
  readonly compartmentDesignator: string;
  readonly lounge: string;
  readonly fastTrack: string;
  readonly petRules?: { readonly title: string; readonly description: string };
  readonly qrCodeData: string;
  readonly language: string;
  readonly changeDepTime: number;
  readonly changeArrTime: number;
  /** About the way to the bus or from it; both are empty for trains. */
  readonly changeDuration: string;
  readonly changeDep: string;
  readonly travelEnvironment: string;
  readonly fareRules: Partial<Pick<ClassOfServiceNode, 'displayName' | 'farePolicies' | 'subdescription'>>;
}
