import type { GetAvailableTrainsBody } from '../../../src/models/api/composed-messages';
import type { GetAvailableTrainsAnswer } from '../../../src/models/api/booking-messages';
import type {
  Fare,
  FareBasisRestrictionRules,
  FareLockInfoData,
  Journey,
  Segment,
} from '../../../src/models/api/booking-records';
import { JourneyStatus } from '../../../src/models/api/booking-records';
import { ErrorCode } from '../../../src/models/api/error-code';
import type { AgentMessage } from '../../../src/models/api/session-messages';
import { PaxType } from '../../../src/models/booking/passengers/pax-type';
import { dogFeeOf, LEAVE_NOW_PRICE } from '../../data/booking/ancillaries';
import type { OfferedFare, SaleTerms } from '../../data/booking/fares-on-sale';
import { findFares, kindOf, RESTRICTED_KINDS, STAFF_KINDS } from '../../data/booking/fares-on-sale';
import { isLockable, LOCK_OFFER, lockChoices } from '../../data/booking/price-locks';
import type { MeansOfPayment } from '../../data/booking/prices';
import type { PromoRefusal, Reduction } from '../../data/booking/promotions';
import { judgePromotion } from '../../data/booking/promotions';
import type { TrafficSettings, Trip } from '../../data/booking/timetable';
import { findTrips, isKnownStation } from '../../data/booking/timetable';
import { SEA_CONNECTIONS } from '../../data/content-documents';
import { FARE_BASES } from '../../data/fare-catalogue';
import { BackEndFailure } from '../../frame/back-end-failure';
import { dayOf, isSameDay } from '../../frame/clock';
import type { Context, Manager } from '../../frame/operations';
import { trafficSettings } from '../traffic';
import { meetsBoat } from './boats';
import type { BookedTrip } from './booking-file';
import { heldBooking, heldBy } from './booking-file';
import { toWire } from './payment/ledger';
import { checkParty, hasSpecialFare, moveTo } from './selling';
import { isWithinReach } from './ticket/ticket-changes';
import { toFare, toLockChoice, toSegment } from './trip-answer';

type Search = GetAvailableTrainsBody['GetAvailableTrains'];

interface Side {
  readonly from: string;
  readonly to: string;
  readonly start: number;
  readonly end: number;
  readonly productClass: string | null;
  /** What a search for another time or an earlier train may move. */
  readonly change: { readonly kind: 'time' | 'leaveNow'; readonly ticket: BookedTrip } | null;
}

function readDate(text: string | null): number {
  const milliseconds = /-?\d+/.exec(text ?? '')?.[0];
  if (milliseconds === undefined) throw new BackEndFailure(ErrorCode.DateTimeNotValid);
  return Number(milliseconds);
}

function readPassengers(search: Search): PaxType[] {
  const counts: [PaxType, number][] = [
    [PaxType.Adult, search.AdultNumber],
    [PaxType.Senior, search.SeniorNumber],
    [PaxType.Young, search.YoungNumber],
    [PaxType.Child, search.ChildNumber],
  ];
  const passengers = counts.flatMap(([type, count]) => Array.from({ length: count }, () => type));
  checkParty(passengers);
  return passengers;
}

function findChange(search: Search, index: number, { session }: Context): Side['change'] {
  const { ChangeTimeJourneyDirection, LeaveNowJourneyDirection } = search.JourneySpecialOperation ?? {};
  const kind = [
    ChangeTimeJourneyDirection === index + 1 && ('time' as const),
    LeaveNowJourneyDirection === index + 1 && ('leaveNow' as const),
  ].find((candidate) => candidate !== false);
  if (!kind) return null;
  const ticket = heldBy(session).ticket?.trips[index];
  if (!ticket) throw new BackEndFailure(ErrorCode.BookingNotFound);
  return { kind, ticket };
}

function readSides(search: Search, context: Context): Side[] {
  const { DepartureStation, ArrivalStation } = search;
  if (![DepartureStation, ArrivalStation].every(isKnownStation))
    throw new BackEndFailure(ErrorCode.DataNotRecognized, undefined, 'A station is not on sale here');
  const out: Side = {
    from: DepartureStation,
    to: ArrivalStation,
    start: readDate(search.IntervalStartDateTime),
    end: readDate(search.IntervalEndDateTime),
    productClass: search.ProductClass,
    change: findChange(search, 0, context),
  };
  if (!search.RoundTrip) return [out];
  const back: Side = {
    from: ArrivalStation,
    to: DepartureStation,
    start: readDate(search.RoundTripIntervalStartDateTime),
    end: readDate(search.RoundTripIntervalEndDateTime),
    productClass: search.RoundtripProductClass,
    change: findChange(search, 1, context),
  };
  return [out, back];
}

/** The promotion made for the customer comes first, then the code that was typed. */
function judge(search: Search, customer: AgentMessage | null, passengers: number): Reduction | PromoRefusal | null {
  const personal = search.AgentPromotion?.AgentPromotionId;
  const judgement = personal ? judgePromotion(personal, customer, passengers) : null;
  if (judgement && 'percent' in judgement) return judgement;
  return search.Promocode ? judgePromotion(search.Promocode, customer, passengers) : null;
}

/** Staff fares are for employees, and for the journeys that they have booked with them. */
function findStaffOffer({ AgentPromotion }: Search, { session }: Context): number | null {
  const offer = AgentPromotion?.EmployeeOffersType ?? null;
  if (offer === null) return null;
  const isTheirs = session.account.agent?.EmployeeOffers?.some(({ OfferType }) => OfferType === offer);
  const isOnTicket = session.state
    .of(heldBooking)
    ?.ticket?.trips.some(({ fare }) => kindOf(fare.basis) === STAFF_KINDS[offer]);
  if (!isTheirs && !isOnTicket) throw new BackEndFailure(ErrorCode.FareNotApplicableToCurrentUser);
  return offer;
}

