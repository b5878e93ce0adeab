import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError, defer, from, map, mergeMap, of, tap } from 'rxjs';
import type { MonoTypeOperatorFunction, Observable } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';
import { Language } from '~/config/language';
import type * as messages from '~/models/api/booking-messages';
import type { ApiAnswer, ApiEnvelope } from '~/models/api/envelope';
import type { ErrorApi } from '~/models/api/error-api';
import { Currency } from '~/models/booking/booking-identity';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import { SearchRequest } from '~/models/booking/search-request';
import { DateHelper } from '~/models/common/date-helper';
import type { Agent } from '~/models/customer/agent';
import { JourneySide } from '~/models/reference/journey-enums';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SessionApiBase } from '~/services/api/session-api-base';
import { DeviceCommonData } from '~/services/device/device-common-data';
import { DeviceInfo } from '~/services/device/device-info';
import { SettingsSvc } from '~/services/device/settings-svc';
import { VyxVipDiscountSvc } from '~/services/reference/vyx-vip-discount-svc';
import { AvailabilityReducer } from './availability-reducer';
import { completeSearch } from './complete-search';

/** The trains on sale, and the request as it was completed for the customer and sent. */
export interface AvailableTrains {
  readonly answer: messages.GetAvailableTrainsAnswer;
  readonly searchReq: SearchRequest;
}

/** A day of a search, and of the return on a round trip. The key comes back with the price. */
export interface DayRequest {
  readonly key: string;
  readonly dates: readonly [outbound: Date, inbound: Date | null];
}

export interface DayBestPrice {
  readonly key: string;
  /** For one passenger; -1 when there is nothing to buy. */
  readonly price: number;
}

export interface AssignSeatParams {
  readonly trainNumber: string;
  readonly std: string;
  readonly departureStation: string;
  readonly arrivalStation: string;
  readonly passengerNumber: number;
  readonly seatNumber: string;
  readonly compartmentId: string;
}

export interface BookingCommentsParams {
  readonly pnr: string;
  readonly identity: BookingIdentity | null;
  /** A comment without a type is a note of the app, which begins with when and where it was made. */
  readonly comments: readonly { readonly txt: string; readonly type?: string }[];
}

/** An operation's own fields; the client adds the rest of the body. */
type Fields<Body> = Omit<Body, keyof ApiEnvelope | 'ApplicationId' | 'DeviceId' | 'Ip' | 'IMEI'>;

const { booking } = ENV.api;
const CHANGE = { timeoutMSec: 60_000 };
const PAYMENT = { timeoutMSec: 45_000, timeoutRetries: 0 };
const PAYPAL = { timeoutMSec: 120_000, timeoutRetries: 0 };
const BOOKINGS_IN_PAGE = 20;

/** The client of the booking manager: searches trains, changes the booking that the session holds, pays and finds it again. */
@Injectable({ providedIn: 'root' })
export class BookingSvc extends SessionApiBase {
  private readonly settings = inject(SettingsSvc);
  private readonly device = inject(DeviceInfo);
  private readonly commonData = inject(DeviceCommonData);
  private readonly vipDiscountSvc = inject(VyxVipDiscountSvc);
  private readonly reducer = inject(AvailabilityReducer);

  get customerInSession(): Agent | null {
    return this.auth.currentInfo.Agent;
  }

  // Search

  /** Repairs a lost session `invalidSessionRetries` times; where no login is allowed, it only asks again. */
  getAvailableTrains(
    request: SearchRequest,
    options: ApiCallOptions = {},
    reloginAllowed = true,
  ): Observable<AvailableTrains> {
    return defer(() => {
      const isGuest = this.auth.isAnonymousUser();
      const searchReq = completeSearch(request, this.customerInSession, isGuest, this.vipDiscountSvc);
      const { SessionId } = this.auth.currentInfo;
      return this.post<messages.GetAvailableTrainsBody, messages.GetAvailableTrainsAnswer>(
        booking.getAvailableTrains,
        () => ({ GetAvailableTrains: searchReq, ...this.envelope() }),
        { timeoutRetries: 2, ...options },
      ).pipe(
        tap(({ Signature }) => this.renewSignature(Signature, SessionId)),
        map((answer) => ({ answer, searchReq })),
      );
    }).pipe(this.repairSession(options.invalidSessionRetries ?? 0, reloginAllowed));
  }

  /** Asks for all days at once. Each price comes with its day's answer; a day whose search fails is left out. */
  getBestPrices(request: SearchRequest, days: readonly DayRequest[], side: JourneySide): Observable<DayBestPrice> {
    return from(days).pipe(mergeMap((day) => this.getBestPrice(request, day, side).pipe(catchError(() => EMPTY))));
  }

