import { ENV } from '~/config/env';
import type { FinalizeBookingAnswer, GetBookingAnswer } from '~/models/api/booking-messages';
import type { HoldBookingBody } from '../src/models/api/composed-messages';
import { FeeCode } from '../src/models/booking/charges/fee-code';
import { AncillaryOperation } from '../src/models/booking/hold/ancillary-service';
import { PaxType } from '../src/models/booking/passengers/pax-type';
import { PaymentType } from '../src/models/booking/payment/payment-enums';
import type { Choice, SearchOptions } from './booking-client';
import { BookingClient, CARD } from './booking-client';
import type { Simulator } from './simulator';
import { createSimulator } from './simulator';

const { booking } = ENV.api;
const { Add } = AncillaryOperation;

let simulator: Simulator;
beforeEach(() => {
  simulator = createSimulator();
  simulator.clock.stopAt('2027-03-01T08:00:00Z');
});

const CHECK = { RequestAncillaryService: true, RequestPetAncillaryService: true };
const lounges = (...stations: string[]): Partial<HoldBookingBody> => ({
  AncillaryService: { LoungeData: { Lounges: stations.map((LoungeStation) => ({ LoungeStation, Operation: Add })) } },
});
const check = (client: BookingClient, choices: Choice[], passengers = [PaxType.Adult]) =>
  client.hold(choices, passengers, {
    ...CHECK,
    Passengers: passengers.map((type) => ({ PaxType: type, EmailAddress: '' })),
  });
const readState = async (client: BookingClient) =>
  (await client.call<GetBookingAnswer>(booking.getBookingFromState)).Booking;
const finalize = (client: BookingClient, more = {}) =>
  client.call<FinalizeBookingAnswer>(booking.finalizeBooking, more);

/** The nth train of the day, see the list in the README. */
async function chooseTrain(client: BookingClient, position: number, options?: SearchOptions): Promise<Choice[]> {
  const { JourneyDateMarkets } = await client.search(options);
  const journey = JourneyDateMarkets![0].Journeys![position - 1];
  return [{ journey, fare: journey.Segments[0].Fares!.find(({ FareBasisCode }) => FareBasisCode === 'SBAS')! }];
}

describe('A check of ancillaries', () => {
  it('is a hold: it replaces the booking by one that can not be finished', async () => {
    const guest = await BookingClient.open(simulator);
    const choices = await guest.choose('SBAS');
    await guest.hold(choices);
    await guest.pay({ PaymentMethodType: PaymentType.Voucher, AccountNumber: '11111111111111111' });
    expect((await readState(guest)).Payments).toHaveLength(1);

    const { Booking } = await check(guest, choices);
    expect(Booking?.ExtraInfo?.TirvoStarRegistrationRules?.PowerOn).toBe(true);
    expect(Booking?.Journeys?.[0].AncillaryService).toMatchObject({
      LoungeData: { LoungeStation: 'RMT', Amount: 25, Selected: false },
      PetData: { AmountPet: 10 },
    });
    expect(await readState(guest)).toMatchObject({ Passengers: [{ FirstName: '' }], Payments: [] });
    await guest.payByCard();
    expect(await finalize(guest)).toMatchObject({ Code: 1013 });
  });

  it('offers no place for a dog on some trains', async () => {
    const guest = await BookingClient.open(simulator);
    const { Booking } = await check(guest, await chooseTrain(guest, 3));
    expect(Booking?.Journeys?.[0].AncillaryService).not.toHaveProperty('PetData');
  });
});

