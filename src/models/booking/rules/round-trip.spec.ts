import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { FareBasisFlag } from '~/models/booking/fares/fare-basis-flag';
import { JourneySide } from '~/models/reference/journey-enums';
import {
  createFare,
  createJourney,
  createJourneyView,
  createTicket,
  createTicketJourney,
} from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { createFareGrid } from '~/testing/train-fixtures';
import { BookingFlowRules } from './booking-flow-rules';

const { Outbound, Inbound } = JourneySide;
const { BuyTicket, EditJourney } = SessionIntent;

describeInEveryZone('The time between two journeys', () => {
  it.each([
    [EditJourney, Outbound, 10, 0, null],
    [EditJourney, Outbound, 10, 1, { invalidSelectionTimeOutbound: true }],
    [EditJourney, Inbound, 1, 59, { invalidSelectionTimeInbound: true }],
    // The clocks of New York skip the hour between two and three on this day.
    [EditJourney, Inbound, 3, 5, null],
    [BuyTicket, Outbound, 10, 1, null],
  ])('in %s: %s at %s:%s gives %o', (intent, side, hours, minutes, expected) => {
    const at = (hour: number, minute: number) => new Date(2026, 2, 8, hour, minute);
    const journey = createTicketJourney(createJourney('T', ['RMT', 'MC_']));
    const asset = createTicket({
      journeyOut: { ...journey, arrTime: at(1, 55) },
      journeyIn: { ...journey, depTime: at(10, 15) },
    });
    const time = at(hours, minutes);
    const cart = new Cart({ identity: new BookingIdentity({ intent, asset }) });
    const selection = { depTime: time, arrTime: time };
    expect(BookingFlowRules.ApplyRule_validateEditJourneySelection(selection, side, cart)).toEqual(expected);
  });
});

describe('The fares of a round trip', () => {
  it.each([
    [
      'DAY',
      {
        withSSR: 'A',
        dayLimit: new Date(2026, 5, 10),
        fareBasisFlagRules: [{ flag: 'ar', equalTo: true, value: 'Y' }],
      },
    ],
    ['PLAIN', { withSSR: 'A', fareBasisFlagRules: [{ flag: 'ar', equalTo: false, value: 'Y' }] }],
  ])('after %s limit those of the return', (code, expected) => {
    const fareInfo = createFareGrid({ DAY: [FareBasisFlag.DayReturn] }).getFareInfoByFareBasisCode(code);
    const prefs = { withSSR: 'A', fareBasisFlagRules: [{ flag: FareBasisFlag.Flex, equalTo: true, value: 'Y' }] };
    expect(BookingFlowRules.ApplyFilterForDayReturnFares(fareInfo, new Date(2026, 5, 10), prefs)).toEqual(expected);
  });

  const [first, second] = [{ FareBasis: ['A', 'B'] }, { FareBasis: ['C'] }];
  const rule = { FareBasisGroups: [first, second] };
  it.each([
    [
      'a return goes with the outbound fare',
      BuyTicket,
      Inbound,
      'B',
      { rule: { FareBasisGroups: [first] }, equalTo: true },
    ],
    ['a return to a free fare stays out of all groups', BuyTicket, Inbound, 'X', { rule, equalTo: false }],
    ['an outbound journey that is bought is free', BuyTicket, Outbound, 'B', undefined],
    [
      'an outbound journey that is changed goes with the return',
      EditJourney,
      Outbound,
      'C',
      { rule: { FareBasisGroups: [second] }, equalTo: true },
    ],
  ])('%s', (_, intent, side, otherCode, fareBasisRestrictions) => {
    const other = createJourneyView(
      createJourney('T', ['RMT', 'MC_'], { ...createFare('F'), FareBasisCode: otherCode }),
    );
    const cart = new Cart({
      identity: new BookingIdentity({ intent }),
      [side === Outbound ? 'journeyIn' : 'journeyOut']: other,
    });
    const prefs = { withSSR: 'A' };
    const find = (isRoundTrip: boolean) =>
      BookingFlowRules.FindFareBaseRestrictionsSuitable(prefs, rule, side, isRoundTrip, cart);
    expect(find(true)).toEqual({ withSSR: 'A', fareBasisRestrictions });
    expect(find(false)).toBe(prefs);
  });
});
