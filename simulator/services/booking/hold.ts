import type { HoldBookingBody, UpdatePassengersBody } from '../../../src/models/api/composed-messages';
import type {
  DeleteJourneyBody,
  GetBookingAnswer,
  GetBookingFromStateBody,
  HoldBookingAnswer,
  ManageSSRAnswer,
  ManageSSRBody,
  UpdatePassengersAnswer,
} from '../../../src/models/api/booking-messages';
import type { Booking } from '../../../src/models/api/booking-records';
import { ErrorCode } from '../../../src/models/api/error-code';
import { kindOf } from '../../data/booking/fares-on-sale';
import { isLockable, lockChoices } from '../../data/booking/price-locks';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context, Manager } from '../../frame/operations';
import { changeAncillaries, findSoldOut, losesAncillary, offerAncillaries, tellRefundOption } from './ancillaries';
import { addBoats, missesBoat } from './boats';
import { toBooking } from './booking-answer';
import type { BookedTrip, BookingFile, HeldBooking, PriceLock } from './booking-file';
import { heldBooking, heldBy, holdAfresh, keep, momentOf } from './booking-file';
import type { LoungeTerms } from './lounge-accesses';
import { findLoungeTerms } from './lounge-accesses';
import { isFreeLounge } from './loyalty-benefits';
import { readPassengers } from './passengers';
import { settle, summarize } from './payment/ledger';
import { hasSeatChange, seatEverybody, splitSeats } from './seats';
import { refuse, sellTrips } from './selling';
import { changeJourneys, deleteJourneys, renamePassengers } from './ticket/ticket-changes';

function lockPrice(body: HoldBookingBody, trips: readonly BookedTrip[], now: number): PriceLock | null {
  if (!body.RequestFareLock) return null;
  const areLockable = trips.every(({ fare, rides }) => isLockable(kindOf(fare.basis), rides[0].departure, now));
  const choice = lockChoices(now, body.Passengers.length).find(({ id }) => id === Number(body.RequestFareLockID));
  if (!areLockable || !choice) throw refuse('The price can not be locked');
  return { ...choice, isConfirmed: false };
}

function holdPurchase(body: HoldBookingBody, { operator, session }: Context): BookingFile {
  const isGift = body.JourneySpecialOperation?.IsLoyaltyGiftBooking === true;
  const passengers = readPassengers(operator, body.Passengers, { areNamed: !body.RequestAncillaryService, isGift });
  const trips = sellTrips(operator, body.Journeys, passengers, session.account.agent);
  const now = operator.clock.now().getTime();
  const isPaidInPoints = trips[0].fare.basis.kind.currency === 'LYP';
  return {
    pnr: '',
    created: now,
    modified: now,
    trips,
    passengers,
    seats: [],
    charges: [],
    payments: [],
    lock: lockPrice(body, trips, now),
    buyer: session.account.agent?.CustomerId ?? null,
    specialTypes: [...(isPaidInPoints ? ['loyaltybooking'] : []), ...(isGift ? ['LoyaltyGiftBooking'] : [])],
  };
}

/** Seats and whatever else is wanted beside the journeys. */
function complete(file: BookingFile, body: HoldBookingBody, { operator }: Context, terms: LoungeTerms): BookingFile {
  const changed = changeAncillaries(file, body.AncillaryService, momentOf(operator, file), terms);
  const seated = seatEverybody(operator, changed);
  const changesSeats = body.JourneySpecialOperation?.IsMultiLegSeat && file.passengers.length === 1;
  return settle(changesSeats ? splitSeats(seated) : seated);
}

const answerWith = (held: HeldBooking, context: Context, warnings: readonly ErrorCode[] = []): HoldBookingAnswer => ({
  Booking: toBooking(held, context),
  BookingSummary: { BookingSum: summarize(held) },
  Warnings: [
    ...(hasSeatChange(held.file) ? [ErrorCode.IsMultiLegActiveWarning] : []),
    ...(missesBoat(held.file) ? [ErrorCode.UnableToReassignSSR] : []),
    ...warnings,
  ].map((code) => new BackEndFailure(code).body),
});

