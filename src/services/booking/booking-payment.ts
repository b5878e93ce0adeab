import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Subject,
  catchError,
  defaultIfEmpty,
  defer,
  finalize,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import type {
  AcsResponse,
  FinalizeBookingAnswer,
  GetBookingAnswer,
  ThreeDSecureAuthRes,
} from '~/models/api/booking-messages';
import type { BookingSum } from '~/models/api/booking-records';
import type { ErrorApi } from '~/models/api/error-api';
import { Cart } from '~/models/booking/cart/cart';
import type { PaymentStatusRecap } from '~/models/booking/charges/payments-recap';
import type { BalanceStatus } from '~/models/booking/payment/balance-status';
import { readSummary } from '~/models/booking/payment/balance-status';
import { findLostFinalization, isOutcomeUnknown, OUTCOME_UNKNOWN } from '~/models/booking/payment/lost-answers';
import { ManagePaymentRequest } from '~/models/booking/payment/manage-payment-request';
import { PaymentModel } from '~/models/booking/payment/payment-model';
import { PaymentType } from '~/models/booking/payment/payment-enums';
import { GetPaymentsRefundable } from '~/models/booking/rules/refunds';
import { BookingFlow } from './booking-flow';
import { BookingSvc } from './booking-svc';

/** Opens the pages of card issuers and PayPal over the app. */
export interface PaymentBrowser {
  /** Emits once the issuer has answered, fails when the traveller leaves. */
  showFor3DS(formHtml: string): Observable<unknown>;
  retrieveAcsResponse(): Promise<Partial<AcsResponse>>;
  /** Emits the way back from PayPal. */
  showForPaypal(url: string): Observable<{ readonly url: string }>;
  closeBrowser(): void;
}

/** What has become of one tap on the button that pays. The cart is the one to go on with. */
export type PaymentOutcome =
  /** The ticket is the traveller's, also when it could not be read. */
  | {
      readonly result: 'finished';
      readonly cart: Cart;
      readonly pnr: string;
      readonly booking: GetBookingAnswer | null;
    }
  /** Something is still to be paid or given back. */
  | { readonly result: 'open'; readonly cart: Cart; readonly status: BalanceStatus }
  /** Refused at the very end: no money was taken. */
  | { readonly result: 'notAuthorized'; readonly cart: Cart; readonly payments: PaymentStatusRecap }
  /** The traveller has not agreed on the issuer's or PayPal's page. */
  | { readonly result: 'interrupted'; readonly cart: Cart }
  /** The error's `contextData` is the request that failed. */
  | { readonly result: 'failed'; readonly cart: Cart; readonly error: ErrorApi }
  /** Nobody could say whether the booking was finished. The traveller looks for the ticket before paying again. */
  | { readonly result: 'unknown'; readonly cart: Cart; readonly error: ErrorApi };

type Outcome = Observable<PaymentOutcome>;

function withSummary(cart: Cart, BookingSum: BookingSum): Cart {
  const { state } = cart.stateHelper;
  const answer = state && { ...state, Booking: { ...state.Booking, BookingSum } };
  return (answer && new Cart(cart).updateByRemoteState(answer, 'update', true)) ?? cart;
}

/** Takes a tap on the button that pays to its end: payment, the traveller's consent, the end of the booking, the ticket. */
@Injectable({ providedIn: 'root' })
export class BookingPayment {
  private readonly bookingFlow = inject(BookingFlow);
  private readonly bookingSvc = inject(BookingSvc);

  private isPaying = false;
  private readonly nextTap = new Subject<void>();
  /** A payment may have been booked without the app's knowledge. */
  private isCartDoubtful = false;
  /** The back end holds a card payment until the issuer has answered. */
  private isIssuerAsked = false;

  /** The model is null when nothing is due. While a payment runs, a further one ends at once without an outcome. */
  pay(model: PaymentModel | null, cart: Cart, browser: PaymentBrowser): Outcome {
    return defer(() => {
      if (this.isPaying) return EMPTY;
      this.nextTap.next();
      this.isPaying = true;
      return (this.isIssuerAsked ? this.dropCardPayment() : of(null)).pipe(
        switchMap(() =>
          this.isCartDoubtful ? this.payAfterDoubt(model, cart, browser) : this.start(model, cart, browser),
        ),
        catchError((error: ErrorApi) => this.explain(error, cart)),
        finalize(() => (this.isPaying = false)),
      );
    });
  }

  /** The traveller agreed to pay what the cart shows: when something else is due, nothing is paid. */
  private payAfterDoubt(model: PaymentModel | null, cart: Cart, browser: PaymentBrowser): Outcome {
    return this.bookingFlow.flow__updateCartByRemoteState(cart).pipe(
      switchMap((current) => {
        this.isCartDoubtful = false;
        const { state } = current.stateHelper;
        const status = this.bookingFlow.payment__getBalanceStatus(state, current);
        const finalized = state && findLostFinalization(cart.stateHelper, state);
        if (finalized) return this.finish(finalized, status, current);
        return current.amountsRecap.balanceDue === cart.amountsRecap.balanceDue
          ? this.start(model, current, browser)
          : of({ result: 'open', cart: current, status } as const);
      }),
    );
  }

  private start(model: PaymentModel | null, cart: Cart, browser: PaymentBrowser): Outcome {
    const payments = cart.stateHelper.nodePayments ?? [];
    const refundable = cart.isSessionWithRefund ? GetPaymentsRefundable(payments) : [];
    return model && PaymentModel.NeedsPaypalManagement(model, refundable, payments)
      ? this.payByPaypal(new PaymentModel(model), cart, browser)
      : this.manage(model, cart, browser);
  }