  private getBestPrice(asked: SearchRequest, { key, dates }: DayRequest, side: JourneySide): Observable<DayBestPrice> {
    const request = new SearchRequest(asked);
    request.composeDates(...dates);
    return this.getAvailableTrains(request, { timeoutMSec: 60_000, timeoutRetries: 0 }, false).pipe(
      map(({ answer }) => {
        const start = side === JourneySide.Outbound ? request.DepartureStation : request.ArrivalStation;
        const market = answer.JourneyDateMarkets?.find(({ DepartureStation }) => DepartureStation === start);
        const prices = this.reducer
          .createSideView(market?.Journeys ?? [])
          .flatMap(({ amountElected }) => amountElected ?? []);
        return { key, price: prices.length > 0 ? Math.min(...prices) : -1 };
      }),
    );
  }

  // The booking that the session holds

  holdBooking(request: Fields<messages.HoldBookingBody>): Observable<messages.HoldBookingAnswer> {
    const BookingContact = this.addCulture(request.BookingContact);
    return this.sendInSession(booking.holdBooking, { ...request, BookingContact }, CHANGE);
  }

  manageSSR(request: Omit<Fields<messages.ManageSSRBody>, 'CurrencyCode'>): Observable<messages.ManageSSRAnswer> {
    return this.sendInSession(booking.manageSSR, { CurrencyCode: Currency.Euro, ...request }, CHANGE);
  }

  updatePassengers(request: Fields<messages.UpdatePassengersBody>): Observable<messages.UpdatePassengersAnswer> {
    const BookingContact = this.addCulture(request.BookingContact);
    return this.sendInSession(booking.updatePassengers, { BookingContact, Passengers: request.Passengers }, CHANGE);
  }

  manageUpgrade(request: Fields<messages.ManageUpgradeBody>): Observable<messages.HoldBookingAnswer> {
    return this.sendInSession(booking.manageUpgrade, request, CHANGE);
  }

  manageLounge(request: Fields<messages.ManageLoungeBody>): Observable<messages.HoldBookingAnswer> {
    return this.sendInSession(booking.manageLounge, request, CHANGE);
  }

  deleteJourney(request: Fields<messages.DeleteJourneyBody>): Observable<ApiAnswer> {
    return this.sendInSession(booking.deleteJourney, request, { ...CHANGE, timeoutRetries: 1 });
  }

  getBookingFromState(): Observable<messages.GetBookingAnswer> {
    return this.sendSignature(booking.getBookingFromState);
  }

  /** Of the booking that the session holds. */
  getPDFTicket(options: ApiCallOptions = {}): Observable<ApiAnswer> {
    return this.sendSignature(booking.getPDFTicket, { timeoutRetries: 1, ...options });
  }

  // Payment: what pays or finalises is never sent again by itself

  managePayment(request: Fields<messages.ManagePaymentBody>): Observable<messages.ManagePaymentAnswer> {
    return this.sendInSession(booking.managePayment, this.commonData.getCommonData([request]), PAYMENT);
  }

  finalizeBooking(request: messages.FinalizeBookingFields): Observable<messages.FinalizeBookingAnswer> {
    return this.sendInSession(booking.finalizeBooking, this.addPayingDevice(request), PAYMENT);
  }

  /** Closes a payment or refund with PayPal. */
  externalPaymentFinalizeBooking(
    request: Fields<messages.ExternalPaymentFinalizeBookingBody>,
  ): Observable<messages.FinalizeBookingAnswer> {
    const keepsAgreement = request.Payment.PayPalPayment.EnableBillingAgreement;
    const CustomerId = keepsAgreement ? this.customerInSession?.CustomerId : undefined;
    const fields = { ...request, ...(CustomerId && { CustomerId }) };
    return this.sendInSession(booking.externalPaymentFinalizeBooking, this.addPayingDevice(fields), PAYPAL);
  }

  /** Only opens PayPal's checkout: asking again pays nothing. */
  startPayPalTransaction({ enable }: { enable: boolean }): Observable<messages.StartPayPalTransactionAnswer> {
    const fields: Fields<messages.StartPayPalTransactionBody> = {
      EnableBillingAgreement: enable,
      SuccessURL: AppGlobals.URL.PAYPAL_SUCCESS_URL,
      FailURL: AppGlobals.URL.PAYPAL_FAIL_URL,
      Culture: this.culture,
      Amount: 0,
    };
    return this.sendInSession(booking.startPayPalTransaction, fields, { ...PAYPAL, timeoutRetries: 1 });
  }

  cancelInProcessPayment(): Observable<ApiAnswer> {
    return this.sendSignature(booking.cancelInProcessPayment);
  }

  displayCashAndPoint(options: ApiCallOptions = {}): Observable<ApiAnswer> {
    return this.sendInSession(booking.displayCashAndPoint, {}, { timeoutRetries: 1, ...options });
  }

  // Seats

  getSeatAvailability(SegmentSellKey: string): Observable<ApiAnswer> {
    return this.sendInSession(booking.getSeatAvailability, { Segment: { SegmentSellKey } }, { timeoutRetries: 1 });
  }

