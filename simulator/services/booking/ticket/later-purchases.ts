import type {
  ManageLoungeAnswer,
  ManageLoungeBody,
  ManageUpgradeAnswer,
  ManageUpgradeBody,
} from '../../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../../src/models/api/error-code';
import { FeeCode } from '../../../../src/models/booking/charges/fee-code';
import { LoungeCostType, UpgradeCostType } from '../../../../src/models/ticket/ancillary-offers';
import { LATER_UPGRADE, LOUNGE, loungeCodesOf } from '../../../data/booking/ancillaries';
import type { MeansOfPayment } from '../../../data/booking/prices';
import { BackEndFailure } from '../../../frame/back-end-failure';
import type { Context, Manager } from '../../../frame/operations';
import { chargeEach } from '../ancillaries';
import { toBooking } from '../booking-answer';
import type { BookedTrip, BookingFile, Charge } from '../booking-file';
import { heldBooking, holdAfresh, momentOf } from '../booking-file';
import { toWire } from '../payment/ledger';
import { seatEverybody } from '../seats';
import { offerLater } from './later-offers';
import { findTicket } from './tickets';

/** Upgrades and lounges that are bought for a finished ticket. */

const refuse = () => new BackEndFailure(ErrorCode.InvalidPromotionRequest);

/** Loads the ticket afresh with the addition, to be paid in euro or in points. */
function add(change: (ticket: BookingFile) => BookingFile, pnr: string, currency: MeansOfPayment, context: Context) {
  const { operator, session } = context;
  if (currency === 'LYP' && !session.account.agent) throw new BackEndFailure(ErrorCode.FareNotApplicableToCurrentUser);
  const ticket = findTicket(operator, pnr);
  const held = holdAfresh(change(ticket), { ticket, quotedIn: currency });
  session.state.set(heldBooking, held);
  return toBooking(held, operator);
}

const chargeInPoints = (charges: readonly Charge[]): Charge[] =>
  charges.map((charge) => ({ ...charge, currency: 'LYP' }));

export const laterPurchaseOperations = {
  ManageUpgrade: (body: ManageUpgradeBody, context: Context): ManageUpgradeAnswer => {
    const { operator } = context;
    const isInPoints = body.CostType === UpgradeCostType.AutomaticLoyalty;

    const isOffered = (ticket: BookingFile, trip: BookedTrip) =>
      offerLater(ticket, trip, operator)?.UpgradeEligibleData?.some(
        (offer) =>
          offer.SourceTrain === String(body.SourceTrain) &&
          offer.ClassOfService === body.ClassOfService &&
          offer.CostType === body.CostType &&
          (isInPoints ? offer.LoyaltyPrice : offer.Cost) === Number(body.Cost),
      );
    const upgrade = (ticket: BookingFile): BookingFile => {
      const trip = ticket.trips.find((candidate) => isOffered(ticket, candidate));
      if (!trip) throw refuse();
      const added = chargeEach(ticket.passengers, trip.rides[0], {
        code: isInPoints ? FeeCode.UPGRADE_LYP : FeeCode.UPGRADE,
        created: momentOf(operator, ticket),
        amountOf: () => (isInPoints ? LATER_UPGRADE.points : LATER_UPGRADE.price),
      });
      const better = { ...trip, fare: { ...trip.fare, upgrade: body.ClassOfService } };
      return seatEverybody(operator, {
        ...ticket,
        trips: ticket.trips.map((other) => (other === trip ? better : other)),
        seats: ticket.seats.filter(({ ride }) => !trip.rides.some(({ key }) => key === ride)),
        charges: [...ticket.charges, ...(isInPoints ? chargeInPoints(added) : added)],
      });
    };
    const booking = add(upgrade, body.PNR, isInPoints ? 'LYP' : 'EUR', context);
    const CostUpgradeForPax = isInPoints ? LATER_UPGRADE.points : toWire(LATER_UPGRADE.price, 'EUR');
    return { Booking: { ...booking, CostUpgradeForPax } };
  },

  ManageLounge: (body: ManageLoungeBody, context: Context): ManageLoungeAnswer => {
    const { operator } = context;
    const isInPoints = body.CostType === LoungeCostType.AutomaticLoyalty;

    const addLounge = (ticket: BookingFile, station: string): BookingFile => {
      const trip = ticket.trips.find((candidate) =>
        offerLater(ticket, candidate, operator)?.LoungeEligibleData?.some(
          (offer) => offer.DepartureStation === station && offer.CostType === body.CostType,
        ),
      );
      const codes = loungeCodesOf(station);
      if (!trip || !codes) throw refuse();
      const added = chargeEach(ticket.passengers, trip.rides[0], {
        code: isInPoints ? FeeCode.LOUNGE_LYP : codes.paid,
        created: momentOf(operator, ticket),
        amountOf: () => (isInPoints ? LOUNGE.points : LOUNGE.price),
      });
      return { ...ticket, charges: [...ticket.charges, ...(isInPoints ? chargeInPoints(added) : added)] };
    };
    const currency = isInPoints ? 'LYP' : 'EUR';
    const addAll = (ticket: BookingFile) => body.DepartureStation.reduce(addLounge, ticket);
    const booking = add(addAll, body.PNR, currency, context);
    const CostForPax = body.DepartureStation.map((DepartureStation) => ({
      CurrencyCode: currency,
      Cost: isInPoints ? LOUNGE.points : toWire(LOUNGE.price, 'EUR'),
      DepartureStation,
    }));
    return { Booking: { ...booking, CostForPax } };
  },
} satisfies Manager;
