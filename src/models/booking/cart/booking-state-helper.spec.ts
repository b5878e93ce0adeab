import type { Booking, BookingPayment, ServiceCharge } from '~/models/api/booking-records';
import { JourneySide } from '~/models/reference/journey-enums';
import { atItalyTime, createBooking, createFare, createFee, createJourney } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { BookingStateHelper } from './booking-state-helper';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { BookingPaymentStatus } from '~/models/booking/payment/payment-enums';

const createHelper = (booking: Booking) => new BookingStateHelper({ Booking: booking });
const charge = (
  ChargeCode: string,
  amount: Partial<ServiceCharge>,
  type = ChargeType.ServiceCharge,
): ServiceCharge => ({
  ChargeType: type,
  ChargeCode,
  ...amount,
});

const yesterday = atItalyTime('2026-06-01 10:00');
const today = atItalyTime('2026-06-02 10:00');

describe('The fees of a booking', () => {
  const promoted = createFare('F1', { promotionDiscount: 10.1 });
  const booking = createBooking(
    [createJourney('OUT', ['RMT', 'MC_'], promoted), createJourney('IN', ['MC_', 'RMT'])],
    {},
    [
      [
        createFee('RMTMC_', yesterday, charge(FeeCode.REFUND_OPTION_OUTBOUND, { Amount: 2.3 })),
        createFee('mc_rmt', yesterday, charge(FeeCode.REFUND_OPTION_INBOUND, { Amount: 1.1 })),
      ],
      [
        createFee('RMTMC_', today, charge(FeeCode.REFUND_OPTION_OUTBOUND, { Amount: 2.3 })),
        createFee('RMTMC_', today, charge(FeeCode.LOUNGE_LYP, { AmountLoyalty: 300 })),
      ],
    ],
  );
  const helper = createHelper(booking);

  it('are summed up by code and by side, discounts of all passengers taken off', () => {
    const recap = helper.parseFeesRecap(BookingStateHelper.ChargesForRefundOpt, [ChargeType.PromotionDiscount]);
    expect(recap).toEqual({
      fees: [
        charge(FeeCode.REFUND_OPTION_OUTBOUND, { Amount: 5.7 }),
        charge('SUMMER', { Amount: -20.2 }, ChargeType.PromotionDiscount),
      ],
      total: -14.5,
      totalBySide: { outbound: -15.6, inbound: 1.1 },
      currency: 'EUR',
    });
    expect(booking.Journeys?.[0].Segments[0].Fare?.PaxFares?.[0].BookingServiceCharges?.[0].Amount).toBe(10.1);
  });

  it('are added up also where amounts are told as texts, and one fee has no charges', () => {
    const fee = (Amount: string) => charge(FeeCode.DELETE_JOURNEY, { Amount: Amount as unknown as number });
    const nothing = { ...createFee('RMTMC_', today), BookingServiceCharges: null };
    const fees = [createFee('RMTMC_', today, fee('7.50')), createFee('MC_RMT', today, fee('2.50')), nothing];
    const recap = createHelper(createBooking([createJourney('OUT', ['RMT', 'MC_'])], {}, [fees])).parseFeesRecap();
    expect(recap).toMatchObject({ fees: [{ Amount: 10 }], total: 10 });
  });

  it('are all taken when no codes are given, in the currency of the last one', () => {
    expect(helper.parseFeesRecap()).toMatchObject({ total: 305.7, currency: 'LYP' });
    expect(new BookingStateHelper().parseFeesRecap()).toMatchObject({ fees: [], total: 0, currency: 'EUR' });
  });

  it('keep their codes apart on request, and bear a code that is charged in euro and in points', () => {
    const charges = helper.getPassengersCharges(BookingStateHelper.ChargesForRefundOpt);
    expect(helper.reduceChargesByCode(charges, true).fees).toHaveLength(2);

    const mixed = [charge('UPG', { Amount: 10 }), charge('UPG', { AmountLoyalty: 50 }), charge('UPG', {})];
    const { fees } = helper.reduceChargesByCode(mixed.map((fee) => ({ ...fee, side: JourneySide.Outbound })));
    expect(fees).toEqual([charge('UPG', { Amount: 10, AmountLoyalty: 50 })]);
  });

  it.each([
    ['RMTMC_', 'outbound'],
    ['20260610 TI 9900 rmtmc_', 'outbound'],
    ['20260610 TI 9901 MC_RMT', 'inbound'],
    ['', 'notSideRelated'],
    [null, 'notSideRelated'],
  ])('belong to the side of their train: "%s"', (reference, side) => {
    expect(helper.getJourneySideByTrainReference(reference)).toBe(side);
    expect(new BookingStateHelper().getJourneySideByTrainReference(reference)).toBe('notSideRelated');
  });
});

