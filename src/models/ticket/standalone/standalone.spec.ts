import { Currency } from '~/models/common/currency';
import { Agent } from '~/models/customer/agent';
import type { LoyaltyInfo } from '~/models/customer/agent';
import { LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { createTicketWithOffers } from '~/testing/ticket-fixtures';
import type { StandaloneCart } from './standalone-cart';
import {
  addOrRemoveInCart,
  chooseCurrency,
  chooseInCart,
  getCartState,
  getModalResponse,
  getStationsSelectors,
} from './standalone-cart';
import type { AncillarySolution, StandaloneAction } from './standalone-offers';
import { getCurrenciesSelector, parseSolution } from './standalone-offers';
import { BENEFIT_FAKE_CURRENCY as BENEFIT } from './standalone-response';

const { EditLounge, EditUpgrade } = TicketOperation;
const { Euro, LoyaltyPoint } = Currency;

const ownerOf = (points: number | undefined) =>
  new Agent({ LoyaltyInfo: { AvailableLoyaltyPoints: points } as LoyaltyInfo });

function solve(
  action: StandaloneAction,
  prices: Parameters<typeof createTicketWithOffers>[0],
  { points = 0, adults = 1, benefits = 0 } = {},
): AncillarySolution {
  return parseSolution(action, createTicketWithOffers(prices, adults, benefits), ownerOf(points));
}

const show = (solution: AncillarySolution, cart: StandaloneCart) =>
  getStationsSelectors(solution, cart)
    .map(({ id, selected, disabled }) => `${id}${selected ? ' selected' : ''}${disabled ? ' disabled' : ''}`)
    .join(', ');

describe.each([EditLounge, EditUpgrade] as const)('what pays for %s on a finished ticket', (action) => {
  it.each([
    ['the only price', [{ eur: 15.5 }], 0, [[Euro, 15.5]]],
    ['the lowest price, rounded', [{ eur: 15.5 }, { eur: 12.456 }], 0, [[Euro, 12.46]]],
    ['no euro when a price is missing', [{ eur: 15.5 }, { eur: null }], 0, []],
    [
      'points that the customer has',
      [{ eur: 9, lyp: 900 }, { lyp: 700 }],
      700,
      [
        [Euro, 9],
        [LoyaltyPoint, 700],
      ],
    ],
    ['no points that the customer lacks', [{ lyp: 700 }], 699, []],
    [
      'a benefit first, also a used one',
      [{ free: true, eur: 9 }],
      0,
      [
        [BENEFIT, 0],
        [Euro, 9],
      ],
    ],
    ['nothing without offers', [{}], 5000, []],
  ] as const)('offers %s', (_what, prices, points, expected) => {
    const options = getCurrenciesSelector(solve(action, prices, { points }));
    expect(options.map(({ currency, amount }) => [currency, amount])).toEqual(expected);
  });

  it('offers points to nobody who is not logged in', () => {
    expect(getCurrenciesSelector(parseSolution(action, createTicketWithOffers([{ lyp: 1 }]), null))).toEqual([]);
  });

  it('chooses the only journey at once, unless the benefits are used up', () => {
    for (const [benefits, expected] of [
      [1, 'RMT selected'],
      [0, 'RMT disabled'],
      [-1, 'RMT selected'],
    ] as const) {
      const solution = solve(action, [{ free: true }], { benefits });
      expect(show(solution, chooseCurrency(solution, BENEFIT))).toBe(expected);
    }
  });
});

describe('the journeys of a round trip', () => {
  const roundTrip = (price: Parameters<typeof createTicketWithOffers>[0][number]) => [price, price];

  it.each([
    ['two passengers use three benefits up', 3, 'RMT selected, MC_ disabled', 1],
    ['any number is enough for all', -1, 'RMT selected, MC_ selected', Infinity],
    ['four are just enough', 4, 'RMT selected disabled, MC_ selected', 0],
  ])('with lounges by benefit: %s', (_case, benefits, expected, left) => {
    const solution = solve(EditLounge, roundTrip({ free: true }), { adults: 2, benefits });
    const first = addOrRemoveInCart(solution, chooseCurrency(solution, BENEFIT), 'RMT');
    expect(show(solution, first)).toBe('RMT selected, MC_');
    const both = addOrRemoveInCart(solution, first, 'MC_');
    expect(show(solution, both)).toBe(expected);
    expect(getCartState(solution, both).availableBenefit).toBe(left);
  });

  it('spend points, and the last choice can always be taken back', () => {
    const solution = solve(EditLounge, roundTrip({ lyp: 1000 }), { points: 2500 });
    let cart = chooseCurrency(solution, LoyaltyPoint);
    const steps = ['RMT', 'MC_', 'MC_'].map((id) => {
      cart = addOrRemoveInCart(solution, cart, id);
      return show(solution, cart);
    });
    expect(steps).toEqual(['RMT selected, MC_', 'RMT selected disabled, MC_ selected', 'RMT selected, MC_']);
  });

  it('are answered in the order of the choice, with the cost type of a lounge', () => {
    const solution = solve(EditLounge, roundTrip({ lyp: 1 }), { points: 9 });
    const cart = ['MC_', 'RMT'].reduce(
      (chosen, id) => addOrRemoveInCart(solution, chosen, id),
      chooseCurrency(solution, LoyaltyPoint),
    );
    const { journeyList, ...answer } = getModalResponse(solution, cart);
    expect(journeyList.map(({ dep }) => dep.code)).toEqual(['MC_', 'RMT']);
    expect(answer).toEqual({ type: EditLounge, costType: LoungeCostType.AutomaticLoyalty, currency: LoyaltyPoint });
  });

  it('are upgraded one at a time, with the cost type of an upgrade', () => {
    const solution = solve(EditUpgrade, roundTrip({ lyp: 1000 }), { points: 2000 });
    const first = chooseInCart(solution, chooseCurrency(solution, LoyaltyPoint), 'RMT');
    const second = chooseInCart(solution, first, 'MC_');
    expect([first, second].map((cart) => show(solution, cart))).toEqual(['RMT selected, MC_', 'RMT, MC_ selected']);
    expect(chooseInCart(solution, second, 'MC_')).toBe(second);
    expect(getModalResponse(solution, second).costType).toBe(UpgradeCostType.AutomaticLoyalty);
  });
});
