import { AppGlobals } from '~/config/app-globals';
import type { Booking, Fare } from '~/models/api/booking-records';
import type { BookingState } from '~/models/booking/booking-state';
import { createBookingState } from '~/models/booking/booking-state';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import type { Cart } from '~/models/booking/cart/cart';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { HoursRange, OrderBy, SearchFilter } from '~/models/booking/search/search-filter';
import { SearchRequest } from '~/models/booking/search/search-request';
import { Currency } from '~/models/common/currency';
import { JourneySide } from '~/models/reference/journey-enums';
import type { Carnet } from '~/models/shop/carnet';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { RideRequestMode, RideSide } from '~/models/travel/ride';
import { createBooking, createFare, createJourney } from '~/testing/booking-fixtures';
import { createBoughtTicket, createRide } from '~/testing/bought-tickets';
import { createHeldCart, createNamedView, outboundJourney, promotedFare } from '~/testing/held-carts';
import { AnalyticsEvent } from './analytics-event';
import { DataLayer } from './analytics-report';
import type { AnalyticsReport } from './analytics-report';
import type { AnalyticsSnapshot } from './analytics-snapshot';
import { AnalyticsAncillaryAction, AnalyticsTicketAction } from './analytics-value';
import * as reports from './booking-reports';
import type { PushPayload } from './push-message';

const FRIDAY = new Date(2026, 5, 12, 8, 10);
const SUNDAY = new Date(2026, 5, 14, 17, 30);
const { Outbound, Inbound } = JourneySide;

const wayBack = createJourney('BACK', ['MC_', 'RMT'], createFare('BACK-fare', { prices: { ADT: 50, CHD: 25 } }));
const twoJourneys = {
  journeyOut: createNamedView(outboundJourney, { depTime: FRIDAY }),
  journeyIn: createNamedView(wayBack, { depTime: SUNDAY }),
};
const carnet = {
  carnetId: 'CRN-7',
  productId: 'PACK10',
  price: 100,
  couponsTot: '8',
  fareInfo: { id: 'SA', fareBasis: { code: 'CARNETBASE' } },
} as Carnet;

const createSnapshot = (booking: Partial<BookingState>, isCustomerLogged = true): AnalyticsSnapshot => ({
  booking: { ...createBookingState(), ...booking },
  currentIdentity: new BookingIdentity(),
  auth: {} as AnalyticsSnapshot['auth'],
  isCustomerLogged,
  settings: null,
});

/** The passengers of a ticket, by their type. */
const travellers = (...types: PaxType[]): Partial<Booking> => {
  const [first] = createBooking([]).Passengers ?? [];
  return { Passengers: types.map((type, PassengerNumber) => ({ ...first, PaxType: type, PassengerNumber })) };
};

const rides = [
  createRide('OUT', ['RMT', 'MC_'], FRIDAY),
  createRide('BACK', ['MC_', 'RMT'], SUNDAY, { Segments: createJourney('BACK', ['MC_', 'RMT']).Segments }),
];

type Purchase = [ticket: ReturnType<typeof createBoughtTicket>, cart: Cart, promocode?: string];

function tellPurchase(...[ticket, cart, code = '']: Purchase) {
  const promocode = { code, hidden: false };
  const told = reports.trackSuccessTicketPurchase(createSnapshot({}), ticket, promocode, cart);
  return { told, params: told[0].params, items: told[0].params['items'] as readonly Record<string, unknown>[] };
}

