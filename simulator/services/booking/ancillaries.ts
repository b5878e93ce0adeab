import type { JourneyAncillaries } from '../../../src/models/api/booking-records';
import { ErrorCode } from '../../../src/models/api/error-code';
import { ChargeType, FeeCode } from '../../../src/models/booking/charges/fee-code';
import type { AncillaryService } from '../../../src/models/booking/hold/ancillary-service';
import { AncillaryOperation } from '../../../src/models/booking/hold/ancillary-service';
import { PaxType } from '../../../src/models/booking/passengers/pax-type';
import {
  BOATS,
  dogFeeOf,
  DOG_KIT,
  isDogFee,
  LOUNGE,
  loungeCodesOf,
  REFUND_OPTION,
  UPGRADED_PRODUCTS,
} from '../../data/booking/ancillaries';
import { findFares } from '../../data/booking/fares-on-sale';
import type { Ride, Trip } from '../../data/booking/timetable';
import { UPGRADES } from '../../data/content-documents';
import type { BookedTrip, BookingFile, Charge, Passenger } from './booking-file';
import type { LoungeTerms } from './lounge-accesses';
import { coversLounge, isIncluded } from './lounge-accesses';
import { fareOf, fareTotalOf, toCents, toWire } from './payment/ledger';
import { refuse } from './selling';

const { AddFree, Delete } = AncillaryOperation;

const NO_ANCILLARIES: readonly string[] = [
  FeeCode.SEAT_EX_KELVRA_CINEMA,
  FeeCode.EDIT_JOURNEY_INTEGRATION,
  FeeCode.EDIT_JOURNEY_PARTI_ORA,
  FeeCode.CHANGE_NAME,
  FeeCode.DELETE_JOURNEY,
];

/** A charge for each passenger whose amount is known. */
export function chargeEach(
  passengers: readonly Passenger[],
  ride: Ride,
  { code, created, amountOf }: { code: string; created: number; amountOf: (passenger: Passenger) => number },
): Charge[] {
  return passengers.map((passenger, number) => ({
    code,
    type: ChargeType.ServiceCharge,
    amount: amountOf(passenger),
    currency: 'EUR',
    passenger: number,
    ride,
    created,
  }));
}

export const chargeFirst = (ride: Ride, code: string, amount: number, created: number): Charge => ({
  code,
  type: ChargeType.ServiceCharge,
  amount,
  currency: 'EUR',
  passenger: 0,
  ride,
  created,
});

const without = (charges: readonly Charge[], codes: readonly string[], { rides }: BookedTrip): Charge[] =>
  charges.filter(({ code, ride }) => !codes.includes(code) || !rides.some(({ key }) => key === ride.key));

export const hasCharge = ({ charges }: Pick<BookingFile, 'charges'>, codes: readonly string[], { rides }: BookedTrip) =>
  charges.some(({ code, ride }) => codes.includes(code) && rides.some(({ key }) => key === ride.key));

const REFUND_OPTIONS: readonly string[] = [FeeCode.REFUND_OPTION_OUTBOUND, FeeCode.REFUND_OPTION_INBOUND];

export const hasRefundOption = (file: BookingFile, trip: BookedTrip): boolean => hasCharge(file, REFUND_OPTIONS, trip);

/** For each passenger alike, in steps of ten cents. */
const refundOptionPriceOf = (trip: BookedTrip, passengers: readonly Passenger[]) => {
  const share = (fareTotalOf(trip, passengers) * REFUND_OPTION.percentOfFare) / 100 / passengers.length;
  return Math.max(REFUND_OPTION.atLeast, Math.round(share / 10) * 10);
};

type Change = AncillaryOperation | undefined;

/** What is there already keeps the price at which it was bought. */
function apply(file: BookingFile, trip: BookedTrip, codes: readonly string[], change: Change, added: () => Charge[]) {
  if (change === undefined || (change !== Delete && hasCharge(file, codes, trip))) return file;
  return { ...file, charges: [...without(file.charges, codes, trip), ...(change === Delete ? [] : added())] };
}

const loungeChargesAt = (station: string): string[] => {
  const codes = loungeCodesOf(station);
  return codes ? [codes.paid, codes.free, FeeCode.LOUNGE_LYP] : [];
};

/** Where the customer's free accesses are enough, they are used. */
function changeLounges(
  file: BookingFile,
  { LoungeData }: AncillaryService,
  created: number,
  terms: LoungeTerms,
): BookingFile {
  return (LoungeData?.Lounges ?? []).reduce((result, { LoungeStation, Operation }) => {
    const trip = file.trips.find(({ rides }) => rides[0].from === LoungeStation);
    const codes = loungeCodesOf(LoungeStation);
    if (!trip || !codes) throw refuse(`No lounge in ${LoungeStation}`);
    if (Operation !== Delete && trip.plan.extrasRunOut) return result;
    const added = result.charges.filter((charge) => charge.created === created);
    const isFree = Operation === AddFree || (codes.free !== codes.paid && coversLounge(terms, added, file.passengers));
    const [code, price] = isFree ? [codes.free, 0] : [codes.paid, LOUNGE.price];
    return apply(result, trip, loungeChargesAt(LoungeStation), Operation, () =>
      chargeEach(file.passengers, trip.rides[0], { code, created, amountOf: () => price }),
    );
  }, file);
}

