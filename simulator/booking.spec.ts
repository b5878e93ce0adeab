import { readFileSync } from 'node:fs';
import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';
import type { HoldBookingBody } from '../src/models/api/composed-messages';
import type {
  FinalizeBookingAnswer,
  GetBookingAnswer,
  GetSeatAvailabilityAnswer,
  HoldBookingAnswer,
  PaymentNode,
  StartPayPalTransactionAnswer,
} from '~/models/api/booking-messages';
import { ErrorCode } from '../src/models/api/error-code';
import { SeatAvailability } from '../src/models/booking/seats/seat-vocabulary';
import type { TrainMapping } from '../src/models/booking/seats/train-mapping';
import { PaymentAccountType, PaymentCode, PaymentType } from '../src/models/booking/payment/payment-enums';
import { PaxType } from '../src/models/booking/passengers/pax-type';
import type { Choice, SearchOptions } from './booking-client';
import { BookingClient, CARD } from './booking-client';
import { COACH_DRAWINGS } from './data/booking/coach-drawing';
import { SeatGroup, TRAIN_SETS } from './data/booking/coaches';
import { answerPayPal } from './payment-walk';
import type { Simulator } from './simulator';
import { createSimulator } from './simulator';

const { booking, customer } = ENV.api;
const { Adult, Child } = PaxType;
const FAMILY = [Adult, Adult, Child];

let simulator: Simulator;
let guest: BookingClient;
beforeEach(async () => {
  simulator = createSimulator();
  // A Monday: the first Base fare from Rome to Milan is 71.80 € nine days later.
  simulator.clock.stopAt('2027-03-01T08:00:00Z');
  guest = await BookingClient.open(simulator);
});

const finalize = (client: BookingClient, more = {}) =>
  client.call<FinalizeBookingAnswer>(booking.finalizeBooking, more);
const readState = async (client: BookingClient) =>
  (await client.call<GetBookingAnswer>(booking.getBookingFromState)).Booking;

describe('trains', () => {
  it('are the same for everybody who asks, also the next day, and other days have other prices', async () => {
    const ask = async (client: BookingClient, inDays: number) =>
      (await client.search({ from: 'MI0', to: 'RM0', inDays })).JourneyDateMarkets;
    const first = await ask(guest, 9);
    const friday = await ask(guest, 11);
    simulator.clock.advance(24 * 60 * 60_000);
    const other = await BookingClient.open(simulator, 'marco.ferri');
    expect(await ask(other, 8)).toEqual(first);
    expect(friday?.[0].Journeys?.[0].Segments[0].Fares?.[0].FullFarePrice).toBeGreaterThan(
      first?.[0].Journeys?.[0].Segments[0].Fares?.[0].FullFarePrice ?? NaN,
    );
  });

  it.each([
    ['a boat with a dog', { to: 'CPR' }, 0],
    ['Trieste on a Sunday', { from: 'MC_', to: 'TSC', inDays: 6 }, 0],
    ['Trieste on a Monday', { from: 'MC_', to: 'TSC', inDays: 7 }, 16],
  ])('run or rest: %s', async (_, options, count) => {
    expect((await guest.search(options)).JourneyDateMarkets?.[0].Journeys).toHaveLength(count);
  });

  it('are sold until they leave', async () => {
    const listKeys = async () => {
      const client = await BookingClient.open(simulator);
      const markets = (await client.search({ inDays: 0 })).JourneyDateMarkets;
      return markets?.[0].Journeys?.map(({ JourneySellKey }) => JourneySellKey) ?? [];
    };
    const inTheMorning = await listKeys();
    simulator.clock.advance(4 * 60 * 60_000);
    const later = await listKeys();
    expect(later.length).toBeGreaterThan(0);
    expect(later.length).toBeLessThan(inTheMorning.length);
    expect(inTheMorning.slice(-later.length)).toEqual(later);
  });

  it.each([
    ['TIRVO20', null, 0.8],
    ['OTHERDAY', 1064, 1],
    ['NONSENSE', 1041, 1],
    ['SOLDOUT', 400, 1],
    ['VIPBLACK', 1064, 1],
  ])('cost what the promo code %s makes of it', async (Promocode, code, part) => {
    const answer = await guest.search({ more: { Promocode } });
    const fare = answer.JourneyDateMarkets?.[0].Journeys?.[0].Segments[0].Fares?.[0];
    expect(answer.Warnings?.[0].Code ?? null).toBe(code);
    expect(fare?.DiscountedFarePrice).toBeCloseTo(71.8 * part);
  });
});