describe('the report of a purchase', () => {
  const family = travellers(PaxType.Adult, PaxType.Adult, PaxType.Child, PaxType.Infant);
  const paxs = { ...ONE_ADULT, adult: 2, child: 1, infant: 1 };

  it('lists a round trip of two adults and a child as six items, the infant as none', () => {
    const ticket = createBoughtTicket(rides, family, { totalCost: 300.5 });
    const cart = createHeldCart({ cart: { paxs, ...twoJourneys }, journeys: [outboundJourney, wayBack] });
    const { told, params, items } = tellPurchase(ticket, cart);
    expect(told.map(({ event }) => event)).toEqual([AnalyticsEvent.PURCHASE]);
    expect(params).toMatchObject({
      transaction_id: 'A/R - K7P4XQ',
      affiliation: 'KDR - App',
      currency: 'EUR',
      value: 300.5,
    });
    expect(params).not.toHaveProperty('coupon');

    const [out, back] = [(59.9 * 2 + 29.9) / 3, (40 * 2 + 20) / 3].map((price) => Number(price.toFixed(2)));
    const type = (item: Record<string, unknown>) => /pax: (\w+)/.exec(String(item['item_id']))?.[1];
    expect(items.map((item) => [type(item), item['item_name'], item['price']])).toEqual([
      ['ADT', 'RMT - MC_', out],
      ['ADT', 'RMT - MC_', out],
      ['ADT', 'MC_ - RMT', back],
      ['ADT', 'MC_ - RMT', back],
      ['CHD', 'RMT - MC_', out],
      ['CHD', 'MC_ - RMT', back],
    ]);
    expect(items[0]).toEqual(items[1]);
    expect(items[0]['item_category']).toBe('NonOfferta (Kelvra - Low Cost)');
    expect(items[0]['item_id']).toBe(
      'RMT - MC_ ( ambiente: Kelvra; offerta: Low Cost in Kelvra; pax: ADT;' +
        ' data_partenza_andata: ven-12-06-2026; data_partenza_ritorno: dom-14-06-2026; tratta: RMT - MC__AR_; );',
    );
  });

  it('tells whether the promotion code has counted, and of seats that cost something', () => {
    const ticket = createBoughtTicket(rides.slice(0, 1));
    const seat = { ChargeType: ChargeType.ServiceCharge, ChargeCode: FeeCode.SEAT_EX_KELVRA_CINEMA, Amount: 5 };
    const idOf = (...purchase: Purchase) => tellPurchase(...purchase).items[0]['item_id'];
    expect(idOf(ticket, createHeldCart({ charges: [seat] }), 'SUMMER')).toBe(
      'RMT - MC_ ( ambiente: Kelvra; offerta: Low Cost in Kelvra; pax: ADT; promocode: SUMMER - [utilizzato]; ' +
        ' fee: cambioPosto data_partenza_andata: ven-12-06-2026; tratta: RMT - MC__A_; );',
    );
    const roundTrip = createHeldCart({ journeys: [outboundJourney, wayBack] });
    expect(idOf(ticket, roundTrip, 'SUMMER')).toContain(' promocode: SUMMER - [parzialmente utilizzato]; ');
  });

  it('counts the lock of a price, not the ticket', () => {
    const fareLockChoice = { priceForBooking: 6 } as FareLockChoice;
    const cart = createHeldCart().with({ fareLockChoice });
    expect(tellPurchase(createBoughtTicket(rides, {}, { totalCost: 90 }), cart).params['value']).toBe(6);
  });

  it.each([
    ['8', 12.5],
    ['0', 0],
    ['ten', 0],
  ])('counts one of %s coupons of a carnet, and tells then that it was used', (couponsTot, value) => {
    const identity = { currency: Currency.Carnet, asset: { ...carnet, couponsTot } };
    const ticket = createBoughtTicket(rides.slice(0, 1), family);
    const passengers = [PaxType.Adult, PaxType.Child, PaxType.Adult].map((paxType) => ({ paxType }) as Passenger);
    const cart = createHeldCart({ identity }).with({ paxs: { ...paxs, passengers } });
    const { told, params, items } = tellPurchase(ticket, cart, 'SUMMER');
    expect(params).toMatchObject({ value, coupon: 'CARNETBASE', currency: 'EUR' });
    expect(items[0]['item_id']).toContain(' carnet: PACK10; ordine: CRN-7;  data_partenza_andata');
    expect(told[1]).toEqual({
      event: AnalyticsEvent.UTILIZZO_COUPON,
      params: { event_detail: 'A - ABC123::RMT-MC_;Coupon;A - Kelvra, A - Low Cost;ADT,CHD' },
      dataLayer: DataLayer.UserAndRoute,
    });
  });

  it('counts points as the payment has quoted them, and tells what they were spent on', () => {
    const Payments = [{ QuotedAmount: 4200 }] as Booking['Payments'];
    const ticket = createBoughtTicket(rides, { Payments });
    const identity = { currency: Currency.LoyaltyPoint };
    const cart = createHeldCart({ identity, cart: twoJourneys, journeys: [outboundJourney, wayBack] });
    const { told, params, items } = tellPurchase(ticket, cart);
    expect(params).toMatchObject({ value: 4200, currency: 'EUR' });
    expect(items[0]['item_id']).toContain('pax: ADT; loyalty;  data_partenza_andata');
    expect(told[1]).toMatchObject({
      event: AnalyticsEvent.UTILIZZO_LOYALTY,
      params: {
        event_detail: 'A/R - ABC123::RMT-MC_;Loyalty;A - Kelvra, A - Low Cost;B - Kelvra, B - Low Cost;',
      },
    });
  });

  it('tells of a change only the journey that was changed, at the price of the change', () => {
    const before = createBoughtTicket(rides, family, { modificationDate: new Date(2026, 5, 1, 10) });
    const ticket = createBoughtTicket(rides, family, { modificationDate: new Date(2026, 5, 3, 9, 5) });
    const cart = createHeldCart({
      identity: {
        intent: SessionIntent.EditJourney,
        subIntent: SessionIntent.EditJourneyLeaveNow,
        asset: before,
        assetParams: { sellKeys: ['BACK'], targetSides: [Inbound] },
      },
      cart: { paxs, ...twoJourneys },
      journeys: [outboundJourney, wayBack],
    });
    vi.spyOn(cart, 'amountsRecap', 'get').mockReturnValue({ ...cart.amountsRecap, totalCost: 21 });
    const { params, items } = tellPurchase(ticket, cart, 'SUMMER');
    expect(params).toMatchObject({ transaction_id: 'A/R - K7P4XQ Modifica 03.06.2026 - 09.05', value: 21 });
    expect(items.map((item) => [item['item_name'], item['price']])).toEqual([
      ['MC_ - RMT', 7],
      ['MC_ - RMT', 7],
      ['MC_ - RMT', 7],
    ]);
    expect(items[0]['item_id']).toMatch(/pax: ADT; fee: partiOra data_.+ timestamp: 09\.05 03\.06\.2026$/);
  });

  it.each([Currency.Euro, Currency.LoyaltyPoint, Currency.Carnet])(
    'still tells of a purchase in %s whose records lack almost everything',
    (currency) => {
      const fareElected = { ...promotedFare, PaxFares: undefined };
      const pristine = { ...outboundJourney, Segments: [] };
      const bare = createNamedView(outboundJourney, { fareElected, pristine, productElected: undefined });
      const cart = createHeldCart({ identity: { currency, asset: currency === Currency.Carnet ? carnet : null } });
      const emptyCart = cart.with({ journeyOut: bare, paxs: null });
      const ticket = createBoughtTicket(rides, { Payments: undefined }, { getBookingSource: null, totalCost: NaN });
      const noFare = emptyCart.with({ journeyOut: { ...bare, fareElected: undefined as Fare | undefined } });
      for (const spoilt of [emptyCart, noFare, cart.with({ journeyOut: null, journeyIn: bare })]) {
        const { told, items } = tellPurchase(ticket, spoilt, 'SUMMER');
        expect(items.length).toBeGreaterThan(0);
        expect(JSON.stringify(told)).not.toMatch(/null|undefined|NaN|Infinity/);
        const now = createSnapshot({ cart: spoilt, identity: spoilt.identity });
        const steps = [
          ...reports.trackBookingFlow_resultsBySide(now, null, true),
          ...reports.trackBookingFlow_upsellFareBySide(now, null, false),
          ...reports.trackBookingFlow_passengers(now),
          ...reports.trackBookingFlow_payment(now),
          ...reports.trackBookingFlow_success(now, ticket),
        ];
        expect(JSON.stringify(steps)).not.toMatch(/null|undefined|NaN|Infinity/);
      }
    },
  );
});

