import type { SeatData } from '~/models/api/booking-messages';
import type { PassengerSeat } from '~/models/booking/passengers/passengers';
import { listCoaches } from './coaches';
import { listPriceRows } from './price-rows';
import type { SeatAssignment, SeatGroupPrice } from './seat-records';
import type { ChoiceOnCoach } from './seat-states';
import { findSeatState } from './seat-states';
import { SeatAvailability, SeatStateClass } from './seat-vocabulary';

const { Open, HeldForThisSession, ReservedForPNR, Reserved, Unknown } = SeatAvailability;
const { Free, Passenger, OtherPassenger, Busy, Unknown: NotKnown } = SeatStateClass;

const place = (unitDesignator: string, compartmentDesignator = '6') =>
  ({ unitDesignator, compartmentDesignator }) as PassengerSeat;
const chose = (paxIdx: number, seat: string, coach?: string) =>
  ({ paxIdx, seat: place(seat, coach) }) as SeatAssignment;
const record = (state: number, changes: Partial<SeatData> = {}): SeatData => ({
  SeatDesignator: '12',
  SeatAvailability: state,
  Assignable: true,
  TravelClassCode: 'Y',
  SeatGroup: 1,
  ...changes,
});

describe('findSeatState', () => {
  const shown = { policy: { hidePreAssignedSeat: false } };
  const hidden = { policy: { hidePreAssignedSeat: true } };
  const edit = { ...shown, isEdit: true };
  const choice: ChoiceOnCoach = {
    coach: '6',
    travelClass: 'Y',
    passengerNumber: 0,
    ownSeat: place('12'),
    assignments: [],
    isEdit: false,
    findOwner: () => -1,
    ...shown,
  };

  it.each<[string, number, Partial<ChoiceOnCoach>, SeatStateClass]>([
    ['free', Open, {}, Free],
    ['taken', Reserved, {}, Busy],
    ['in a state that nobody knows', Unknown, {}, NotKnown],
    ['in a state that is new', 42, {}, NotKnown],
    ['the own one', HeldForThisSession, {}, Passenger],
    ['of another passenger', HeldForThisSession, { ownSeat: place('13') }, OtherPassenger],
    ['with the own number in another coach', HeldForThisSession, { ownSeat: place('12', '7') }, OtherPassenger],
    ['given out by the operator, which may change', HeldForThisSession, hidden, Free],
    ['chosen by the passenger', HeldForThisSession, { ...hidden, assignments: [chose(0, '12')] }, Passenger],
    [
      'given to one, chosen by another',
      HeldForThisSession,
      { ...hidden, assignments: [chose(1, '12')] },
      OtherPassenger,
    ],
    ['chosen in another coach', HeldForThisSession, { ...hidden, assignments: [chose(0, '12', '7')] }, Free],
    ["the ticket's", ReservedForPNR, { ...edit, findOwner: () => 0 }, Passenger],
    [
      "the ticket's, whose passenger has chosen another",
      ReservedForPNR,
      { ...edit, findOwner: () => 0, assignments: [chose(0, '20')] },
      Free,
    ],
    ["the ticket's, of nobody any more", ReservedForPNR, edit, Free],
    ["the ticket's, on another train", ReservedForPNR, { ...edit, ...hidden, findOwner: () => 0 }, Free],
  ])('shows a seat %s', (_, state, changes, expected) => {
    expect(findSeatState(record(state), { ...choice, ...changes })).toBe(expected);
  });

  it('has no free seats in another class', () => {
    expect(findSeatState(record(Open), { ...choice, travelClass: 'U' })).toBe(Busy);
  });

  it('knows nothing of a seat without a record', () => {
    expect(findSeatState(undefined, choice)).toBe(NotKnown);
  });
});

describe('listCoaches', () => {
  it('lets only coaches be chosen that have a free seat of the class', () => {
    const coach = (CompartmentDesignator: string, ...Seats: SeatData[]) => ({ CompartmentDesignator, Seats });
    const Compartments = [
      coach('1', record(Open, { TravelClassCode: 'F' })),
      coach('2', record(Open, { Assignable: false }), record(HeldForThisSession)),
      coach('3', record(Reserved), record(Open)),
      coach('1', record(Open)),
    ];
    const answer = { Equipment: { EquipmentType: 'RZK', EquipmentTypeSuffix: null, Compartments } };
    const coaches = listCoaches(answer, 'Y');
    expect(coaches.map(({ compartmentDesignator, selectable }) => [compartmentDesignator, selectable])).toEqual([
      ['1', true],
      ['2', false],
      ['3', true],
    ]);
  });
});

describe('listPriceRows', () => {
  it('has a row for each kind of seat, with a price where the coach has such a seat', () => {
    const price = (groupKey: number, groupRuleKey: string, min: number): SeatGroupPrice => ({
      groupKey,
      groupRuleKey,
      min,
      max: min,
      loyaltyOverride: false,
    });
    const train = [
      price(1, 'Posto_Standard', 0),
      price(2, 'Posto_Premium', 5),
      price(3, 'Premium_tavolino', 8),
      price(4, 'Salotto', 20),
      price(5, 'posto_premium', 4),
    ];
    const rows = listPriceRows(train, train.slice(0, 2).concat(train[4]), (group) => group !== 1);
    expect(rows.map(({ labelKey, priceMin, hasAvailableSeat }) => [labelKey, priceMin, hasAvailableSeat])).toEqual([
      ['Salotto', -1, false],
      ['Posto_Premium', 4, true],
      ['Premium_tavolino', -1, false],
      ['Posto_Standard', -1, false],
    ]);
  });
});