describe('fares', () => {
  const findPrices = async (code: string, options: SearchOptions) => {
    const client = await BookingClient.open(simulator, 'luca.moretti');
    const journeys = (await client.search(options)).JourneyDateMarkets?.[0].Journeys ?? [];
    const fares = journeys.flatMap(({ Segments }) => Segments[0].Fares ?? []);
    return fares.filter(({ FareBasisCode }) => FareBasisCode === code).map((fare) => fare.DiscountedFarePrice);
  };

  it('cost the same points all day, so that a change of trains costs none', async () => {
    const prices = await findPrices('TLYP', { more: { CurrencyCode: 'LYP' } });
    expect(prices.length).toBeGreaterThan(10);
    expect(new Set(prices).size).toBe(1);
  });

  it.each([
    [4, 1],
    [5, 0],
  ])('offer a compartment to %i travellers %i times', async (travellers, count) => {
    const passengers = Array.from({ length: travellers }, () => Adult);
    expect(await findPrices('S1BAS', { passengers })).toHaveLength(count);
  });
});

describe('a purchase', () => {
  it('leads from the search to a ticket, past the card issuer', async () => {
    const choices = await guest.choose('SBAS', { backInDays: 10, passengers: FAMILY });
    const held = await guest.hold(choices, FAMILY);
    const due = choices[0].fare.DiscountedFarePrice + choices[1].fare.DiscountedFarePrice;
    expect(held.BookingSummary?.BookingSum).toMatchObject({ BalanceDue: due, TotalCost: due });

    expect(await guest.payByCard('Refuse')).toMatchObject({ Code: 1010 });
    expect(await guest.payByCard()).toMatchObject({ BookingSum: { BalanceDue: 0 } });
    const { BookingSummary } = await finalize(guest);
    expect(BookingSummary?.BookingSum.AuthorizedBalanceDue).toBe(0);

    const other = await BookingClient.open(simulator);
    const { Booking } = await other.readTicket(BookingSummary!.PNR.toLowerCase(), 'LEO', 'rossi');
    expect(Booking).toMatchObject({
      BookingSum: { BalanceDue: 0, TotalCost: due },
      Payments: [{ PaymentMethodCode: 'V3', QuotedAmount: due, BookingPaymentStatus: 3 }],
      Journeys: choices.map(({ journey }) => ({ JourneySellKey: journey.JourneySellKey })),
    });
    expect(new Set(Booking.Journeys![0].Segments[0].PaxSeats!.map((seat) => seat.UnitDesignator)).size).toBe(3);
  });

  it('with PayPal needs the traveller’s consent, which counts once', async () => {
    await guest.hold(await guest.choose('SBAS'));
    const { PAYPAL_SUCCESS_URL: SuccessURL, PAYPAL_FAIL_URL: FailURL } = AppGlobals.URL;
    const start = () =>
      guest.call<StartPayPalTransactionAnswer>(booking.startPayPalTransaction, { SuccessURL, FailURL });
    const close = (Token: string) =>
      guest.call<FinalizeBookingAnswer>(booking.externalPaymentFinalizeBooking, {
        Payment: { PaymentMethodType: PaymentType.PrePaid, PayPalPayment: { Token } },
      });

    const refused = await start();
    expect(await answerPayPal(simulator, refused.ExpressCheckoutUrl, 'Refuse')).toContain(FailURL);
    expect(await close(refused.Token)).toMatchObject({ Code: 1010 });

    const { ExpressCheckoutUrl, Token } = await start();
    expect(await answerPayPal(simulator, ExpressCheckoutUrl, 'Confirm')).toMatch(
      new RegExp(`^${SuccessURL}\\?token=${Token}&PayerID=\\w+`),
    );
    expect(await close(Token)).toMatchObject({ BookingSummary: { BookingSum: { AuthorizedBalanceDue: 0 } } });
    expect(await close(Token)).toMatchObject({ Code: 1014 });
  });

  it('is not finished with a card that fails, and can be paid with another', async () => {
    await guest.hold(await guest.choose('SBAS'));
    await guest.payByCard('Confirm', { ...CARD, AccountNumber: '4000000000000341' });
    expect(await finalize(guest)).toMatchObject({ BookingSummary: { BookingSum: { AuthorizedBalanceDue: 71.8 } } });
    expect((await readState(guest)).Payments).toMatchObject([{ BookingPaymentStatus: 4 }]);
    await guest.payByCard();
    expect(await finalize(guest)).toMatchObject({ BookingSummary: { BookingSum: { AuthorizedBalanceDue: 0 } } });
  });

  it('may only lock the price: the rest is paid with the ticket', async () => {
    const choices = await guest.choose('SBAS');
    const held = await guest.hold(choices, [Adult], { RequestFareLock: true, RequestFareLockID: 2 });
    expect(held.Booking?.BookingSum).toEqual({ BalanceDue: 76.8, TotalCost: 76.8, TotalDepositAmount: 0 });
    await guest.payByCard();
    const { PNR, BookingSum } = (await finalize(guest)).BookingSummary!;
    expect(BookingSum).toMatchObject({ BalanceDue: 71.8, TotalDepositAmount: 5 });

    await guest.readTicket(PNR);
    await guest.payByCard();
    expect((await finalize(guest)).BookingSummary?.BookingSum).toMatchObject({ BalanceDue: 0, TotalCost: 76.8 });
    const { Booking } = await guest.readTicket(PNR);
    expect(Booking).toMatchObject({ FareLockInfoData: null, BookingSum: { TotalDepositAmount: 5 } });
  });

  it('belongs to its session, and is gone when that is cleared', async () => {
    await guest.hold(await guest.choose('SBAS'));
    const other = await BookingClient.open(simulator);
    expect(await other.call(booking.getBookingFromState)).toMatchObject({ Code: 1002 });
    await guest.call(ENV.api.session.clearSession);
    expect(await guest.call(booking.getBookingFromState)).toMatchObject({ Code: 1002 });
    simulator.endSessions();
    expect(await guest.pay(CARD)).toMatchObject({ Code: 1033 });
  });
});