describe('the reports of the steps of a booking', () => {
  const searchReq = new SearchRequest({
    DepartureStation: 'RMT',
    ArrivalStation: 'MC_',
    RoundTrip: true,
    AdultNumber: 1,
    ChildNumber: 1,
    InfantNumber: 1,
  });
  const roundTrip = createHeldCart({ cart: twoJourneys, journeys: [outboundJourney, wayBack] });
  const tell = ([{ event, params }, ...others]: readonly AnalyticsReport[]) => {
    expect([event, others]).toEqual([AnalyticsEvent.SCREEN_VIEW, []]);
    return params;
  };

  it('tells a search with its dates and everybody who travels; companies only hear of adults', () => {
    const { DOMAIN } = AppGlobals;
    const promocode = { code: 'SUMMER', hidden: true };
    const now = createSnapshot({ searchReq, promocode, dates: { outbound: FRIDAY, inbound: SUNDAY } });
    const search = {
      screen_name: 'Booking - Search',
      sessione_login: 'si',
      data_partenza_andata: 'ven-12-06-2026',
      data_partenza_ritorno: 'dom-14-06-2026',
      mercato: 'RMT - MC__AR_',
      tratta: 'RMT - MC__AR_',
      promocode: 'SUMMER',
      numero_adulti: 1,
    };
    const others = { numero_senior: 0, numero_giovani: 0, numero_bambini: 1, numero_infanti: 1 };
    expect(tell(reports.trackBookingFlow_search(now))).toEqual({ ...search, ...others, numero_passeggeri: 3 });

    Object.assign(AppGlobals, { DOMAIN: 'EXT' });
    try {
      expect(tell(reports.trackBookingFlow_search(now))).toEqual({ ...search, numero_passeggeri: 1 });
    } finally {
      Object.assign(AppGlobals, { DOMAIN });
    }
  });

  it('tells the train and fare chosen on a side, prices in points without decimals', () => {
    const fareElected = createFare('F', { prices: { ADT: 30.4, CHD: 20.26 } });
    const journeyOut = { ...twoJourneys.journeyOut, fareElected };
    const tellChoice = (currency: Currency, side: JourneySide | null, isOutbound: boolean) => {
      const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency });
      const cart = roundTrip.with({ identity, journeyOut, journeyIn: null });
      const now = createSnapshot({ identity, searchReq, cart }, false);
      return {
        results: tell(reports.trackBookingFlow_resultsBySide(now, side, isOutbound)),
        fares: tell(reports.trackBookingFlow_upsellFareBySide(now, side, isOutbound)),
      };
    };
    const { results, fares } = tellChoice(Currency.Euro, null, true);
    expect(results).toMatchObject({
      screen_name: 'Booking EUR - Risultati Andata',
      sessione_login: 'no',
      mercato: 'RMT - MC__AR_',
      tratta: 'RMT - MC__AR_',
      data_partenza_andata: 'ven-12-06-2026',
      offerta_viaggio_andata: 'Low Cost in Kelvra',
      numero_treno_andata: '990',
      prezzo_andata: 50.66,
    });
    // The way back of the round trip is still to be chosen.
    expect(fares).toEqual({ ...results, screen_name: 'Booking EUR - Upsell Andata', tratta: 'RMT - MC__A_' });
    expect(tellChoice(Currency.LoyaltyPoint, Outbound, false).results['prezzo_andata']).toBe(51);
    expect(tellChoice(Currency.Euro, null, false).results['screen_name']).toBe('Booking EUR - Risultati Ritorno');
  });

  it('tells what is due, and that changes of tickets bought with points are paid in euro', () => {
    const pay = (fields: Partial<BookingIdentity>, changes: Partial<Cart> = {}) => {
      const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, ...fields });
      const cart = roundTrip.with({ identity, ...changes });
      const {
        screen_name: screen,
        totale,
        tratta,
      } = tell(reports.trackBookingFlow_payment(createSnapshot({ identity, cart })));
      expect(tratta).toBe('RMT - MC__AR_');
      return [screen, totale];
    };
    const fareLockChoice = { priceForBooking: 6 } as FareLockChoice;
    const { EditJourney, ConfirmFareLockTicket } = SessionIntent;
    expect(pay({ currency: Currency.Euro })).toEqual(['Booking EUR - Pagamento', 189.7]);
    expect(pay({ currency: Currency.Euro }, { fareLockChoice })).toEqual(['Booking EUR - Pagamento', 6]);
    expect(pay({ currency: Currency.Carnet, asset: carnet })).toEqual(['Booking CRN - Pagamento', 0]);
    expect(pay({ currency: Currency.LoyaltyPoint, intent: EditJourney })[0]).toBe('Modifica Booking EUR - Pagamento');
    const locked = { currency: Currency.LoyaltyPoint, intent: ConfirmFareLockTicket };
    expect(pay(locked)[0]).toBe('Modifica Booking LYP - Pagamento');
  });

  it('tells the route of a ticket, none when every journey was cancelled', () => {
    const identity = new BookingIdentity({ intent: SessionIntent.CancelAndRefund, currency: Currency.Euro });
    const now = createSnapshot({ identity });
    const screen_name = 'Cancellazione Booking EUR - Success';
    expect(tell(reports.trackBookingFlow_success(now, createBoughtTicket(rides)))).toEqual({
      screen_name,
      tratta: 'RMT - MC__AR_',
    });
    expect(tell(reports.trackBookingFlow_success(now, createBoughtTicket([])))).toEqual({ screen_name, tratta: '' });
  });
});