describe('A hold', () => {
  it('drops a part payment, and tells only the refund option that was bought', async () => {
    const guest = await BookingClient.open(simulator);
    const choices = await guest.choose('SBAS');
    const withOption = { AncillaryService: { ErasabilityOption: { Operation: Add } } };
    const held = await guest.hold(choices, [PaxType.Adult], withOption);
    expect(Object.keys(held.Booking?.Journeys?.[0].AncillaryService ?? {})).toEqual(['ErasabilityOption']);
    await guest.pay({ PaymentMethodType: PaymentType.Voucher, AccountNumber: '11111111111111111' });

    const again = await guest.hold(choices);
    expect(again.Booking).toMatchObject({ Payments: [], BookingSum: { BalanceDue: 71.8 } });
    expect(again.Booking?.Journeys?.[0]).not.toHaveProperty('AncillaryService');
  });

  it('warns of what was offered and ran out', async () => {
    const guest = await BookingClient.open(simulator);
    const choices = await chooseTrain(guest, 9);
    expect((await check(guest, choices)).Booking?.Journeys?.[0].AncillaryService).toHaveProperty('LoungeData');
    expect(await guest.hold(choices, [PaxType.Adult], lounges('RMT'))).toMatchObject({ Warnings: [{ Code: 1507 }] });
  });

  it.each([
    ['keeps the lounge of a ticket on another train', undefined, 1, []],
    ['keeps one that was free', 'marco.ferri', 1, []],
    ['warns when the other train has none', undefined, 9, [{ Code: 1047 }]],
  ])('%s', async (_, customer, position, Warnings) => {
    const client = await BookingClient.open(simulator, customer);
    await client.hold(await client.choose('SBAS'), [PaxType.Adult], lounges('RMT'));
    await client.payByCard();
    const bought = await finalize(client, { ProductName: 'Lounge a Consumo' });
    await client.readTicket(bought.BookingSummary!.PNR);
    const held = await client.hold(await chooseTrain(client, position, { inDays: 10 }));
    expect(held.Warnings).toMatchObject(Warnings);
    expect(held.Booking?.Journeys?.[0].Segments[0].PaxSSRs).toHaveLength(Warnings.length === 0 ? 1 : 0);
    // No access to a lounge is used up again.
    expect(await finalize(client)).not.toMatchObject({ Code: 1546 });
  });

  it('lets a dog follow its people to another class, at the price there', async () => {
    const guest = await BookingClient.open(simulator);
    const choices = await guest.choose('SBAS');
    const Pets = choices.map(({ journey: { JourneySellKey } }) => ({ JourneySellKey, PetBase: Add }));
    await guest.hold(choices, [PaxType.Adult], { AncillaryService: { PetData: { Pets } } });
    await guest.payByCard();
    await guest.readTicket((await finalize(guest)).BookingSummary!.PNR);
    const held = await guest.hold(await guest.choose('PBAS', { inDays: 10 }));
    expect(held.Warnings).toEqual([]);
    expect(held.Booking?.Journeys?.[0].Segments[0].PaxSSRs).toMatchObject([
      { FeeCode: FeeCode.PET_FALDENO, Amount: 20 },
    ]);
  });
});

describe('Free lounges', () => {
  const PAIR = [PaxType.Adult, PaxType.Adult];

  it('are counted, used where they are enough, and named at the end', async () => {
    const marco = await BookingClient.open(simulator, 'marco.ferri');
    const choices = await marco.choose('SBAS', { backInDays: 12, passengers: PAIR });
    const benefit = { ProductName: 'Lounge a Consumo', RemainingAvailability: 3 };
    expect((await check(marco, choices, PAIR)).Booking?.Journeys?.[0]).toMatchObject({
      BenefitStatus: 4,
      LoyaltyBenefit: benefit,
    });

    // Three accesses cover two travellers in one lounge; they pay for the other.
    const { Booking } = await marco.hold(choices, PAIR, lounges('RMT', 'MC_'));
    const codes = Booking?.Journeys?.flatMap(({ Segments }) => Segments[0].PaxSSRs!.map(({ FeeCode }) => FeeCode));
    expect(codes).toEqual(['LLRM', 'LLRM', 'LMC_', 'LMC_']);
    expect(Booking?.Journeys?.map(({ LoyaltyBenefit }) => !!LoyaltyBenefit)).toEqual([true, false]);
    await marco.pay({ ...CARD, AccountNumber: '4242424242424242' });
    expect(await finalize(marco)).toMatchObject({ Code: 1546 });
    expect(await finalize(marco, { ProductName: 'Lounge a Consumo' })).toHaveProperty('BookingSummary');

    const next = await BookingClient.open(simulator, 'marco.ferri');
    expect((await check(next, await next.choose('SBAS', { passengers: PAIR }), PAIR)).Booking).toMatchObject({
      Journeys: [{ BenefitStatus: 5, LoyaltyBenefit: { RemainingAvailability: 1 } }],
    });
  });

  it.each([
    ['elena.conti', 1, 1, 0],
    ['elena.conti', 2, 3, 25],
    ['luca.moretti', 2, 2, 0],
  ])('of %s with %i travellers have the status %i', async (name, count, BenefitStatus, Amount) => {
    const customer = await BookingClient.open(simulator, name);
    const passengers = PAIR.slice(0, count);
    const { Booking } = await check(customer, await customer.choose('SBAS', { passengers }), passengers);
    const [journey] = Booking!.Journeys!;
    expect(journey).toMatchObject({ BenefitStatus, AncillaryService: { LoungeData: { Amount } } });
  });
});
