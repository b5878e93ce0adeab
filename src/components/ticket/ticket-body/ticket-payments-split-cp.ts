import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { BookingPayment } from '~/models/api/booking-records';
import { BookingStateHelper } from '~/models/booking/cart/booking-state-helper';
import type { PaymentStatusRecap } from '~/models/booking/charges/payments-recap';
import { CashAndPointsHelper } from '~/models/booking/payment/cash-and-points-helper';
import { PaymentCode } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import type { Ticket } from '~/models/ticket/ticket';
import { PriceTextPipe } from '~/pipes/booking/price-text';

type QuotationMode = 'default' | 'eur' | 'auto';

export interface PaymentSplitRow {
  /** The part that points have paid. */
  readonly isCP: boolean;
  readonly labelKey: string;
  /** Refunds in euro are negative. */
  readonly amount: number;
  readonly currencySymbol: 'pt' | '€';
}

const POINT_FEES = [...BookingStateHelper.ChargesForLoungeLyp, ...BookingStateHelper.ChargesForUpgradeLyp];

const isCashAndPoints = ({ PaymentMethodCode }: BookingPayment) => PaymentMethodCode === PaymentCode.CashAndPoints;

/** In euro, whatever paid but points. */
const sumUpEuro = (payments: readonly BookingPayment[]) =>
  payments
    .filter((payment) => payment.QuotedCurrencyCode === Currency.Euro && !isCashAndPoints(payment))
    .reduce((sum, { QuotedAmount }) => sum + QuotedAmount, 0);

/** How much of a ticket was paid, and given back, in points and in euro. Only for tickets that points have helped to pay. */
@Component({
  selector: 'ticket-payments-split-cp',
  imports: [PriceTextPipe, TranslatePipe],
  template: `
    <dl class="tv-recap">
      @for (row of paymentRecap(); track row.labelKey) {
        <div>
          <dt>{{ row.labelKey | translate }}</dt>
          <dd>{{ row.amount | priceText: (row.currencySymbol === '€' ? currency.Euro : currency.LoyaltyPoint) }}</dd>
        </div>
      }
    </dl>
  `,
  host: { '[class.hide]': '!isRecapVisible()' },
  styles: `
    :host {
      display: block;
    }
  `,
})
export class TicketPaymentsSplitCpComponent {
  /** The unit of what points have paid; "auto" is decided by the refunds. */
  readonly quotationMode = input<QuotationMode>('default');
  readonly expose = input<'payment' | 'refund' | 'all'>('payment');
  readonly ticket = input<Ticket | null>(null);

  protected readonly currency = Currency;
  protected readonly paymentRecap = computed(() => {
    const ticket = this.ticket();
    return ticket ? this.parseVM(ticket) : [];
  });
  protected readonly isRecapVisible = computed(() => this.paymentRecap().length > 0);

  parseVM(ticket: Ticket): PaymentSplitRow[] {
    const booking = new BookingStateHelper(ticket.getBookingSource);
    const status = booking.parsePaymentStatus();
    const inEuro = this.applyQuotationEurRule(this.quotationMode(), status);
    const expose = this.expose();
    return [
      ...(expose === 'refund' ? [] : this.parseVM_payments(status.payments.authorized, inEuro, booking)),
      ...(expose === 'payment' ? [] : this.parseVM_refunds(status.refunds.authorized, inEuro)),
    ];
  }

  applyQuotationEurRule(mode: QuotationMode, { refunds }: PaymentStatusRecap): boolean {
    if (mode === 'auto') return this.expose() !== 'payment' && refunds.authorized.some(isCashAndPoints);
    return mode === 'eur';
  }

  parseVM_payments(
    payments: readonly BookingPayment[],
    inEuro: boolean,
    booking: BookingStateHelper,
  ): PaymentSplitRow[] {
    const inPoints = payments.filter(isCashAndPoints);
    if (inPoints.length === 0) return [];
    const unit = inEuro ? 'eur' : 'points';
    const amount =
      CashAndPointsHelper.GetAmountsRecapFromPaymentNode(inPoints)[unit] +
      CashAndPointsHelper.GetAmountsRecapFromFeeChargesNode(booking.parseFeesRecap(POINT_FEES))[unit];
    return [
      { isCP: true, labelKey: 'BOOKING.PAYMENT.CP_USED_POINT', amount, currencySymbol: inEuro ? '€' : 'pt' },
      {
        isCP: false,
        labelKey: 'BOOKING.PAYMENT.CP_PAYED_IN_EURO',
        amount: sumUpEuro(payments),
        currencySymbol: '€',
      },
    ];
  }

  parseVM_refunds(refunds: readonly BookingPayment[], inEuro: boolean): PaymentSplitRow[] {
    const inPoints = refunds.filter(isCashAndPoints);
    if (inPoints.length === 0) return [];
    const amount = CashAndPointsHelper.GetAmountsRecapFromPaymentNode(inPoints)[inEuro ? 'eur' : 'points'];
    const rest = sumUpEuro(refunds);
    const points: PaymentSplitRow = {
      isCP: true,
      labelKey: 'BOOKING.PAYMENT.CP_REFUNDED_POINT',
      amount,
      currencySymbol: inEuro ? '€' : 'pt',
    };
    if (rest === 0) return [points];
    return [
      points,
      { isCP: false, labelKey: 'BOOKING.PAYMENT.CP_REFUNDED_IN_EURO', amount: rest, currencySymbol: '€' },
    ];
  }
}