describe('seats', () => {
  const seatsOf = (client: BookingClient, Segment: object) =>
    client.call<GetSeatAvailabilityAnswer>(booking.getSeatAvailability, { Segment });
  const inState = ({ Equipment }: GetSeatAvailabilityAnswer, state: SeatAvailability, group?: SeatGroup) =>
    Equipment!.Compartments.flatMap(({ CompartmentDesignator, Seats }) =>
      Seats.filter(({ SeatAvailability: own, SeatGroup: its }) => own === state && (!group || its === group)).map(
        ({ SeatDesignator: UnitDesignator, TravelClassCode }) => ({
          CompartmentDesignator,
          UnitDesignator,
          TravelClassCode,
        }),
      ),
    );
  const findOpen = (answer: GetSeatAvailabilityAnswer, group: SeatGroup) =>
    inState(answer, SeatAvailability.Open, group).find(({ TravelClassCode }) => TravelClassCode === 'Y')!;

  it('are paid with the ticket, in parts, and taken from then on', async () => {
    await guest.hold(await guest.choose('SBAS'));
    const segment = (await readState(guest)).Journeys![0].Segments[0];
    const before = await seatsOf(guest, segment);
    expect(inState(before, SeatAvailability.HeldForThisSession)).toHaveLength(1);
    const seat = findOpen(before, SeatGroup.PremiumTable);
    const assign = (client: BookingClient) =>
      client.call(booking.assignSeat, { ...segment, ...seat, PassengerNumber: 0 });
    expect((await assign(guest)).Code).toBeUndefined();

    const voucher = { PaymentMethodType: PaymentType.Voucher, AccountNumber: '11111111111111111' };
    expect((await guest.pay(voucher)).BookingSum).toEqual({ BalanceDue: 69.8, TotalCost: 79.8 });
    await guest.payByCard();
    const { PNR } = (await finalize(guest)).BookingSummary!;
    const { Booking } = await guest.readTicket(PNR);
    expect(Booking.Journeys![0].Segments[0].PaxSeats).toMatchObject([{ UnitDesignator: seat.UnitDesignator }]);
    const charge = { ChargeCode: 'CIN', ChargeDetail: 'RMT-MC_', Amount: 8 };
    expect(Booking.Passengers![0].PassengerFees).toMatchObject([{ BookingServiceCharges: [charge] }]);
    expect(Booking.Payments).toMatchObject([{ QuotedAmount: 10 }, { QuotedAmount: 69.8 }]);
    expect(inState(await seatsOf(guest, segment), SeatAvailability.ReservedForPNR)).toHaveLength(1);

    const other = await BookingClient.open(simulator);
    await other.hold(await other.choose('SBAS'));
    expect(await assign(other)).toMatchObject({ Code: ErrorCode.FailedToAssignSeats });
  });

  // Marco's level is Premium.
  it.each([
    ['SBAS', undefined, [0, false]],
    ['SLOW', undefined, [2, false]],
    ['SLOW', 'marco.ferri', [0, true]],
    ['CBAS', undefined, [0, false]],
  ])('of the standard group, on the fare %s, for %s, cost %s', async (code, username, expected) => {
    const client = await BookingClient.open(simulator, username);
    const CustomerNumber = client.login.Agent?.CustomerId;
    const held = await client.hold(await client.choose(code), [Adult], {
      Passengers: [
        { PaxType: Adult, FirstName: 'Marco', LastName: 'Ferri', EmailAddress: 'm@example.com', CustomerNumber },
      ],
    });
    const answer = await seatsOf(client, held.Booking!.Journeys![0].Segments[0]);
    const [standard] = answer.SeatGroupPassengerFees!;
    expect([standard.PassengerFee.BookingServiceCharges[0].Amount, standard.LoyaltyOverride]).toEqual(expected);
  });

  it.each(Object.entries(TRAIN_SETS))(
    'of a train set %s are those on the drawings of its coaches',
    (name, { seats }) => {
      const mapping = JSON.parse(readFileSync('src/assets/seatmap/trains-mapping.prod.json', 'utf8')) as TrainMapping;
      const { compartments } = mapping.equipments.find(({ type }) => type === name)!;
      const drawn = compartments.flatMap(({ id, vyxId }) =>
        [...COACH_DRAWINGS.get(vyxId)!().matchAll(/<a class="seat" href="(\d+)"/g)].map(([, seat]) => `${id}/${seat}`),
      );
      expect(drawn).toEqual(seats.map(({ coach, seat }) => `${coach}/${seat}`));
    },
  );
});