  clearSeatsPreferences(SegmentSellKey: string): Observable<ApiAnswer> {
    return this.sendInSession(booking.clearSeatsPreferences, { Segment: { SegmentSellKey } });
  }

  assignSeat(seat: AssignSeatParams): Observable<ApiAnswer> {
    const fields: Fields<messages.AssignSeatBody> = {
      TrainNumber: seat.trainNumber,
      STD: seat.std,
      DepartureStation: seat.departureStation,
      ArrivalStation: seat.arrivalStation,
      PassengerNumber: seat.passengerNumber,
      UnitDesignator: seat.seatNumber,
      CompartmentDesignator: seat.compartmentId,
    };
    return this.sendInSession(booking.assignSeat, fields);
  }

  // Bookings made before

  /** With `useMainSession` false the booking that the app's own session holds stays as it is. */
  getBooking(
    request: Fields<messages.GetBookingBody>,
    options: ApiCallOptions = {},
    reloginAllowed = true,
  ): Observable<messages.GetBookingAnswer> {
    const { timeoutRetries = 1, useMainSession = true } = options;
    return this.inSession(useMainSession, (envelope) =>
      this.post<messages.GetBookingBody, messages.GetBookingAnswer>(
        booking.getBooking,
        () => ({ ...envelope, ...request }),
        { ...options, timeoutRetries },
      ),
    ).pipe(this.repairSession(timeoutRetries, reloginAllowed, useMainSession));
  }

  /** A failure comes as a value. */
  ticketRetrieve(pnr: string, name: string, surname: string): Observable<messages.GetBookingAnswer | ErrorApi> {
    return this.getBooking({ PNR: pnr, FirstName: name, LastName: surname }).pipe(
      this.relogin(1),
      this.failureAsValue(),
    );
  }

  /** A page of the customer's bookings; `lastId` is what the page before gave. A failure comes as a value. */
  findBooking(lastId = 0, options: ApiCallOptions = {}): Observable<messages.FindBookingAnswer | ErrorApi> {
    const { useMainSession = true } = options;
    return this.inSession(useMainSession, (envelope) =>
      this.post<messages.FindBookingBody, messages.FindBookingAnswer>(
        booking.findBooking,
        () => {
          if (!this.customerInSession) throw new Error('bookings are listed for customers only');
          const Customer = { CustomerNumber: this.customerInSession.CustomerId };
          return { ...envelope, PageSize: BOOKINGS_IN_PAGE, LastId: lastId, Customer };
        },
        options,
      ),
    ).pipe(this.relogin(1, useMainSession), this.failureAsValue());
  }

  addBookingComments(
    { pnr, identity, comments }: BookingCommentsParams,
    options: ApiCallOptions = {},
  ): Observable<messages.AddBookingCommentsAnswer> {
    const time = DateHelper.fromTimestampToFormat(Date.now(), 'DDMMMYY HH:mm:ss.SSS');
    const session = `${identity?.intent ?? ''}-${identity?.currency ?? '--'}`;
    const origin = `[${time}] [rel ${AppGlobals.APP_VERSION}] [${session}] `;
    const fields: Fields<messages.AddBookingCommentsBody> = {
      RecordLocator: pnr,
      BookingComments: comments.map(({ txt, type }) =>
        type ? { CommentText: txt, CommentType: type } : { CommentText: origin + txt },
      ),
    };
    return this.sendInSession(booking.addBookingComments, fields, { timeoutRetries: 1, ...options });
  }

  private sendInSession<Answer>(path: string, fields: object, options?: ApiCallOptions): Observable<Answer> {
    return this.post<object, Answer>(path, () => ({ ...this.envelope(), ...fields }), options);
  }

  private sendSignature<Answer>(path: string, options?: ApiCallOptions): Observable<Answer> {
    return this.post<object, Answer>(path, () => ({ Signature: this.envelope().Signature }), options);
  }

  private get culture(): number {
    return this.settings.language() === Language.IT ? 0 : 1;
  }

  private addCulture(contact: HoldBookingRequest['BookingContact']): HoldBookingRequest['BookingContact'] {
    return contact && { ...contact, Culture: this.culture };
  }

  private addPayingDevice(request: object): object {
    return this.commonData.getCommonData([{ IMEI: this.device.uuid }, request]);
  }

  /** Unless another login has opened another session since the question was asked. */
  private renewSignature(Signature: string | null | undefined, sessionId: string | undefined): void {
    if (!Signature || sessionId !== this.auth.currentInfo.SessionId) return;
    this.auth.setStorage({ Signature }, false).catch(() => undefined);
  }

  private repairSession<T>(
    maximum: number,
    reloginAllowed: boolean,
    renewSession?: boolean,
  ): MonoTypeOperatorFunction<T> {
    return reloginAllowed ? this.relogin(maximum, renewSession) : this.manageAdvancedRetries(() => of(null), maximum);
  }
}
