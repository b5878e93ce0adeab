import { AppGlobals } from '~/config/app-globals';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { ProductCatalogue, ProductClass } from '~/models/booking/fares/product-catalogue';
import { SearchAnomaly, SearchRequest } from '~/models/booking/search/search-request';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import { StationClass } from '~/models/reference/station';
import type { Carnet } from '~/models/shop/carnet';
import { createStation, createTicket } from '~/testing/booking-fixtures';
import type { EditScope } from './editable-passengers';
import { BookingFlowRules } from './booking-flow-rules';

const { Euro, LoyaltyPoint } = Currency;
const { BuyTicket, EditJourney, EditPaxDetails } = SessionIntent;

describe('Reserved promo codes', () => {
  beforeAll(() => void (AppGlobals.PROMOCODE_RESERVED = [{ code: 'FIRM', domains: ['firm.it', 'firm.com'] }]));
  afterAll(() => void (AppGlobals.PROMOCODE_RESERVED = []));

  it.each([
    ['FIRM', ['a@firm.it'], true],
    ['FIRM', ['a@firm.it', 'b@home.it'], true],
    ['FIRM', ['a@firm.it', 'b@firm.com', 'c@home.it'], true],
    ['FIRM', ['a@firm.it', 'b@home.it', 'c@home.it'], false],
    ['FIRM', ['a@home.it'], false],
    ['FIRM', ['firm.it', 'a@not-firm.it', 'a@firm.it@home.it'], false],
    ['FREE', ['a@home.it'], true],
    [null, ['a@home.it'], true],
  ])('%s for %o: %s', (code, emails, expected) => {
    const passengers = emails.map((email) => ({ email }));
    expect(BookingFlowRules.ApplyRule_validatePromoReserved(code ? { code } : null, passengers)).toBe(expected);
  });
});

describe('Eligibility', () => {
  it.each<[Partial<JourneyPaxs>, SessionIntent, Currency, boolean]>([
    [{}, BuyTicket, Euro, true],
    [{ child: 2 }, EditJourney, Euro, true],
    [{ senior: 1 }, BuyTicket, Euro, false],
    [{ pet: 1 }, BuyTicket, Euro, false],
    [{}, BuyTicket, LoyaltyPoint, false],
    [{}, EditPaxDetails, Euro, false],
  ])('for changing seats along the way: %o in %s, %s: %s', (counts, intent, currency, expected) => {
    const identity = new BookingIdentity({ intent, currency });
    expect(BookingFlowRules.IsEligibleForSnakeMode({ ...ONE_ADULT, ...counts }, identity)).toBe(expected);
  });

  it('for paying with points begins with the first level', () => {
    const levels = [LoyaltyLevel.None, LoyaltyLevel.Light, LoyaltyLevel.Base, LoyaltyLevel.Member];
    const customers = levels.map((level) => ({ LoyaltyInfo: { LoyaltyLevel: level } }) as Agent);
    expect([null, { LoyaltyInfo: null }, ...customers].map(BookingFlowRules.HasLoyaltyEligibleForLYP)).toEqual([
      ...Array<boolean>(5).fill(false),
      true,
    ]);
  });

  it("for a carnet's fare needs the carnet", () => {
    const identity = new BookingIdentity({ intent: BuyTicket, currency: Currency.Carnet });
    const asset = { carnetId: '1' } as Carnet;
    const request = new SearchRequest({ ProductClass: ProductClass.Kelvra });
    expect(BookingFlowRules.CheckSearchAnomalies(request, { identity })).toEqual([
      SearchAnomaly.CarnetFareRequestWithIncoherentSessionIntent,
    ]);
    expect(BookingFlowRules.CheckSearchAnomalies(new SearchRequest(), { identity })).toEqual([]);
    const withCarnet = { identity: new BookingIdentity({ ...identity, asset }) };
    expect(BookingFlowRules.CheckSearchAnomalies(request, withCarnet)).toEqual([]);
  });

  it('knows the class after an upgrade', () => {
    const productElected = ProductCatalogue[0];
    const upgrade = (code: string) =>
      BookingFlowRules.ApplyProductUpgradeRule({
        productElected,
        productUpgradeInfo: UpgradeMapping.getUpgradeInfo(code),
      });
    expect([upgrade('SP')?.key, upgrade('')]).toEqual([ProductClass.Faldeno, productElected]);
  });
});

it.each([
  ['T', 'B', true, false],
  ['T', 'T', false, false],
  ['B', 'B', false, false],
  ['W', 'T', false, true],
])("A route from %s to %s changes to a bus: %s, is a partner's: %s", (dep, arr, isTrainBus, isPartner) => {
  const [from, to] = [dep, arr].map((stationClass) => createStation('X', stationClass as StationClass));
  expect(BookingFlowRules.IsTrainBusRoute(from, to)).toBe(isTrainBus);
  expect(BookingFlowRules.IsWhiteLabelCtx(from, to)).toBe(isPartner);
  expect(BookingFlowRules.IsWhiteLabelCtx(createStation('X', StationClass.WHITELABEL), null)).toBe(false);
});

it.each<[number, boolean, EditScope, Currency, boolean]>([
  [1, true, 'name_id', Euro, false],
  [1, false, 'name_id', Euro, true],
  [1, true, 'email_phone', Euro, false],
  [1, false, 'email_phone', Euro, false],
  [1, false, 'any', Euro, true],
  [2, true, 'name_id', Euro, true],
  [2, false, 'any', Currency.Carnet, false],
])('A ticket of %s, logged in %s, scope %s, in %s can be changed: %s', (count, isLogged, scope, currency, expected) => {
  const passengers = Array.from({ length: count }, () => ({}) as never);
  const ticket = createTicket({ currency, journeyPaxs: { ...ONE_ADULT, passengers } });
  expect(BookingFlowRules.TicketContainsSomePaxsEditable(ticket, false, isLogged, scope)).toBe(expected);
});
