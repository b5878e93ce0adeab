import type {
  Booking,
  BookingPassenger,
  BookingPayment,
  Journey,
  PassengerFee,
  PaymentField,
  Segment,
} from '../../../src/models/api/booking-records';
import { FeeCode } from '../../../src/models/booking/charges/fee-code';
import { BOATS, loungeCodesOf, PARTNER_PAGE } from '../../data/booking/ancillaries';
import { wireDate } from '../../frame/clock';
import type { Context } from '../../frame/operations';
import type { Operator } from '../../frame/operator';
import { findCarnet } from '../shop/carnet-store';
import { hasCharge, hasRefundOption, isAncillary } from './ancillaries';
import { boatsFrom } from './boats';
import type { BookedTrip, BookingFile, Charge, HeldBooking, Payment } from './booking-file';
import { summarize, toWire } from './payment/ledger';
import { hasSeatChange } from './seats';
import { offerLater } from './ticket/later-offers';
import { allows } from './ticket/ticket-changes';
import { toFare, toLockChoice, toSegment } from './trip-answer';

/** How a booking is told to the app. */

const amountOf = ({ amount, currency }: Charge) =>
  currency === 'LYP' ? { AmountLoyalty: amount } : { Amount: toWire(amount, currency) };

function toSegments(file: BookingFile, trip: BookedTrip, { operator }: Context): Segment[] {
  const isAhead = trip.rides[0].departure >= operator.clock.now().getTime();
  const types = file.passengers.map(({ type }) => type);
  const fare = toFare(trip.fare, types);
  return trip.rides.map((ride) => ({
    ...toSegment(ride),
    Fare: { ...fare, ClassOfService: trip.fare.upgrade ?? fare.ClassOfService },
    International: false,
    AvailableSSRs: boatsFrom(ride).map((SSRCode) => ({ SSRCode })),
    PaxSSRs: file.charges
      .filter((charge) => charge.ride.key === ride.key && isAncillary(charge))
      .map((charge) => ({
        FeeCode: charge.code,
        PassengerNumber: charge.passenger,
        Amount: toWire(charge.amount, charge.currency),
      })),
    PaxSeats: file.seats
      .filter((seat) => seat.ride === ride.key)
      .map(({ passenger, coach, seat, from, to }) => ({
        PassengerNumber: passenger,
        CompartmentDesignator: coach,
        UnitDesignator: seat,
        IsMultiLegSeat: from !== ride.from || to !== ride.to,
        DepartureStation: from,
        ArrivalStation: to,
      })),
    AllowModify: isAhead && allows(trip, 'ChangeFee'),
    AllowCancel: isAhead && (allows(trip, 'RefundFee') || hasRefundOption(file, trip)),
    UntilMinModify: 0,
    UntilMinCancel: 0,
  }));
}

const toJourney = (file: BookingFile, trip: BookedTrip, context: Context): Journey => ({
  JourneySellKey: trip.key,
  Segments: toSegments(file, trip, context),
  JourneySpecialOperation: offerLater(file, trip, context),
  ...(file.pnr && { QrCodeData: `${file.pnr} ${trip.key}` }),
});

/** A lounge is the same service whatever pays it. */
const serviceOf = ({ code, ride }: Charge) => (code === FeeCode.LOUNGE_LYP ? loungeCodesOf(ride.from)?.paid : code);

/** The last word leads the app from a fee to the train, and so to the side. */
const toFee = (charge: Charge): PassengerFee => ({
  FeeCode: charge.code,
  ...(isAncillary(charge) && { SSRCode: serviceOf(charge) }),
  TrainReference: `${charge.ride.number} ${charge.ride.from}${charge.ride.to}`,
  CreatedDate: wireDate(charge.created),
  BookingServiceCharges: [
    { ChargeType: charge.type, ChargeCode: charge.code, ChargeDetail: charge.detail ?? '', ...amountOf(charge) },
  ],
});

const toPassengers = ({ passengers, charges }: BookingFile): BookingPassenger[] =>
  passengers.map((passenger, PassengerNumber) => ({
    PassengerNumber,
    PaxType: passenger.type,
    FirstName: passenger.firstName,
    LastName: passenger.lastName,
    CustomerNumber: passenger.customerNumber,
    EmailAddress: passenger.email,
    Phone: passenger.phone,
    ...(passenger.hasInfant && { PassengerInfants: [{ FirstName: 'INFANT_NAME', LastName: 'INFANT_SURNAME' }] }),
    PassengerFees: charges.filter((charge) => charge.passenger === PassengerNumber).map(toFee),
  }));

function nameCarnet({ account }: Payment, operator: Operator): PaymentField[] {
  const partner = findCarnet(operator, account)?.partner;
  return [
    { FieldName: 'ASSETID', FieldValue: account },
    ...(partner ? [{ FieldName: 'PartnerHolderID', FieldValue: partner.id }] : []),
  ];
}

export const toPayment = (payment: Payment, operator: Operator): BookingPayment => ({
  PaymentID: payment.id,
  ...(payment.parentId !== undefined && { ParentPaymentId: payment.parentId }),
  PaymentMethodCode: payment.code,
  PaymentAccountType: payment.accountType,
  QuotedAmount: toWire(payment.amount, payment.currency),
  QuotedCurrencyCode: payment.currency,
  BookingPaymentStatus: payment.status,
  PaymentFields: [
    ...(payment.points === undefined ? [] : [{ FieldName: 'POINTS', FieldValue: String(payment.points) }]),
    ...(payment.currency === 'CRN' ? nameCarnet(payment, operator) : []),
  ],
});

const hasPartner = (file: BookingFile) =>
  file.specialTypes.includes('whitelabel') || file.trips.some((trip) => hasCharge(file, Object.keys(BOATS), trip));

export function toBooking(held: HeldBooking, context: Context): Booking {
  const { file } = held;
  const now = context.operator.clock.now().getTime();
  const [first] = file.passengers;
  return {
    PNR: file.pnr,
    CreatedDate: wireDate(file.created),
    ModifiedDate: wireDate(file.modified),
    CurrencyCode: file.trips[0]?.fare.basis.kind.currency ?? 'EUR',
    IsClosedBooking: file.trips.every(({ rides }) => rides[rides.length - 1].arrival < now),
    ExternalPartnerUrl: hasPartner(file) ? context.origin + PARTNER_PAGE : null,
    BookingSpecialType: [...file.specialTypes, ...(hasSeatChange(file) ? ['multilegseat'] : [])],
    BookingContact: { FirstName: first.firstName, LastName: first.lastName },
    FareLockInfoData: file.lock && !file.lock.isConfirmed ? toLockChoice(file.lock) : null,
    BookingSum: summarize(held),
    Journeys: file.trips.length > 0 ? file.trips.map((trip) => toJourney(file, trip, context)) : null,
    Passengers: toPassengers(file),
    Payments: file.payments.map((payment) => toPayment(payment, context.operator)),
  };
}