/** A full train with a suspended leg does not run at all. */
function toSegments({ rides, plan }: Trip, Fares: Fare[]): Segment[] {
  const ends = [rides[0].from, rides[rides.length - 1].to];
  const LegSSRs = SEA_CONNECTIONS.filter(({ stationHub }) => ends.includes(stationHub)).map((port) => ({
    SSRCode: port.ssrForAvailability,
    SSRAvailability: meetsBoat({ rides }) ? 40 : 0,
  }));
  const LegStatus = plan.suspended ? JourneyStatus.Suspended : JourneyStatus.Normal;
  return rides.map(toSegment).map((segment, index) => ({
    ...segment,
    Legs: segment.Legs.map((leg, position) => ({
      ...leg,
      LegStatus,
      ...(index === 0 && position === 0 && LegSSRs.length > 0 && { LegSSRs }),
    })),
    // Fares are for the whole journey: the app reads them from its first train.
    Fares: index === 0 ? Fares : [],
  }));
}

interface Market {
  readonly search: Search;
  readonly terms: SaleTerms;
  readonly now: number;
  readonly traffic: TrafficSettings;
}

/** The fares on sale, or the ticket's own where it only moves to another train. */
function findOffers(trip: Trip, { change, productClass }: Side, { search, terms }: Market): OfferedFare[] {
  if (change) return trip.plan.full ? [] : [{ ...moveTo(trip, change.ticket).fare, seatsLeft: 0 }];
  const withDog = search.AncillaryService?.PetService === true;
  return findFares(trip, terms).filter(
    ({ basis }) =>
      (!productClass || basis.product === productClass) &&
      (!search.ProductName || basis.code === search.ProductName) &&
      (!withDog || dogFeeOf(basis.product)),
  );
}

function toJourneys(side: Side, market: Market): Journey[] {
  const { terms, now, traffic } = market;
  return (
    findTrips(side.from, side.to, dayOf(side.start), traffic)
      .filter(({ rides }) => rides[0].departure >= side.start && rides[0].departure <= side.end)
      // What has left can't be sold.
      .filter(({ rides }) => rides[0].departure > now)
      .filter((trip) => !side.change || isWithinReach(side.change.kind, side.change.ticket, trip))
      .map((trip) => {
        const fares = findOffers(trip, side, market).map((offer) => ({
          ...toFare(offer, terms.passengers),
          AvailableCount: offer.seatsLeft,
          FareLockIsAllowed: isLockable(kindOf(offer.basis), trip.rides[0].departure, now),
        }));
        return {
          JourneySellKey: trip.key,
          Segments: toSegments(trip, fares),
          JourneySpecialOperation:
            side.change?.kind === 'leaveNow' ? { LeaveNowPrice: toWire(LEAVE_NOW_PRICE, 'EUR') } : null,
        };
      })
  );
}

/** Each restricted fare goes only with its like on the way back. */
const RESTRICTIONS: FareBasisRestrictionRules = {
  FareBasisGroups: RESTRICTED_KINDS.map((kind) => ({
    FareBasis: FARE_BASES.filter((basis) => kindOf(basis) === kind).map(({ code }) => code),
  })),
};

function offerLocks(journeys: readonly Journey[], { now, terms }: Market): FareLockInfoData | null {
  const isOffered = journeys.some(({ Segments }) => Segments[0].Fares?.some((fare) => fare.FareLockIsAllowed));
  if (!isOffered || terms.currency !== 'EUR') return null;
  return {
    IdleTimeout: LOCK_OFFER.idle,
    DurationTimeout: LOCK_OFFER.duration,
    FareLockInfoChoiceData: lockChoices(now, terms.passengers.length).map(toLockChoice),
  };
}

export const searchOperations = {
  GetAvailableTrains: (body: GetAvailableTrainsBody, context: Context): GetAvailableTrainsAnswer => {
    const { GetAvailableTrains: search } = body;
    const { operator, session } = context;
    const customer = session.account.agent;
    const passengers = readPassengers(search);
    const sides = readSides(search, context);
    const judgement = judge(search, customer, passengers.length);
    const refusal = judgement && 'refusedWith' in judgement ? judgement : null;
    const market: Market = {
      search,
      now: operator.clock.now().getTime(),
      traffic: operator.state.of(trafficSettings),
      terms: {
        currency: (search.CurrencyCode ?? 'EUR') as MeansOfPayment,
        passengers,
        isDayReturn: sides.length === 2 && isSameDay(sides[0].start, sides[1].start),
        staffOffer: findStaffOffer(search, context),
        hasSpecialFare: hasSpecialFare(customer),
        reduction: judgement && 'percent' in judgement ? judgement : null,
      },
    };
    const markets = sides.map((side) => ({ DepartureStation: side.from, Journeys: toJourneys(side, market) }));
    return {
      Signature: operator.sessions.renew(session),
      JourneyDateMarkets: markets,
      FareBasisRestrictionRules: search.ShowFareBasisRestrictionRules ? RESTRICTIONS : null,
      FareLockInfoData: offerLocks(markets[0].Journeys, market),
      Warnings: refusal ? [new BackEndFailure(refusal.refusedWith, undefined, refusal.details).body] : null,
    };
  },
} satisfies Manager;
