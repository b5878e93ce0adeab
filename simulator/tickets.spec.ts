import { ENV } from '~/config/env';
import type {
  FinalizeBookingAnswer,
  FindBookingAnswer,
  GetBookingAnswer,
  GetPDFTicketAnswer,
  ManageLoungeAnswer,
  ManageUpgradeAnswer,
} from '~/models/api/booking-messages';
import type { LoyaltyBenefitData } from '~/models/api/booking-records';
import type { GetLoyaltyPointsAnswer } from '~/models/api/customer-messages';
import type { RetrieveProductAssetsAnswer } from '~/models/api/product-messages';
import type { RetrieveTirvoRealTimeAnswer } from '~/models/api/travel-messages';
import { ErrorCode } from '~/models/api/error-code';
import { DataHelper } from '~/models/common/data-helper';
import { AncillaryKind, LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import { TrainRunningState } from '~/models/travel/real-time-view';
import { DeepLinkParser } from '~/models/ui/deep-link-parser';
import { BookingClient } from './booking-client';
import type { Simulator } from './simulator';
import { createSimulator } from './simulator';

const { booking, customer, operation, product, session, travel } = ENV.api;

let simulator: Simulator;
beforeEach(() => {
  simulator = createSimulator();
  simulator.clock.stopAt('2027-03-01T08:00:00Z');
});

const codesOf = ({ Bookings }: FindBookingAnswer) => Bookings!.map(({ PNR }) => PNR);
const find = (client: BookingClient, LastId = 0, CustomerNumber = client.login.Agent!.CustomerId) =>
  client.call<FindBookingAnswer>(booking.findBooking, { PageSize: 20, LastId, Customer: { CustomerNumber } });

describe('A list of tickets', () => {
  it('comes in pages, the newest first, and stays in step while somebody buys', async () => {
    const bianca = await BookingClient.open(simulator, 'bianca.neri');
    const first = await find(bianca);
    expect(first.Bookings!.map(({ IsClosedBooking }) => IsClosedBooking)).toEqual([
      ...Array<boolean>(17).fill(false),
      ...Array<boolean>(3).fill(true),
    ]);

    await bianca.hold(await bianca.choose('SBAS'));
    await bianca.payByCard();
    await bianca.call(booking.finalizeBooking);
    const second = await find(bianca, first.LastId);
    expect(new Set([...codesOf(first), ...codesOf(second)]).size).toBe(25);
    expect(second.LastId).toBe(0);
    expect((await find(bianca)).Bookings![0].Passengers).toMatchObject([{ FirstName: 'Anna' }]);
    expect(await find(bianca, 0, '2300000102')).toMatchObject({ Code: 1132 });
  });
});

describe('A train that runs today', () => {
  const { IN_TIME, AHEAD, LATE, DEP_DELAY, ARRIVED } = TrainRunningState;
  const follow = async (client: BookingClient, pnr: string, name: [string, string]) => {
    const { TrainNumber } = (await client.readTicket(pnr, ...name)).Booking.Journeys![0].Segments[0];
    return client.call<RetrieveTirvoRealTimeAnswer>(travel.retrieveTirvoRealTime, { TrainSchedule: { TrainNumber } });
  };

  it.each([
    ['late', 'sara.greco', 'LATE22', LATE, 18],
    ['ahead', 'davide.sala', 'AHEAD2', AHEAD, -4],
    ['arrived', 'vittorio.serra', 'THERE2', ARRIVED, 0],
    ['still to leave', 'paolo.riva', 'SOON22', DEP_DELAY, 0],
    ['cancelled', 'anna.leone', 'STOPS2', undefined, undefined],
  ])('is %s on the ticket of %s', async (_, customer, pnr, state, delay) => {
    const client = await BookingClient.open(simulator, customer);
    const { Name, Surname } = client.login.Agent!;
    const { Signature, TrainSchedule } = await follow(client, pnr, [Name, Surname]);
    expect([TrainSchedule?.[0]?.Distruption.RunningState, TrainSchedule?.[0]?.Distruption.DelayAmount]).toEqual([
      state,
      delay,
    ]);
    expect(Signature).toBe(client.login.Signature);
  });

  const findOnRoute = async (DepartureStation: string, ArrivalStation: string) => {
    const guest = await BookingClient.open(simulator);
    const Leg = { DepartureStation, ArrivalStation };
    const answer = await guest.call<RetrieveTirvoRealTimeAnswer>(travel.retrieveTirvoRealTime, { Leg });
    return answer.TrainSchedule!;
  };

  it('does what a test says, and moves on with the clock', async () => {
    const [{ RfiTrainNumber }] = (await findOnRoute('OUE', 'SAL')).filter(({ Station }) => Station.length > 3);
    const read = async () => {
      const train = (await findOnRoute('OUE', 'SAL')).find((other) => other.RfiTrainNumber === RfiTrainNumber)!;
      const { Warning, RunningState, DelayAmount } = train.Distruption;
      const next = train.Station.findIndex(({ LocationCode }) => LocationCode === train.Leg.ArrivalStation);
      return { Warning, RunningState, DelayAmount, next };
    };
    simulator.trainEvents.set(String(RfiTrainNumber), 0);
    expect(await read()).toEqual({ Warning: false, RunningState: DEP_DELAY, DelayAmount: 0, next: 1 });
    simulator.clock.advance(3 * 60 * 60_000);
    expect(await read()).toEqual({ Warning: false, RunningState: IN_TIME, DelayAmount: 0, next: 2 });
    simulator.trainEvents.set(String(RfiTrainNumber), 'silent');
    expect(await read()).toMatchObject({ Warning: true });
    simulator.clock.advance(2.5 * 60 * 60_000);
    expect(await read()).toMatchObject({ RunningState: ARRIVED });
  });

  const findByNumber = async (TrainNumber: number) => {
    const guest = await BookingClient.open(simulator);
    const body = { TrainSchedule: { TrainNumber } };
    return (await guest.call<RetrieveTirvoRealTimeAnswer>(travel.retrieveTirvoRealTime, body)).TrainSchedule!;
  };

  it('is also found by its number alone, and stays the one that was found on a route', async () => {
    for (const train of await findOnRoute('RMT', 'MC_')) {
      const { RfiTrainNumber, DepartureDate, Station } = train;
      expect(await findByNumber(Number(RfiTrainNumber))).toMatchObject([{ RfiTrainNumber, DepartureDate, Station }]);
    }
    expect(await findByNumber(1)).toEqual([]);
  });

  it('shares its number with the one of the day before, which is still on its way at night', async () => {
    simulator.clock.stopAt('2027-03-01T23:30:00Z');
    const late = (await findOnRoute('RMT', 'MC_')).map(({ RfiTrainNumber }) => Number(RfiTrainNumber));
    expect(late).not.toEqual([]);
    simulator.reset();
    simulator.clock.stopAt('2027-03-01T23:30:00Z');
    const [yesterdays, todays] = await findByNumber(late.at(-1)!);
    expect(todays.RfiTrainNumber).toBe(yesterdays.RfiTrainNumber);
    expect(todays.DepartureDate).not.toBe(yesterdays.DepartureDate);
  });
});

describe('A ticket', () => {
  it('is read with the name of who travels or has bought it', async () => {
    const guest = await BookingClient.open(simulator);
    expect((await guest.readTicket('GIFT22', 'Luca', 'Moretti')).Booking.PNR).toBe('GIFT22');
    expect((await guest.readTicket('GIFT22', 'Nora', 'Bianchi')).Booking.PNR).toBe('GIFT22');
    expect(await guest.readTicket('GIFT22', 'Marco', 'Ferri')).toMatchObject({ Code: 1002 });
  });

  it('gets other seats where the fare says so', async () => {
    const guest = await BookingClient.open(simulator);
    const seatsOf = async () =>
      (await guest.readTicket('JOINT2', 'Luca', 'Moretti')).Booking.Journeys![0].Segments[0].PaxSeats!;
    const before = await seatsOf();
    const assign = (PNR: string) =>
      guest.call(operation.assignCongiuntiSeats, { PNR, FirstName: 'Luca', LastName: 'Moretti' });
    expect(await assign('JOINT2')).toEqual({ Results: [0] });
    const places = [...before, ...(await seatsOf())].map((seat) => seat.CompartmentDesignator + seat.UnitDesignator);
    expect(new Set(places).size).toBe(4);
    expect(await assign('SPLIT2')).toEqual({ Results: [2] });
  });

  it('shows what a deletion keeps until it is read again or dropped', async () => {
    const marco = await BookingClient.open(simulator, 'marco.ferri');
    const { Booking } = await marco.readTicket('PAIR22', 'Marco', 'Ferri');
    const [{ JourneySellKey }] = Booking.Journeys!;
    await marco.call(booking.deleteJourney, { Journeys: [{ JourneySellKey }] });
    const readState = () => marco.call<GetBookingAnswer>(booking.getBookingFromState);
    const { Journeys, Passengers, BookingSum } = (await readState()).Booking;
    expect(Journeys).toHaveLength(1);
    const timeOf = (date: string) => Number(/\d+/.exec(date)![0]);
    for (const { PassengerFees } of Passengers!) {
      expect(PassengerFees).toMatchObject([{ FeeCode: 'RFD' }]);
      expect(timeOf(PassengerFees![0].CreatedDate)).toBeGreaterThanOrEqual(timeOf(Booking.ModifiedDate));
    }
    expect(BookingSum.BalanceDue).toBeLessThan(0);

    expect((await marco.readTicket('PAIR22', 'Marco', 'Ferri')).Booking).toEqual(Booking);
    await marco.call(session.clearSession);
    expect(await readState()).toMatchObject({ Code: 1002 });
  });

  it.each([
    ['TMRRW2', 'Giulia', 'Bianchi', true],
    ['PNTS22', 'Luca', 'Moretti', false],
    ['PACK22', 'Luca', 'Moretti', false],
    ['STAFF2', 'Fabio', 'Costa', false],
    ['DOGGY2', 'Sara', 'Greco', false],
  ])('offers other seats where its holder may choose one: %s', async (pnr, first, last, isOffered) => {
    const { Booking } = await (await BookingClient.open(simulator)).readTicket(pnr, first, last);
    expect(Booking.Journeys![0].JourneySpecialOperation?.IsChangeSeatAvailable).toBe(isOffered);
  });

  it('is not given back once its train has left', async () => {
    const client = await BookingClient.open(simulator);
    const [there, back] = (await client.readTicket('THERE2', 'Vittorio', 'Serra')).Booking.Journeys!;
    expect([there, back].map(({ Segments }) => Segments[0].AllowCancel)).toEqual([false, true]);
    const drop = ({ JourneySellKey }: typeof there) =>
      client.call(booking.deleteJourney, { WaiveFee: false, Journeys: [{ JourneySellKey }] });
    expect(await drop(there)).toHaveProperty('Code');
    expect(await drop(back)).not.toHaveProperty('Code');
  });

  it('is printed as the session has read it last, and not before it is paid', async () => {
    const giulia = await BookingClient.open(simulator, 'giulia.bianchi');
    const print = () => giulia.call<GetPDFTicketAnswer>(booking.getPDFTicket);
    await giulia.readTicket('TODAY2', 'Giulia', 'Bianchi');
    await giulia.readTicket('TMRRW2', 'Giulia', 'Bianchi');
    const pdf = await (await simulator.fetch((await print()).PdfUrl)).text();
    expect(pdf).toContain('TMRRW2');
    await giulia.readTicket('LCKED2', 'Elena', 'Conti');
    expect(await print()).toMatchObject({ Code: 1056 });
  });
});

describe('What is added to a ticket', () => {
  const finalize = (client: BookingClient) => client.call<FinalizeBookingAnswer>(booking.finalizeBooking);
  const benefitOf = async (client: BookingClient, kind: AncillaryKind) => {
    const { CustomerId } = client.login.Agent!;
    const answer = await client.call<GetLoyaltyPointsAnswer>(customer.getLoyaltyPoints, { CustomerId });
    return (answer.LoyaltyBenefits as LoyaltyBenefitData[]).find(({ Type }) => Type === kind)?.RemainingAvailability;
  };

  it.each([
    ['marco.ferri', 'PAIR22', 3, ['RMT', 'MC_'], false],
    ['marco.ferri', 'PAIR22', 3, ['RMT'], true],
    ['elena.conti', 'FREE22', -1, ['RMT', 'MC_'], true],
  ])('free lounges for %s on %s, %i left, in %s', async (name, PNR, left, DepartureStation, isGranted) => {
    const client = await BookingClient.open(simulator, name);
    const { Name, Surname } = client.login.Agent!;
    await client.readTicket(PNR, Name, Surname);
    expect(await benefitOf(client, AncillaryKind.Lounge)).toBe(left);
    const asked = { PNR, DepartureStation, CostType: LoungeCostType.AutomaticFree, OperationType: 0 };
    const answer = await client.call<ManageLoungeAnswer>(booking.manageLounge, asked);
    expect(answer.Booking?.BookingSum.BalanceDue).toBe(isGranted ? 0 : undefined);
    if (!isGranted) return;

    // Nothing is spent or stored before the end.
    const other = await BookingClient.open(simulator, name);
    const isOffered = async () =>
      (await other.readTicket(PNR, Name, Surname)).Booking.Journeys![0].JourneySpecialOperation?.IsLoungeEligible;
    expect(await isOffered()).toBe(true);
    expect((await finalize(client)).BookingSummary?.PNR).toBe(PNR);
    expect(await isOffered()).toBe(false);
    expect(await benefitOf(client, AncillaryKind.Lounge)).toBe(left < 0 ? left : left - 2);
  });

  it('by mail needs the signature of the offer, by hand the ticket', async () => {
    const guest = await BookingClient.open(simulator);
    const address = location.origin + simulator.linkToUpgrade('GUEST2');
    expect(DeepLinkParser.GetDeepLinkInfo(address)?.data).toContain('dlink=manage-upgrade-ext');
    const page = await simulator.fetch(`${location.origin}/_simulator/`);
    expect(await page.text()).toContain('Upgrade for GUEST2');
    const link = new URL(address).searchParams;
    const [PNR, SourceTrain, ClassOfService, Cost, SecurityString] = ['pnr', 'ts', 'cs', 'c', 's'].map((name) =>
      link.get(name)!,
    );
    const offer = { PNR, SourceTrain, ClassOfService, Cost, CostType: UpgradeCostType.Automatic };
    const upgrade = (more = {}) => guest.call<ManageUpgradeAnswer>(booking.manageUpgrade, { ...offer, ...more });
    const refused = { Code: ErrorCode.InvalidPromotionRequest };
    expect(await upgrade()).toMatchObject(refused);
    expect(await upgrade({ SecurityString: 'guessed' })).toMatchObject(refused);
    expect(await upgrade({ SecurityString, ClassOfService: 'SC' })).toMatchObject(refused);
    const { Booking } = await upgrade({ SecurityString });
    expect(Booking).toMatchObject({ CostUpgradeForPax: 15, BookingContact: { FirstName: 'Mario', LastName: 'Rossi' } });
    // Once more for the ticket that the session now holds: still one upgrade.
    expect((await upgrade()).Booking?.BookingSum.BalanceDue).toBe(15);
  });
});

describe('A travel pack', () => {
  const find = (client: BookingClient, body: object) =>
    client.call<RetrieveProductAssetsAnswer>(product.retrieveProductAssetsRealTime, body);

  it.each([
    ['e-mail', 'CRN2200001', { Customer: { Email: 'Luca.Moretti@example.com' } }, ['PACK22']],
    ['somebody else’s e-mail', 'CRN2200001', { Customer: { Email: 'marco.ferri@example.com' } }, undefined],
    ['business', 'CRN2200003', { Customer: {}, Partner: { PartnerIdHolder: '700045' } }, ['FIRMA2']],
    ['nothing', 'CRN2200001', { Customer: {} }, undefined],
  ])('is found by its code and %s', async (_, AssetID, holder, tickets) => {
    const guest = await BookingClient.open(simulator);
    const { Assets } = await find(guest, { ...holder, Asset: { AssetID, Type: 0 }, PagingControl: null });
    expect(Assets?.[0]?.Booking?.map(({ RecordLocator }) => RecordLocator)).toEqual(tickets);
  });

  it('is told to its holder with all others', async () => {
    const luca = await BookingClient.open(simulator, 'luca.moretti');
    const { CustomerId: CustomerIdHolder } = luca.login.Agent!;
    const { Assets } = await find(luca, { Customer: { CustomerIdHolder }, Asset: { Type: 0 } });
    expect(Assets).toMatchObject([
      { Status: 0, AvailableCoupons: 9 },
      { Status: 1, AvailableCoupons: 5 },
    ]);
  });
});

describe('The wallet-pass service', () => {
  const { BASE_URL, getPassPnr, getPassLoyalty } = ENV.api.sharing;
  const askForCard = (id: string, key: string) =>
    simulator.fetch(
      BASE_URL +
        getPassLoyalty.android
          .replace('{CUSTOMER_ID}', id)
          .replace('{CUSTOMER_ID_HASH}', DataHelper.Md5HashStr(id + key)),
    );

  it('gives a card only for the right hash', async () => {
    const [, { agent }] = simulator.accounts;
    const { jwtTokenUrl } = (await (await askForCard(agent!.CustomerId, getPassLoyalty.sharedKey)).json()) as {
      jwtTokenUrl: string;
    };
    expect(await (await simulator.fetch(jwtTokenUrl)).text()).toContain('Giulia Bianchi');
    expect((await askForCard(agent!.CustomerId, 'other')).status).toBe(403);
  });

  it.each([
    ['Giulia', 200],
    ['Mario', 400],
  ])('gives a pass for who travels: %s', async (passengerName, status) => {
    const detail = {
      departureStationCode: 'MC_',
      arrivalStationCode: 'RMT',
      passengerName,
      passengerSurname: 'Bianchi',
    };
    const body = JSON.stringify({ pnr: 'TODAY2', pnrPassRequestDetails: [detail] });
    const preflight = await simulator.fetch(BASE_URL + getPassPnr.android, { method: 'OPTIONS' });
    expect(preflight.headers.get('access-control-allow-headers')).toContain('content-type');
    expect((await simulator.fetch(BASE_URL + getPassPnr.android, { method: 'POST', body })).status).toBe(status);
  });
});
