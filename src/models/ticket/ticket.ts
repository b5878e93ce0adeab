import type { GetBookingAnswer } from '~/models/api/booking-messages';
import type { Booking, Fare } from '~/models/api/booking-records';
import type { Currency } from '~/models/booking/booking-identity';
import type { FeeCode } from '~/models/booking/charges/fee-code';
import type { FeesRecap } from '~/models/booking/charges/fees-recap';
import type { JourneyPaxs } from '~/models/booking/passengers';
import type { Route, SearchDates } from '~/models/booking/route';
import type { LocalDateTime } from '~/models/common/date-helper';
import type { EmployeeOffer } from '~/models/customer/agent';
import type { JourneySide } from '~/models/reference/journey-enums';
import type { Station } from '~/models/reference/station';
import type { Carnet } from '~/models/shop/carnet';

/** A booking after its purchase, as far as a session that changes it needs to know. */
export interface Ticket {
  readonly pnr: string;
  /** The names under which it was found. */
  readonly name: string;
  readonly surname: string;
  readonly currency: Currency;
  readonly totalCost: number;
  /** By Italy's clocks. */
  readonly modificationDate: LocalDateTime | null;
  readonly route: Route | null;
  readonly journeyPaxs: JourneyPaxs | null;
  readonly journeyOut: TicketJourney | null;
  readonly journeyIn: TicketJourney | null;
  readonly employeeOffer: EmployeeOffer | null;
  /** The carnet that paid it. */
  readonly asset: Carnet | Ticket | null;
  readonly isTicketWithFareLock: boolean;

  /** What the ticket was read from, and the booking inside it. */
  readonly getBookingSource: GetBookingAnswer | null;
  readonly bookingRecord: Booking | null;

  getJourneys(): TicketJourney[];
  getJourneySideByKey(journeySellKey: string): JourneySide | null;
  getDepartureDates(): SearchDates;
  getPaymentsId(): number[];
  getFeesRecap(withoutPromotion?: boolean, since?: LocalDateTime | null, excludedCodes?: readonly FeeCode[]): FeesRecap;
}

export interface TicketJourney {
  /** The journey's sell key. */
  readonly key: string;
  readonly dep: Station;
  readonly arr: Station;
  readonly depTime: LocalDateTime;
  readonly arrTime: LocalDateTime;
  readonly fareElected: Fare;
}