/** What the app learns about the ancillaries of a journey: from a check all that is on offer, else what was bought. */
function tellAncillaries(file: BookingFile, trip: BookedTrip, body: HoldBookingBody, terms: LoungeTerms) {
  if (trip.fare.basis.kind.currency !== 'EUR') return {};
  if (body.RequestAncillaryService) {
    return {
      AncillaryService: offerAncillaries(file, trip, { terms, withDog: body.RequestPetAncillaryService }),
      BenefitStatus: terms.status,
      ...(terms.benefit && { LoyaltyBenefit: terms.benefit }),
    };
  }
  const usesBenefit = file.charges.some((charge) => charge.ride.key === trip.rides[0].key && isFreeLounge(charge));
  const AncillaryService = tellRefundOption(file, trip);
  return {
    ...(AncillaryService && { AncillaryService }),
    ...(usesBenefit && terms.benefit && { LoyaltyBenefit: terms.benefit }),
  };
}

/** Who books as a guest may join the loyalty programme on the way. */
const SIGN_UP: Pick<Booking, 'ExtraInfo'> = {
  ExtraInfo: { TirvoStarRegistrationRules: { PowerOn: true, PaxNumber: 0, InvitationCode: 'TIRVOAPP' } },
};

export const holdOperations = {
  /**
   * Begins a purchase anew, or changes the ticket that the session has loaded. Both drop what earlier holds of
   * the session have brought: payments, seats from the seat map and ancillaries. Whoever only asks for ancillaries
   * holds as well, for passengers without names.
   */
  HoldBooking: (body: HoldBookingBody, context: Context): HoldBookingAnswer => {
    const { operator, session } = context;
    const ticket = session.state.of(heldBooking)?.ticket ?? null;
    const basis = ticket ? changeJourneys(ticket, body, context) : holdPurchase(body, context);
    const terms = findLoungeTerms(basis.passengers.length, context);
    const file = complete(basis, body, context, terms);
    const quotedIn = ticket ? 'EUR' : file.trips[0].fare.basis.kind.currency;
    const held = holdAfresh(file, { ticket, quotedIn });
    session.state.set(heldBooking, held);

    const answer = answerWith(held, context, [
      ...(ticket && !missesBoat(file) && losesAncillary(basis, ticket) ? [ErrorCode.UnableToReassignSSR] : []),
      ...findSoldOut(file, body.AncillaryService),
    ]);
    const isAhead = ({ rides }: BookedTrip) => rides[0].departure > operator.clock.now().getTime();
    const Journeys = answer.Booking?.Journeys?.map((journey, index) => ({
      ...journey,
      ...(isAhead(file.trips[index]) && tellAncillaries(file, file.trips[index], body, terms)),
    }));
    const isGuestAsking = body.RequestAncillaryService && !session.account.agent;
    return {
      ...answer,
      Booking: answer.Booking && { ...answer.Booking, Journeys, ...(isGuestAsking && SIGN_UP) },
    };
  },

  ManageSSR: (body: ManageSSRBody, context: Context): ManageSSRAnswer => {
    const { file } = heldBy(context.session);
    return answerWith(
      keep(context.session, { file: addBoats(file, body.Segments, momentOf(context.operator, file)) }),
      context,
    );
  },

  UpdatePassengers: ({ Passengers }: UpdatePassengersBody, context: Context): UpdatePassengersAnswer => {
    const { operator, session } = context;
    const { file, ticket } = heldBy(session);
    const passengers = readPassengers(operator, Passengers, { areNamed: true });
    return answerWith(
      keep(session, { file: renamePassengers(file, ticket, passengers, momentOf(operator, file)) }),
      context,
    );
  },

  DeleteJourney: ({ Journeys }: DeleteJourneyBody, { operator, session }: Context) => {
    const { file, ticket } = heldBy(session);
    if (!ticket) throw refuse('Only journeys of a ticket can be cancelled');
    const keys = Journeys.map(({ JourneySellKey }) => JourneySellKey);
    keep(session, { file: deleteJourneys(file, keys, momentOf(operator, file)) });
  },

  GetBookingFromState: (_: GetBookingFromStateBody, context: Context): GetBookingAnswer => ({
    Booking: toBooking(heldBy(context.session), context),
  }),
} satisfies Manager;
