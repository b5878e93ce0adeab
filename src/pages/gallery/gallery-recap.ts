import { Component } from '@angular/core';
import { PaymentRecap } from '~/components/booking/payment/recap/payment-recap';
import { PaymentStatus } from '~/components/booking/payment/recap/payment-status';
import type { BookingPayment } from '~/models/api/booking-records';
import { SessionIntent } from '~/models/booking/booking-identity';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { BookingPaymentStatus, PaymentCode } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import { createTicket, createTicketJourney } from '~/testing/booking-fixtures';
import { busJourney, createHeldCart, loungeCharge, outboundJourney } from '~/testing/held-carts';

const voucher = {
  PaymentID: 1,
  PaymentMethodCode: PaymentCode.Voucher,
  QuotedAmount: 50,
  BookingPaymentStatus: BookingPaymentStatus.Approved,
} as BookingPayment;
const ticket = createTicket({
  journeyOut: createTicketJourney(outboundJourney),
  journeyIn: createTicketJourney(busJourney),
  totalCost: 120,
  getFeesRecap: () => ({ fees: [], total: 0, totalBySide: {}, currency: Currency.Euro }),
  getPaymentsId: () => [],
});
const only = (...sellKeys: string[]) => ({ sellKeys, targetSides: [] });
const lock = { priceForPax: 3, priceForBooking: 6 } as FareLockChoice;

/** What the payment page tells of a booking, in each kind of session. */
@Component({
  selector: 'gallery-recap',
  imports: [PaymentRecap, PaymentStatus],
  template: `
    <h2 class="tv-section-title">Payment</h2>
    @for (cart of carts; track $index) {
      <payment-recap [cart]="cart" />
    }
    <payment-status kind="points" [rows]="rows" />
  `,
})
export class GalleryRecap {
  protected readonly carts = [
    createHeldCart({ charges: [loungeCharge] }),
    createHeldCart({
      journeys: [outboundJourney, busJourney],
      booking: { BookingSum: { TotalCost: 1189.7, BalanceDue: 1139.7 }, Payments: [voucher] },
    }),
    createHeldCart({
      journeys: [outboundJourney, busJourney],
      identity: { intent: SessionIntent.EditJourney, asset: ticket, assetParams: only('IN') },
    }),
    createHeldCart({ identity: { intent: SessionIntent.CancelAndRefund, asset: ticket, assetParams: only('OUT') } }),
    createHeldCart().with({ fareLockChoice: lock }),
  ];
  protected readonly rows = [
    { descrKey: 'BOOKING.PAYMENT.LOYALTY_STATUS.totalCurrent', value: 12500 },
    { descrKey: 'BOOKING.PAYMENT.LOYALTY_STATUS.spent', value: 4500 },
    { descrKey: 'BOOKING.PAYMENT.LOYALTY_STATUS.totalUpdated', value: 8000 },
  ];
}