describeInEveryZone('Fees since the last change of a ticket', () => {
  it('are told to the minute, also in the hour that repeats when summer time ends', () => {
    const changedAt = new Date('2026-10-25T02:50+02:00');
    const fees = ['02:49+02:00', '02:50+02:00', '02:10+01:00'].map((time) =>
      createFee('RMTMC_', `/Date(${Date.parse(`2026-10-25T${time}`)}+0000)/`, charge('CHG', { Amount: 1 })),
    );
    const helper = createHelper(createBooking([createJourney('OUT', ['RMT', 'MC_'])], {}, [fees]));
    expect(helper.getPassengersCharges([], changedAt)).toHaveLength(2);
  });
});

describe('The payments of a booking', () => {
  const pay = (PaymentID: number, QuotedAmount: number, status: BookingPaymentStatus, PaymentMethodCode = 'V3') =>
    ({ PaymentID, QuotedAmount, PaymentMethodCode, BookingPaymentStatus: status }) as BookingPayment;
  const { New, Pending, Approved, Declined, PendingCustomerAction } = BookingPaymentStatus;
  const helper = createHelper(
    createBooking([], {
      Payments: [
        pay(1, 30, Approved),
        pay(2, 5, Pending, 'VA'),
        pay(3, 5, New),
        pay(4, 9, Declined),
        pay(5, 9, PendingCustomerAction),
        pay(6, 0, Approved),
        pay(7, -10, Approved),
        pay(8, -10, Pending),
        pay(9, -2.5, Approved, 'VA'),
      ],
    }),
  );
  const ids = (payments: readonly BookingPayment[]) => payments.map(({ PaymentID }) => PaymentID);

  it('are sorted by sign and status', () => {
    const { payments, refunds } = helper.parsePaymentStatus();
    expect([payments.authorized, payments.pending, payments.failed].map(ids)).toEqual([[1], [2, 3], [4, 5]]);
    expect([refunds.authorized, refunds.failed].map(ids)).toEqual([[7, 9], [8]]);
    expect(ids(helper.getRefundByCode('VA'))).toEqual([9]);
  });

  it('include what was left of vouchers, as positive amounts', () => {
    expect(helper.parseAdjustmentsPayments()).toMatchObject({ total: 7.5, pendingTotal: 5 });
    expect(helper.nodePayments?.at(-1)?.QuotedAmount).toBe(-2.5);
  });
});

describe('BookingStateHelper', () => {
  it('keeps the totals of a hold over those of a later reading', () => {
    const held = createBooking([], { BookingSum: { BalanceDue: 60, TotalCost: 60 } });
    const read = createBooking([], { BookingSum: { BalanceDue: 0, TotalCost: 0 } });
    const helper = createHelper(held);

    helper.setState({ Booking: read }, 'maintain');
    expect(helper.nodeBookingSum?.BalanceDue).toBe(60);
    expect(read.BookingSum.BalanceDue).toBe(0);
    helper.setState({ Booking: read }, 'update');
    expect(helper.nodeBookingSum?.BalanceDue).toBe(0);
  });

  it('counts no fare for infants', () => {
    const fare = createFare('F', { prices: { ADT: 50, INF: 10 } });
    expect(new BookingStateHelper().getAmountTotalOfJourneyFare(fare, { ...ONE_ADULT, infant: 1 })).toBe(50);
  });
});