const findDogFee = ({ fare, plan }: BookedTrip) => (plan.noDogs ? undefined : dogFeeOf(fare.basis.product));

function changeDogs(file: BookingFile, { PetData }: AncillaryService, created: number): BookingFile {
  return (PetData?.Pets ?? []).reduce((result, { JourneySellKey, PetBase, PetMiniKit }) => {
    const trip = file.trips.find(({ key }) => key === JourneySellKey);
    const dog = trip && findDogFee(trip);
    if (!dog) throw refuse('No dogs on this journey');
    const change = (current: BookingFile, { code, price }: typeof dog, operation: Change) =>
      apply(current, trip, [code], operation, () => [chargeFirst(trip.rides[0], code, price, created)]);
    return change(change(result, dog, PetBase), DOG_KIT, PetBase === Delete ? Delete : PetMiniKit);
  }, file);
}

function changeRefundOption(file: BookingFile, { ErasabilityOption }: AncillaryService, created: number): BookingFile {
  return file.trips.reduce((result, trip, index) => {
    const code = REFUND_OPTIONS[index];
    const price = refundOptionPriceOf(trip, file.passengers);
    return apply(result, trip, [code], ErasabilityOption?.Operation, () =>
      chargeEach(file.passengers, trip.rides[0], { code, created, amountOf: () => price }),
    );
  }, file);
}

/** The classes of service to which the journey can still be upgraded. */
export const upgradesFrom = ({ fare }: BookedTrip): string[] =>
  fare.upgrade ? [] : UPGRADES.filter(([, product]) => product === fare.basis.product).map(([code]) => code);

/** The fares that an upgrade may lead to, as the search has offered them. */
const findTargets = (trip: BookedTrip, passengers: readonly Passenger[], upgrade: string) =>
  findFares(trip, {
    currency: 'EUR',
    passengers: passengers.map(({ type }) => type),
    isDayReturn: false,
    staffOffer: null,
    hasSpecialFare: false,
    reduction: trip.fare.reduction,
  }).filter(({ basis }) => basis.product === UPGRADED_PRODUCTS[upgrade]);

/** The passenger whose prices the app shows. */
const findReference = (passengers: readonly Passenger[]): Passenger =>
  [PaxType.Adult, PaxType.Senior, PaxType.Young]
    .map((wanted) => passengers.find(({ type }) => type === wanted))
    .find((passenger) => passenger !== undefined) ?? passengers[0];

/** The traveller pays the difference to the better class, and names it for one passenger: it must be one on sale. */
function changeUpgrades(file: BookingFile, { UpgradeData }: AncillaryService, created: number): BookingFile {
  return (UpgradeData?.Segments ?? []).reduce((result, { SegmentSellKey, UpgradeClassOfService, Amount }) => {
    const trip = file.trips.find(({ rides }) => rides[0].key === SegmentSellKey);
    if (!trip || !upgradesFrom(trip).includes(UpgradeClassOfService))
      throw refuse(`No such upgrade: ${SegmentSellKey}`);
    if (trip.plan.extrasRunOut) return result;
    const reference = findReference(file.passengers);
    const target = findTargets(trip, file.passengers, UpgradeClassOfService)
      .map((fare): BookedTrip => ({ ...trip, fare: { ...fare, upgrade: null } }))
      .find((better) => fareOf(better, reference) - fareOf(trip, reference) === toCents(Amount));
    if (!target) throw refuse('The upgrade is not on sale at this price');
    const added = chargeEach(file.passengers, trip.rides[0], {
      code: FeeCode.UPGRADE,
      created,
      amountOf: (passenger) => fareOf(target, passenger) - fareOf(trip, passenger),
    });
    const upgraded = { ...trip, fare: { ...trip.fare, upgrade: UpgradeClassOfService } };
    return {
      ...result,
      trips: result.trips.map((other) => (other.key === trip.key ? upgraded : other)),
      charges: [...without(result.charges, [FeeCode.UPGRADE], trip), ...added],
    };
  }, file);
}

export function changeAncillaries(
  file: BookingFile,
  service: AncillaryService | null,
  created: number,
  terms: LoungeTerms,
): BookingFile {
  if (!service) return file;
  return [changeLounges, changeDogs, changeRefundOption, changeUpgrades].reduce(
    (result, change) => change(result, service, created, terms),
    file,
  );
}