  private manage(model: PaymentModel | null, cart: Cart, browser: PaymentBrowser): Outcome {
    return this.bookingFlow.payment__manageAndFinalize(model, cart, this.bookingSvc.customerInSession).pipe(
      switchMap(([answer, status, consent]) => {
        if (answer === 'NOT_BALANCED') return this.showWhatIsLeft(cart, status);
        if (answer !== '3DS_FLOW_REQUIRED') return this.finish(answer, status, cart);
        return model && consent ? this.askIssuer(model, cart, browser, consent) : EMPTY;
      }),
    );
  }

  private askIssuer(
    model: PaymentModel,
    cart: Cart,
    browser: PaymentBrowser,
    { ValidationTDSPaReq }: ThreeDSecureAuthRes,
  ): Outcome {
    this.isIssuerAsked = true;
    const visit = browser.showFor3DS(ValidationTDSPaReq).pipe(
      take(1),
      switchMap(() => browser.retrieveAcsResponse()),
    );
    return this.waitFor(visit, browser).pipe(
      switchMap((answer) => {
        const { PaRes, MD } = answer ?? {};
        if (!PaRes || !MD) return this.dropCardPayment().pipe(map(() => ({ result: 'interrupted', cart }) as const));
        this.isIssuerAsked = false;
        return this.manage(new PaymentModel({ ...model, secure_3ds_resp: { PaRes, MD } }), cart, browser);
      }),
    );
  }

  private dropCardPayment(): Observable<unknown> {
    this.isIssuerAsked = false;
    return this.bookingSvc.cancelInProcessPayment().pipe(catchError(() => of(null)));
  }

  /** A refund, and a customer who agreed to it before, need no visit to PayPal. */
  private payByPaypal(model: PaymentModel, cart: Cart, browser: PaymentBrowser): Outcome {
    const { paypal, paymentMethod } = model;
    const isAgreed = paymentMethod.type === PaymentType.Refund || (!!paypal?.billingId && !paypal.enable);
    if (isAgreed) return this.finishByPaypal(model, cart);
    return this.bookingFlow.payment__startPayPalTransaction(model).pipe(
      switchMap(({ ExpressCheckoutUrl }) => this.waitFor(browser.showForPaypal(ExpressCheckoutUrl), browser)),
      switchMap((wayBack) => {
        if (!wayBack?.url.startsWith(AppGlobals.URL.PAYPAL_SUCCESS_URL) || !model.paypal)
          return of({ result: 'interrupted', cart } as const);
        const { searchParams } = new URL(wayBack.url);
        const token = searchParams.get('token');
        const payerId = searchParams.get('PayerID') ?? undefined;
        return this.finishByPaypal(new PaymentModel({ ...model, paypal: { ...model.paypal, token, payerId } }), cart);
      }),
    );
  }

  /** Meanwhile nothing is paid: a visit that the traveller has given up without a word ends with the next tap. */
  private waitFor<T>(visit: Observable<T>, browser: PaymentBrowser): Observable<T | null> {
    this.isPaying = false;
    return visit.pipe(
      take(1),
      catchError(() => of(null)),
      defaultIfEmpty(null),
      takeUntil(this.nextTap),
      tap(() => (this.isPaying = true)),
      finalize(() => browser.closeBrowser()),
    );
  }

  private finishByPaypal(model: PaymentModel, cart: Cart): Outcome {
    return this.bookingFlow
      .payment__finalizePaypal(model, cart, this.bookingSvc.customerInSession)
      .pipe(switchMap(([answer, status]) => this.finish(answer, status, cart)));
  }

  /** From here on the traveller has paid, unless the answer says otherwise: whatever fails is left out. */
  private finish(answer: FinalizeBookingAnswer, status: BalanceStatus, cart: Cart): Outcome {
    const pnr = answer.BookingSummary?.PNR;
    const isAuthorized = status.isFareLockBalance || this.bookingFlow.payment__checkAuthorizedBalanceDue(answer, cart);
    return this.readCart(cart, answer.BookingSummary?.BookingSum).pipe(
      switchMap((current): Outcome => {
        if (!pnr || !isAuthorized)
          return of({ result: 'notAuthorized', cart: current, payments: current.stateHelper.parsePaymentStatus() });
        return this.readTicket(pnr, current).pipe(
          map((booking) => ({ result: 'finished', cart: current, pnr, booking })),
        );
      }),
    );
  }

  /** Anybody's name on the ticket finds it; the booking has that of a gift's receiver, too. */
  private readTicket(pnr: string, { stateHelper }: Cart): Observable<GetBookingAnswer | null> {
    return defer(() => {
      const [{ FirstName, LastName }] = stateHelper.nodePassengers;
      return this.bookingFlow.retrieveTicket(pnr, FirstName, LastName);
    }).pipe(catchError(() => of(null)));
  }

  private showWhatIsLeft(cart: Cart, status: BalanceStatus): Outcome {
    const summary = readSummary(status.lastPaymentResp);
    return this.readCart(cart, summary).pipe(map((current) => ({ result: 'open', cart: current, status })));
  }

  /** Should the booking not be readable, the cart gets at least the totals of the payment's own answer. */
  private readCart(cart: Cart, summary: BookingSum | null | undefined): Observable<Cart> {
    return this.bookingFlow.flow__updateCartByRemoteState(cart).pipe(
      catchError(() => {
        this.isCartDoubtful = true;
        return of(summary ? withSummary(cart, summary) : cart);
      }),
    );
  }

  private explain(error: ErrorApi, cart: Cart): Outcome {
    const isPayment = error.contextData instanceof ManagePaymentRequest;
    this.isCartDoubtful ||= !isPayment || isOutcomeUnknown(error);
    const isUnknown = error.code === OUTCOME_UNKNOWN && !isPayment;
    return of({ result: isUnknown ? 'unknown' : 'failed', cart, error });
  }
}
