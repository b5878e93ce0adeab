import type { Fare } from '~/models/api/booking-records';
import type { UpgradeInfo } from '~/models/booking/fares/upgrade-mapping';
import type { PassengerSeat } from '~/models/booking/passengers/passengers';
import type { ItineraryChanges } from '~/models/booking/journeys/side-view';
import type { LocalDateTime } from '~/models/common/date-helper';
import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import type { Station, StationClass } from '~/models/reference/station';
import type { TrainRunningState } from '~/models/travel/real-time-view';
import type { LoungeEligibleData, UpgradeEligibleData } from './ancillary-offers';

/** How the journey's train runs today. */
export interface JourneyRealTime {
  readonly runningState: TrainRunningState;
  /** Minutes. */
  readonly delayAmount: number;
  /** " - " where none is known. */
  readonly actArrPlatform: string;
}

/** A journey of a ticket, with what can still be done with it. Times are those of Italy's clocks. */
export interface TicketJourney extends Partial<JourneyRealTime> {
  /** The journey's sell key. */
  readonly key: string;
  /** Drawn as a barcode. */
  readonly qrCodeData: string;
  readonly dep: Station;
  readonly arr: Station;
  readonly depTime: LocalDateTime;
  readonly arrTime: LocalDateTime;
  readonly hasAfterMidnightArrival: boolean;
  readonly changes: ItineraryChanges;

  readonly fareElected: Fare;
  readonly fareDisplayName: string;
  /** Of a fare that was upgraded. */
  readonly productUpgradeInfo: UpgradeInfo | null;
  readonly productDisplayName?: string;
  /** The fare for everybody on the ticket. */
  readonly amountTotal: number;
  readonly paxSeats: readonly TicketPaxSeats[];
  readonly hasPet: boolean;
  readonly hasLounge: boolean;

  readonly allowModify: boolean;
  readonly allowCancel: boolean;
  /** Minutes before the departure; -1 when the back end sets no limit. */
  readonly allowEditUntilMin: number;
  readonly allowCancelUntilMin: number;

  readonly allowChangeSeats: boolean;
  readonly allowLeaveNow: boolean;
  readonly allowUpgrade: boolean;
  readonly allowLounge: boolean;
  readonly allowChangeTime: boolean;
  readonly upgradeEligibleData: readonly UpgradeEligibleData[] | null;
  readonly loungeEligibleData: readonly LoungeEligibleData[] | null;
  readonly changeTimeData: { readonly searchableDaysAmount: number } | null;
  /** Benefits that pay an upgrade or a lounge of this journey. */
  readonly loyaltyBenefitsAvailableInSA: readonly LoyaltyBenefit[];
}

export interface TicketPaxSeats {
  readonly passengerNumber: number;
  /** By the segment's place in the journey; none where it has no seats. */
  readonly paxSeatsBySegment: readonly (readonly TicketSeat[] | undefined)[];
}

/** On a bus, coach and seat are "-". */
export interface TicketSeat extends Omit<PassengerSeat, 'passengerNumber'> {
  readonly means: StationClass.TRAIN | StationClass.BUS;
}

export type JourneyAllowFlag = Extract<keyof TicketJourney, `allow${string}`> &
  { [K in keyof TicketJourney]: TicketJourney[K] extends boolean ? K : never }[keyof TicketJourney];