/** What was wanted and ran out between the offer and the hold. */
export function findSoldOut(file: BookingFile, service: AncillaryService | null): ErrorCode[] {
  const lacksUpgrade = service?.UpgradeData?.Segments.some(({ SegmentSellKey }) =>
    file.trips.some(({ rides, fare }) => rides[0].key === SegmentSellKey && !fare.upgrade),
  );
  const lacksLounge = service?.LoungeData?.Lounges.some(({ LoungeStation, Operation }) => {
    const trip = file.trips.find(({ rides }) => rides[0].from === LoungeStation);
    return Operation !== Delete && trip && !hasCharge(file, loungeChargesAt(LoungeStation), trip);
  });
  return [
    ...(lacksUpgrade ? [ErrorCode.AncillaryUpgradeWarning] : []),
    ...(lacksLounge ? [ErrorCode.AncillaryLoungeWarning] : []),
  ];
}

/**
 * Whatever the new train has too moves there at the old price. A booked boat stays booked also when the new train
 * misses it, and a dog travels in its people's class, with its kit.
 */
export function moveAncillaries(charges: readonly Charge[], from: Trip, to: BookedTrip): Charge[] {
  const own = charges.filter(({ ride }) => from.rides.some(({ key }) => key === ride.key));
  const dog = findDogFee(to);
  const movable = [
    ...Object.keys(BOATS),
    ...REFUND_OPTIONS,
    ...(to.plan.extrasRunOut ? [] : loungeChargesAt(to.rides[0].from)),
    ...(dog ? [dog.code, DOG_KIT.code] : []),
  ];
  const follow = (charge: Charge): Charge =>
    dog && isDogFee(charge.code) && charge.code !== dog.code
      ? { ...charge, code: dog.code, amount: dog.price }
      : charge;
  return own
    .map(follow)
    .filter(({ code }) => movable.includes(code))
    .map((charge) => ({ ...charge, ride: to.rides[0] }));
}

/** A change of trains has cost the ticket something that was booked with it. */
export const losesAncillary = (changed: BookingFile, ticket: BookingFile): boolean =>
  changed.charges.filter(isAncillary).length < ticket.charges.filter(isAncillary).length;

/** What a passenger takes along or may use on the way; fees for changes and seats are none. */
export const isAncillary = ({ code, type }: Charge): boolean =>
  type === ChargeType.ServiceCharge && !NO_ANCILLARIES.includes(code);

const describeRefundOption = (file: BookingFile, trip: BookedTrip) => ({
  Selected: hasRefundOption(file, trip),
  Percentage: REFUND_OPTION.refundedPercent,
  Amount: toWire(refundOptionPriceOf(trip, file.passengers), 'EUR'),
  UntilMin: REFUND_OPTION.untilMinutes,
});

/** After a hold that really books, only what can still be taken out again is told. */
export const tellRefundOption = (file: BookingFile, trip: BookedTrip): JourneyAncillaries | undefined =>
  hasRefundOption(file, trip) ? { ErasabilityOption: describeRefundOption(file, trip) } : undefined;

/** What can be added to one of the journeys, and what is there already. */
export function offerAncillaries(
  file: BookingFile,
  trip: BookedTrip,
  { terms, withDog }: { terms: LoungeTerms; withDog: boolean },
): JourneyAncillaries {
  const [ride] = trip.rides;
  const lounge = loungeCodesOf(ride.from);
  const isLoungeIncluded = lounge?.free !== lounge?.paid && isIncluded(terms);
  const dog = findDogFee(trip);
  const upgrades = upgradesFrom(trip)
    .filter((code) => findTargets(trip, file.passengers, code).length > 0)
    .map((UpgradeClassOfService) => ({ UpgradeClassOfService, AvailableCount: 9 }));
  return {
    ...(lounge && {
      LoungeData: {
        LoungeStation: ride.from,
        Amount: isLoungeIncluded ? 0 : toWire(LOUNGE.price, 'EUR'),
        Selected: isLoungeIncluded || hasCharge(file, loungeChargesAt(ride.from), trip),
      },
    }),
    ...(withDog &&
      dog && {
        PetData: {
          AmountPet: toWire(dog.price, 'EUR'),
          SelectedPet: hasCharge(file, [dog.code], trip),
          AmountPetPetMiniKit: toWire(DOG_KIT.price, 'EUR'),
          SelectedPetMiniKit: hasCharge(file, [DOG_KIT.code], trip),
        },
      }),
    ErasabilityOption: describeRefundOption(file, trip),
    UpgradeData: {
      Segments: [
        {
          SegmentSellKey: ride.key,
          DepartureStation: ride.from,
          ArrivalStation: ride.to,
          // A list of one is written as its only element.
          AvailableUpgrades: upgrades.length === 1 ? upgrades[0] : upgrades,
        },
      ],
    },
  };
}