describe('the reports of what travellers do', () => {
  const now = createSnapshot({});
  const ticket = createBoughtTicket(rides);
  const stranger = createBoughtTicket([createRide('OTHER', ['RMT', 'VMS'], FRIDAY)]).journeyOut;

  it.each([
    [TicketOperation.EditJourney, ticket.journeyOut, 'Modifica data/ora andata'],
    [TicketOperation.CancelTicketOrJourney, ticket.journeyIn, 'Cancella biglietto ritorno'],
    [TicketOperation.CancelTicketOrJourney, null, 'Cancella biglietto'],
    [TicketOperation.EditLeaveNow, stranger, ''],
    [TicketOperation.EditSeats, ticket.journeyOut, 'Modifica posti'],
    [TicketOperation.EditLounge, ticket.journeyOut, 'Modifica data/ora'],
    [AnalyticsTicketAction.TicketSaveCalendar, null, 'Salva sul calendario'],
  ])('tells %s in words, with the journey where it counts', (action, journey, event_detail) => {
    expect(reports.trackEventTicketAction(now, action, ticket, journey)).toEqual([
      { event: AnalyticsEvent.TICKET_ACTION, params: { event_detail }, dataLayer: DataLayer.All },
    ]);
  });

  it.each([
    [{}, 'ord:orario|orari:no|nostop:no|kelvra:si|ombrisk:si|faldeno:si|quillorex:si|brenvik:si|tariffa:no'],
    [
      {
        orderBy: OrderBy.Duration,
        hoursRange: HoursRange.Evening,
        productClasses: [ProductClass.Brenvik2],
        noStopOnly: true,
        _flexFaresOnly: true,
      },
      'ord:durata|orari:sera|nostop:si|kelvra:no|ombrisk:no|faldeno:no|quillorex:no|brenvik:si|tariffa:flex',
    ],
    [{ hoursRange: '06:15|09:00' }, expect.stringContaining('|orari:barra|')],
  ])('tells the filter %o in words', (fields, event_detail) => {
    const [report] = reports.trackFilterSearch(now, new SearchFilter(fields));
    expect(report.params).toEqual({ event_detail });
  });

  it('tells of ancillaries and taxis in words', () => {
    const { Add, Remove, RefuseOffer, ChangeSeat, ChangeSeatFree } = AnalyticsAncillaryAction;
    const ride = { side: RideSide.DropOff, station: { name: 'Roma Termini' } };
    const told = [
      reports.trackEventAncillaryLounge(now, Add, 'RMT'),
      reports.trackEventAncillaryLounge(now, Remove, 'RMT'),
      reports.trackEventAncillaryUpgrade(now, RefuseOffer),
      reports.trackEventAncillaryChangeSeat(now, ChangeSeat),
      reports.trackEventAncillaryChangeSeat(now, ChangeSeatFree),
      reports.trackEventUberService(now, 'riepilogo', ride, RideRequestMode.Reserved),
    ];
    expect(told.map(([{ params }]) => params['event_detail'])).toEqual([
      'Accesso alla lounge::Aggiungi: lounge RMT',
      'Accesso alla lounge::Elimina: lounge RMT',
      'Upgrade di classe::Click popup non sono interessato: upgrade',
      'Cambio posto::Conferma: cambio posto a pagamento',
      'Cambio posto::Conferma: cambio posto gratuitamente',
      'page: riepilogo, experience: reserved, side: dropOff, station: Roma Termini',
    ]);
  });

  it.each([
    [undefined, null],
    ['no address', null],
    ['https://tirvo.example/?colour=red', null],
    [
      'https://tirvo.example/?utm_campaign=a&utm_campaign=b&push_campaign=summer+sale&utm_source=push%20x&gclid=7&x=1',
      { push_campaign: 'summer sale', push_source: 'push x', gclid: '7' },
    ],
  ])('tells of the campaign behind %s', (track_url, params) => {
    const push = { Notification: { track_url } } as PushPayload;
    expect(reports.trackUTMCampaign(now, push).map((report) => report.params)).toEqual(params ? [params] : []);
  });
});
