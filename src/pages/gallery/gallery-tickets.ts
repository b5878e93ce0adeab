import { Component } from '@angular/core';
import { ReseatingResultComponent } from '~/components/ticket/reseating-result/reseating-result';
import { TicketBodyComponent } from '~/components/ticket/ticket-body/ticket-body';
import { TicketCardComponent } from '~/components/ticket/ticket-card/ticket-card';
import { SeatChangeResult } from '~/models/api/operation-messages';
import type { BookingPayment, LoyaltyBenefitData, PassengerFee } from '~/models/api/booking-records';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { BookingPaymentStatus, PaymentCode } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import type { TicketDisplayConfig } from '~/models/ticket/ticket-display-config';
import { Ticket } from '~/models/ticket/ticket';
import { atItalyTime, createBooking, createFee } from '~/testing/booking-fixtures';
import { createBoughtTicket, createRide } from '~/testing/bought-tickets';

const today = new Date();
today.setHours(8, 10, 0, 0);
const later = new Date(today.getTime() + 3 * 86_400_000);

const out = createRide('OUT', ['RMT', 'MC_'], today, {
  LoyaltyBenefit: { Type: AncillaryKind.Upgrade, RemainingAvailability: 2 } as LoyaltyBenefitData,
});
const withLounge = { ...out, Segments: [{ ...out.Segments[0], PaxSSRs: [{ FeeCode: FeeCode.LOUNGE_ROMA_TERMINI }] }] };
const back = createRide('IN', ['MC_', 'VMS', 'CRT'], later);

const fee = (ChargeCode: string, Amount: number): PassengerFee =>
  createFee('RMTMC_', atItalyTime('2026-06-02 10:00'), { ChargeType: ChargeType.ServiceCharge, ChargeCode, Amount });
const fees = [fee(FeeCode.LOUNGE_ROMA_TERMINI, 24), fee(FeeCode.REFUND_OPTION_OUTBOUND, 13.5)];
const { Passengers } = createBooking([], {}, [fees]);

const pay = (code: PaymentCode, QuotedAmount: number, points?: string) =>
  ({
    PaymentMethodCode: code,
    QuotedAmount,
    QuotedCurrencyCode: Currency.Euro,
    BookingPaymentStatus: BookingPaymentStatus.Approved,
    PaymentFields: points ? [{ FieldName: 'POINTS', FieldValue: points }] : [],
  }) as BookingPayment;

const BookingSum = { TotalCost: 127.3, BalanceDue: 0 };
const extras = { canUpgrade_OUT: true, canChangeSeats_OUT: true, canLeaveNow_OUT: true, canCancelAll: true };

/** Tickets in full: each as one of the pages shows it. */
@Component({
  selector: 'gallery-tickets',
  imports: [ReseatingResultComponent, TicketBodyComponent, TicketCardComponent],
  template: `
    <h2 class="tv-section-title">Tickets in lists</h2>
    <ticket-card [source]="tickets[0].ticket" viewMode="nextJourney" [canShowRealTime]="true" />
    <ticket-card [source]="tickets[1].ticket" />
    <ticket-card [source]="tickets[3].ticket" [active]="false" />
    <ticket-card [source]="tickets[5].ticket" />
    <h2 class="tv-section-title">Tickets</h2>
    @for (one of tickets; track $index) {
      <ticket-body [model]="one.ticket" [configs]="one.config" />
      <hr />
    }
    @for (results of reseating; track $index) {
      <reseating-result [resultStatus]="results" />
    }
  `,
})
export class GalleryTickets {
  protected readonly tickets: { ticket: Ticket; config: Partial<TicketDisplayConfig> }[] = [
    { ticket: createBoughtTicket([withLounge], { BookingSum, Passengers }), config: extras },
    {
      ticket: createBoughtTicket([out, back], {
        BookingSum: { TotalCost: 217.1, BalanceDue: 0 },
        Passengers,
        Payments: [pay(PaymentCode.CashAndPoints, 40, '4000'), pay(PaymentCode.Visa, 177.1)],
      }),
      config: { ...extras, canEditJrn_IN: false, canChangeName: false },
    },
    {
      ticket: createBoughtTicket([out, back], { BookingSum, Passengers }),
      config: { ...Ticket.CONFIG_FOR_BUY_INTENT, excludeFees: [] },
    },
    {
      ticket: createBoughtTicket(
        [out],
        { BookingSum },
        { seaConnSSRInfo: { code: 'CAP', ssrToSell: 'ALI', connectionType: 'Hydrofoil' } as SeaConnectionInfo },
      ),
      config: {},
    },
    {
      ticket: createBoughtTicket([out], { BookingSum }, { fareLockInfoChoice: {} as FareLockChoice }),
      config: { showConfirmFareLockActions: true, showSeatNumber: false, canShowStandaloneTools: false },
    },
    {
      ticket: createBoughtTicket([], { BookingSum, Payments: [pay(PaymentCode.Visa, -127.3)] }),
      config: { showAsTotalDeleted: true, showEditActions: false },
    },
  ];
  protected readonly reseating = [
    [SeatChangeResult.Changed],
    [SeatChangeResult.Failed],
    [SeatChangeResult.Changed, SeatChangeResult.Failed],
  ];
}