describe('the books', () => {
  const wallet: Partial<PaymentNode> = {
    PaymentMethodType: PaymentType.CreditFile,
    PaymentMethodCode: PaymentCode.CreditFile,
    PaymentAccountType: PaymentAccountType.CreditShell,
    AccountNumber: '2300000102',
  };
  const creditFile = { ...wallet, PaymentAccountType: PaymentAccountType.Pnr, AccountNumber: 'CREDIT' };
  const voucher = (AccountNumber: string) => ({ PaymentMethodType: PaymentType.Voucher, AccountNumber });
  const points = (Amount: number) => ({
    PaymentMethodType: PaymentType.PrePaid,
    PaymentMethodCode: PaymentCode.CashAndPoints,
    Amount,
  });
  const card = { ...CARD, AccountNumber: '4242424242424242' };
  const refund = (PaymentID = -1) => ({ PaymentMethodType: PaymentType.Refund, PaymentID });

  // Three passengers pay 179.50 €; of a cancelled journey 35.90 € are kept.
  it.each([
    ['a card', [[card, 0]], [[refund(1001), 0]], 85.5],
    [
      'wallet, credit and card',
      [
        [wallet, 94],
        [creditFile, 34],
        [card, 0],
      ],
      [
        [refund(1003), -109.6],
        [{ ...refund(), PaymentAccountType: PaymentAccountType.CreditShell }, -24.1],
        [{ ...refund(), PaymentAccountType: PaymentAccountType.CreditShell }, 0],
      ],
      109.6,
    ],
    [
      'points and a card',
      [
        [points(550), 174],
        [card, 0],
      ],
      [
        [refund(1001), -138.1],
        [refund(1002), 0],
      ],
      85.5,
    ],
    ['a voucher, of which nothing comes back', [[voucher('55555555555555555'), 0]], [], 85.5],
    [
      'a voucher that first covers what is kept',
      [
        [voucher('22222222222222222'), 154.5],
        [card, 0],
      ],
      [[refund(1002), 0]],
      85.5,
    ],
  ] as [string, [Partial<PaymentNode>, number][], [Partial<PaymentNode>, number][], number][])(
    'balance to the cent: %s',
    async (_, payments, refunds, walletAfterwards) => {
      const marco = await BookingClient.open(simulator, 'marco.ferri');
      const { agent } = simulator.accounts.find(({ username }) => username.startsWith('marco'))!;
      await marco.hold(await marco.choose('SBAS', { passengers: FAMILY }), FAMILY);
      for (const [payment, left] of payments)
        expect((await marco.pay(payment)).BookingSum).toEqual({ BalanceDue: left, TotalCost: 179.5 });
      expect(await marco.pay(card)).toMatchObject({ Code: 1010 });
      const { PNR } = (await finalize(marco)).BookingSummary!;

      const { Booking } = await marco.readTicket(PNR);
      const [{ JourneySellKey }] = Booking.Journeys!;
      await marco.call(booking.deleteJourney, { Journeys: [{ JourneySellKey }] });
      for (const [payment, left] of refunds) {
        expect(await finalize(marco)).toMatchObject({ Code: 1013 });
        expect((await marco.pay(payment)).BookingSum).toEqual({ BalanceDue: left, TotalCost: 35.9 });
      }
      expect(await marco.pay(refund())).toMatchObject({ Code: 1010 });
      await finalize(marco);
      expect((await marco.readTicket(PNR)).Booking).toMatchObject({ Journeys: null, BookingSum: { BalanceDue: 0 } });
      expect([agent!.CreditShell, agent!.LoyaltyPoints]).toEqual([walletAfterwards, 5400]);
    },
  );

  it('count points apart from euro', async () => {
    const luca = await BookingClient.open(simulator, 'luca.moretti');
    const choices = await luca.choose('SLYP', { more: { CurrencyCode: 'LYP' } });
    const Journeys = choices.map(({ journey, fare }) => ({
      CurrencyCode: 'LYP',
      JourneySellKey: journey.JourneySellKey,
      FareSellKey: fare.FareSellKey,
    })) as HoldBookingBody['Journeys'];
    await luca.hold(choices, [Adult], { Journeys });
    const paid = await luca.pay({
      PaymentMethodType: PaymentType.PrePaid,
      PaymentMethodCode: PaymentCode.LoyaltyPoints,
    });
    expect(await finalize(luca)).toMatchObject({ Code: 1013 });
    const { LoyaltyTransactionId } = paid;
    const { PNR } = (await finalize(luca, { LoyaltyTransactionId })).BookingSummary!;
    const { BookingSum } = (await luca.readTicket(PNR)).Booking;
    expect(BookingSum).toEqual({
      BalanceDue: 0,
      TotalCost: 0,
      TotalLoyaltyPoints: choices[0].fare.DiscountedFarePrice,
    });
    const account = simulator.accounts.find(({ username }) => username.startsWith('luca'));
    expect(account?.agent?.LoyaltyPoints).toBe(32_000 - choices[0].fare.DiscountedFarePrice);
  });

  it('take a personal voucher off once', async () => {
    const marco = await BookingClient.open(simulator, 'marco.ferri');
    await marco.hold(await marco.choose('SBAS'));
    const apply = () => marco.call(customer.applyCustomerPromotion, { PromotionId: 'VCH-2040' });
    expect([await apply(), await apply()]).toMatchObject([{}, { Code: 1103 }]);
    expect((await readState(marco)).BookingSum.BalanceDue).toBe(61.8);
    await marco.pay(card);
    await finalize(marco);
    await marco.call(ENV.api.session.clearSession);
    await marco.hold(await marco.choose('SBAS'));
    expect(await apply()).toMatchObject({ Code: 1100 });
  });
});

