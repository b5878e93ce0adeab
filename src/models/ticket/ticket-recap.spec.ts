import type { BookingPayment } from '~/models/api/booking-records';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import { BookingPaymentStatus, PaymentCode } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import { atItalyTime, createBooking, createFare, createFee, createJourney } from '~/testing/booking-fixtures';
import type { PayingCarnet } from './paying-carnet';
import { Ticket } from './ticket';
import { isCardRefunded, readCarnetRecap, readFeeLines, readTicketTotal } from './ticket-recap';

const { CONFIG_FOR_BUY_INTENT: config } = Ticket;

const feeOn = (day: string, ChargeCode: FeeCode, amounts: { Amount?: number; AmountLoyalty?: number }) =>
  createFee('RMTMC_', atItalyTime(`${day} 10:00`), { ChargeType: ChargeType.ServiceCharge, ChargeCode, ...amounts });

describe('What a ticket has cost', () => {
  it('names fees in the unit in which they were paid, and discounts without their sign', () => {
    const fees = [
      feeOn('2026-06-02', FeeCode.LOUNGE_ROMA_TERMINI, { Amount: 24, AmountLoyalty: 0 }),
      feeOn('2026-06-02', FeeCode.LOUNGE_LYP, { Amount: 20, AmountLoyalty: 900 }),
    ];
    const ownVoucher = createFee('RMTMC_', atItalyTime('2026-06-02 10:00'), {
      ChargeType: ChargeType.Discount,
      ChargeCode: 'VCH-2040',
      Amount: 10,
    });
    const fare = createFare('F', { prices: { ADT: 40 }, promotionDiscount: 5 });
    const Booking = createBooking([createJourney('OUT', ['RMT', 'MC_'], fare)], {}, [[...fees, ownVoucher]]);
    const ticket = new Ticket({ getBookingSource: { Booking }, journeyOut: {} as Ticket['journeyOut'] });
    const read = (promoAsGeneric: boolean) =>
      readFeeLines(ticket, { ...config, promoAsGeneric }).map(({ labelKey, name, price }) => [
        labelKey ?? name,
        price?.amount,
        price?.currency,
      ]);
    expect(read(true)).toEqual([
      [`BOOKING_FEES.${FeeCode.LOUNGE_ROMA_TERMINI}`, 24, Currency.Euro],
      [`BOOKING_FEES.${FeeCode.LOUNGE_LYP}`, 900, Currency.LoyaltyPoint],
      ['BOOKING.SEARCH.PROMOCODE_APPLIED', 5, Currency.Euro],
      ['TICKET.VOUCHER_APPLIED', 10, Currency.Euro],
    ]);
    expect(read(false).at(-2)?.[0]).toBe('SUMMER');
  });

  it('tells of a ticket that is gone only what its cancellation has cost', () => {
    const fees = [
      feeOn('2026-06-01', FeeCode.LOUNGE_ROMA_TERMINI, { Amount: 24 }),
      feeOn('2026-06-05', FeeCode.REFUND_OPTION_OUTBOUND, { Amount: 8 }),
    ];
    const asset = new Ticket({ modifiedAt: new Date('2026-06-03T12:00Z') });
    const ticket = new Ticket({ getBookingSource: { Booking: createBooking([], {}, [fees]) }, asset });
    const lines = readFeeLines(ticket, { ...config, excludeFees: [], showAsTotalDeleted: true });
    expect(lines.map(({ price }) => price?.amount)).toEqual([8]);
    const total = readTicketTotal(ticket, { ...config, showAsTotalDeleted: true });
    expect(total?.labelKey).toBe('TICKET.TOTAL_REFUND');
  });

  it.each([
    [PaymentCode.Visa3ds, -40, BookingPaymentStatus.Pending, true],
    [PaymentCode.Visa3ds, 40, BookingPaymentStatus.Approved, false],
    [PaymentCode.Visa3ds, -40, BookingPaymentStatus.Declined, false],
    [PaymentCode.Carnet, -1, BookingPaymentStatus.Approved, false],
    [PaymentCode.CreditShell, -40, BookingPaymentStatus.Approved, false],
  ])('knows whether a card gets something back: %s %i, state %i', (code, QuotedAmount, state, expected) => {
    const refund = { PaymentMethodCode: code, QuotedAmount, BookingPaymentStatus: state } as BookingPayment;
    const Booking = createBooking([], { Payments: [refund] });
    expect(isCardRefunded(new Ticket({ getBookingSource: { Booking } }))).toBe(expected);
  });

  it('counts the coupon that has just been taken, and gives a carnet ticket no total', () => {
    const asset = { carnetId: 'C1', couponsAvailable: 5, couponsTot: '10', startDate: new Date(2026, 5, 9) };
    const ticket = new Ticket({ currency: Currency.Carnet, asset: asset as PayingCarnet });
    expect(readCarnetRecap(ticket, config).map(({ value }) => value)).toEqual(['C1', '4/10', '09/06/2026']);
    expect(readCarnetRecap(new Ticket({ asset: asset as PayingCarnet }), config)).toEqual([]);
    expect(readTicketTotal(ticket, config)).toBeNull();
  });
});
