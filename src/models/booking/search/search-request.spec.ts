import { JourneySide } from '~/models/reference/journey-enums';
import type { Carnet } from '~/models/shop/carnet';
import { createStation } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, JourneyDirection, SessionIntent } from '~/models/booking/booking-identity';
import type { BookingState } from '~/models/booking/booking-state';
import { createBookingState } from '~/models/booking/booking-state';
import { Cart } from '~/models/booking/cart/cart';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import { SearchRequest } from './search-request';

const json = (...utc: Parameters<typeof Date.UTC>) => `/Date(${Date.UTC(...utc)}+0000)/`;

function compose(changes: Partial<BookingState> = {}): SearchRequest {
  const request = new SearchRequest();
  request.composeFromState({
    ...createBookingState(),
    route: { dep: createStation('RMT'), arr: createStation('MC_') },
    ...changes,
  });
  return request;
}

describeInEveryZone('The days of a search', () => {
  beforeAll(() => vi.useFakeTimers({ now: new Date(2026, 5, 1, 23, 30) }));
  afterAll(() => vi.useRealTimers());

  it('are those picked on the device, from midnight to midnight in Italy', () => {
    const dates = { outbound: new Date(2026, 5, 10), inbound: new Date(2026, 9, 25, 23, 59) };
    expect(compose({ dates })).toMatchObject({
      RoundTrip: true,
      IntervalStartDateTime: json(2026, 5, 9, 22),
      IntervalEndDateTime: json(2026, 5, 10, 21, 59),
      // The day on which the clocks go back.
      RoundTripIntervalStartDateTime: json(2026, 9, 24, 22),
      RoundTripIntervalEndDateTime: json(2026, 9, 25, 22, 59),
    });
  });

  it('include today as the return of a one-way trip', () => {
    expect(compose({ dates: { outbound: new Date(2026, 5, 10), inbound: null } })).toMatchObject({
      RoundTrip: false,
      RoundTripIntervalStartDateTime: json(2026, 4, 31, 22),
      RoundTripIntervalEndDateTime: json(2026, 5, 1, 21, 59),
    });
  });
});

describe('SearchRequest', () => {
  it('takes route, passengers, dog and promotions from the state', () => {
    const employeeOffer = { OfferType: 0, Contacts: [] };
    const request = compose({
      route: { dep: { ...createStation('ROM'), isMac: 'TRUE' }, arr: createStation('MC_') },
      paxs: { adult: 2, young: 1, child: 3, infant: 1, senior: 4, pet: 1, passengers: [] },
      promocode: { code: ' SUMMER ', hidden: false },
      cart: new Cart({ employeeOffer }),
    });
    expect(request).toMatchObject({
      DepartureStation: 'ROM',
      ArrivalStation: 'MC_',
      HasMac: true,
      AdultNumber: 2,
      YoungNumber: 1,
      ChildNumber: 3,
      InfantNumber: 1,
      SeniorNumber: 4,
      CurrencyCode: 'EUR',
      AncillaryService: { PetService: true },
      Promocode: 'SUMMER',
      // The first staff offer has the number 0.
      AgentPromotion: { EmployeeOffersType: 0, CustomerCredentials: null },
    });
    expect(SearchRequest.SearchHasEmployeeOffer(request)).toBe(true);
    expect(compose({ promocode: { code: '', hidden: false } }).Promocode).toBeNull();
  });

  it("asks for the carnet's own fare", () => {
    const [, product] = ProductCatalogue;
    const carnet = { carnetId: 'C1', fareInfo: { fareBasis: { code: 'CRN10' } }, product, fareType: 'F' } as Carnet;
    const identity = new BookingIdentity({
      intent: SessionIntent.BuyTicket,
      currency: Currency.Carnet,
      asset: carnet,
    });
    expect(compose({ identity, cart: new Cart({ identity }) })).toMatchObject({
      CurrencyCode: 'CRN',
      ProductName: 'CRN10',
      ProductClass: 'T',
      FareType: 'F',
    });
  });

  it('adds special operations to those it has, also on a copy of a frozen request', () => {
    const sent = new SearchRequest();
    sent.addLeaveNow(JourneySide.Inbound);
    Object.freeze(sent.JourneySpecialOperation);
    const copy = new SearchRequest(Object.freeze(sent));
    copy.addChangeTime(JourneySide.Outbound);

    expect(copy.JourneySpecialOperation).toEqual({
      LeaveNowJourneyDirection: JourneyDirection.Return,
      ChangeTimeJourneyDirection: JourneyDirection.Forward,
    });
    expect(sent.JourneySpecialOperation).toEqual({ LeaveNowJourneyDirection: JourneyDirection.Return });
  });

  it.each<[string, boolean, Partial<SearchRequest>]>([
    ['one adult', true, {}],
    ['no arrival', false, { ArrivalStation: '' }],
    ['a child alone', false, { AdultNumber: 0, ChildNumber: 1 }],
    ['a senior alone', true, { AdultNumber: 0, SeniorNumber: 1 }],
    ['a round trip without its return', false, { RoundTrip: true, RoundTripIntervalEndDateTime: null }],
    ['a one-way trip without a return', true, { RoundTripIntervalEndDateTime: null }],
  ])('is valid or not: %s', (_, isValid, changes) => {
    expect(new SearchRequest({ ...compose({ paxs: ONE_ADULT }), ...changes }).validate()).toBe(isValid);
  });

  it("finds the customer's voucher in any letter case, and none where there is none", () => {
    const request = new SearchRequest({ AgentPromotion: { AgentPromotionId: 'abc' } });
    expect(SearchRequest.HasPromoCrmVoucher(request, 'ABC')).toBe(true);
    expect(SearchRequest.HasPromoCrmVoucher(request, null)).toBe(false);
    expect(SearchRequest.HasPromoCrmVoucher(new SearchRequest(), 'ABC')).toBe(false);
  });
});