describe('refusals', () => {
  const refusals: [string, number, (choices: Choice[]) => Promise<unknown>][] = [
    [
      'an unknown journey',
      1018,
      ([{ fare, journey }]) => guest.hold([{ fare, journey: { ...journey, JourneySellKey: '9399.1' } }]),
    ],
    ['a fare of another train', 1018, ([a, b]) => guest.hold([{ journey: a.journey, fare: b.fare }])],
    ['the way back first', 1018, ([a, b]) => guest.hold([b, a])],
    ['ten passengers', 1018, (choices) => guest.hold(choices, Array<PaxType>(10).fill(Adult))],
    ['children alone', 1018, (choices) => guest.hold(choices, [Child])],
    [
      'an unknown customer',
      1017,
      (choices) =>
        guest.hold(choices, [Adult], {
          Passengers: [{ PaxType: Adult, EmailAddress: '', FirstName: 'A', LastName: 'B', CustomerNumber: '1' }],
        }),
    ],
    [
      'somebody else’s number',
      1016,
      (choices) =>
        guest.hold(choices, [Adult], {
          Passengers: [
            { PaxType: Adult, EmailAddress: '', FirstName: 'A', LastName: 'B', CustomerNumber: '2300000101' },
          ],
        }),
    ],
    [
      'a train that has left',
      1018,
      (choices) => {
        simulator.clock.stopAt('2027-03-10T12:00:00Z');
        return BookingClient.open(simulator).then((client) => client.hold(choices));
      },
    ],
    ['a payment without a booking', 1002, () => guest.pay(CARD)],
    [
      'the end without a payment',
      1013,
      async (choices) => {
        await guest.hold(choices);
        return finalize(guest);
      },
    ],
    [
      'a refused card',
      1010,
      async (choices) => {
        await guest.hold(choices);
        return guest.pay({ ...CARD, AccountNumber: '4000000000000002' });
      },
    ],
    ['a wrong name on the ticket', 1002, () => guest.readTicket('GUEST2', 'Maria')],
    ['a station of partners', 1001, () => guest.search({ to: 'PSC' })],
  ];
  it.each(refusals)('%s', async (_, Code, attempt) => {
    expect(await attempt(await guest.choose('SBAS', { backInDays: 12 }))).toMatchObject({ Code });
  });
});

describe('a ticket', () => {
  it('moves to another train for the difference and the fee', async () => {
    const { Booking } = await guest.readTicket('GUEST2', 'Mario');
    const [old] = Booking.Journeys!;
    const paid = Booking.BookingSum.TotalCost;
    const [choice] = await guest.choose('SBAS');
    const fee = Math.round(paid * 20) / 100;

    // Asking twice costs no more than asking once.
    for (let attempt = 0; attempt < 2; attempt++) {
      const held = await guest.hold([choice]);
      expect(held.Booking?.BookingSum.BalanceDue).toBeCloseTo(71.8 + fee - paid);
    }
    await guest.payByCard();
    await finalize(guest);
    const changed = (await guest.readTicket('GUEST2', 'Mario')).Booking;
    expect(changed.Journeys![0].JourneySellKey).not.toBe(old.JourneySellKey);
    expect(changed.Passengers![0].PassengerFees).toMatchObject([{ FeeCode: 'CHG' }]);
  });

  it('tells of seats that change on the way as long as they do', async () => {
    const { JourneyDateMarkets } = await guest.search();
    const journey = JourneyDateMarkets![0].Journeys!.find(({ Segments }) => Segments[0].TrainNumber === '9313')!;
    const fare = journey.Segments[0].Fares!.find(({ FareBasisCode }) => FareBasisCode === 'SBAS')!;
    const tellsOfChange = ({ Booking, Warnings }: HoldBookingAnswer) => [
      Booking!.BookingSpecialType!.includes('multilegseat'),
      Warnings!.some(({ Code }) => Code === ErrorCode.IsMultiLegActiveWarning),
    ];
    const held = await guest.hold([{ journey, fare }], [Adult], { JourneySpecialOperation: { IsMultiLegSeat: true } });
    expect(tellsOfChange(held)).toEqual([true, true]);
    await guest.payByCard();
    await guest.readTicket((await finalize(guest)).BookingSummary!.PNR);
    expect(tellsOfChange(await guest.hold(await guest.choose('SBAS')))).toEqual([false, false]);
  });

  it('is left as it was by a deletion that nobody finishes', async () => {
    const { Booking } = await guest.readTicket('RETRN2', 'Marco', 'Ferri');
    const [, { JourneySellKey }] = Booking.Journeys!;
    await guest.call(booking.deleteJourney, { Journeys: [{ JourneySellKey }] });
    expect((await readState(guest)).Journeys).toHaveLength(1);
    expect((await guest.readTicket('RETRN2', 'Marco', 'Ferri')).Booking).toEqual(Booking);
  });

  it('gets another seat, which costs what its group says', async () => {
    const { Booking } = await guest.readTicket('GUEST2', 'Mario');
    const [segment] = Booking.Journeys![0].Segments;
    const assign = (UnitDesignator: string) =>
      guest.call(booking.assignSeat, { ...segment, PassengerNumber: 0, CompartmentDesignator: '6', UnitDesignator });
    const answers = [];
    for (const seat of ['9', '10', '11', '12']) answers.push(await assign(seat));
    expect(answers.some((answer) => answer.Code === undefined)).toBe(true);
    const changed = await readState(guest);
    expect(changed.BookingSum.BalanceDue).toBe(5);
    expect(changed.Journeys![0].Segments[0].PaxSeats).toMatchObject([{ CompartmentDesignator: '6' }]);

    await guest.call(booking.clearSeatsPreferences, { Segment: segment });
    expect((await readState(guest)).Journeys![0].Segments[0].PaxSeats).toEqual(segment.PaxSeats);
  });
});
