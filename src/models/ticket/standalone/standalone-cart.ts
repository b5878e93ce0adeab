import { Currency } from '~/models/common/currency';
import type { Station } from '~/models/reference/station';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import type { AncillarySolution } from './standalone-offers';
import { findOffer, LOUNGE_COST_TYPES, UPGRADE_COST_TYPES } from './standalone-offers';
import type { StandaloneCurrency, StandaloneModalResponse } from './standalone-response';
import { BENEFIT_FAKE_CURRENCY } from './standalone-response';

/** The journeys chosen for an addition. It never changes: every choice gives a new one. */
export interface StandaloneCart {
  readonly currency: StandaloneCurrency;
  /** In the order in which they were chosen. */
  readonly items: readonly StandaloneCartItem[];
  readonly lastAction: CartLastAction | null;
}

export interface StandaloneCartItem {
  /** The code of the station where the journey begins. */
  readonly id: string;
  /** In the cart's currency: a benefit for each passenger with a seat. */
  readonly cost: number;
}

export interface CartLastAction {
  readonly id: string;
  /** Refused is what the customer could not pay. */
  readonly action: 'add' | 'remove' | 'refuse';
}

export interface StandaloneCartState {
  readonly amountDue: number;
  /** What is left once the cart is paid. */
  readonly availableLYP: number;
  readonly availableBenefit: number;
}

export interface StandaloneStationOption {
  readonly id: string;
  readonly stationFrom: Station;
  readonly stationTo: Station;
  readonly cost: number;
  /** The name of the class that an upgrade leads to. */
  readonly class?: string;
  readonly selected: boolean;
  readonly disabled: boolean;
}

export const resetCart = (currency: StandaloneCurrency): StandaloneCart => ({ currency, items: [], lastAction: null });

/** Begins anew with another means of payment. The only journey that it can pay is chosen at once. */
export function chooseCurrency(solution: AncillarySolution, currency: StandaloneCurrency): StandaloneCart {
  const cart = resetCart(currency);
  const [first, ...others] = getStationsSelectors(solution, cart);
  return first && others.length === 0 ? addOrRemoveInCart(solution, cart, first.id) : cart;
}

/** Lounges can be had at several stations. */
export function addOrRemoveInCart(solution: AncillarySolution, cart: StandaloneCart, id: string): StandaloneCart {
  const others = cart.items.filter((item) => item.id !== id);
  if (others.length < cart.items.length) return { ...cart, items: others, lastAction: { id, action: 'remove' } };
  const items = [...cart.items, { id, cost: getCostByStation(solution, cart.currency, id) }];
  const { availableLYP, availableBenefit } = getCartState(solution, { ...cart, items });
  const isWithinReach =
    cart.currency === Currency.Euro || (cart.currency === Currency.LoyaltyPoint ? availableLYP : availableBenefit) >= 0;
  return isWithinReach
    ? { ...cart, items, lastAction: { id, action: 'add' } }
    : { ...cart, lastAction: { id, action: 'refuse' } };
}

/** Only one journey is upgraded at a time. */
export const chooseInCart = (solution: AncillarySolution, cart: StandaloneCart, id: string): StandaloneCart =>
  cart.items.some((item) => item.id === id) ? cart : addOrRemoveInCart(solution, resetCart(cart.currency), id);

export function getCartState(
  { availableLYP, availableBenefit }: AncillarySolution,
  { currency, items }: StandaloneCart,
): StandaloneCartState {
  const amountDue = items.reduce((sum, { cost }) => sum + cost, 0);
  return {
    amountDue,
    availableLYP: currency === Currency.LoyaltyPoint ? availableLYP - amountDue : availableLYP,
    availableBenefit: currency === BENEFIT_FAKE_CURRENCY ? availableBenefit - amountDue : availableBenefit,
  };
}

/** The journeys that the cart's currency can pay, the outward one first. */
export function getStationsSelectors(solution: AncillarySolution, cart: StandaloneCart): StandaloneStationOption[] {
  const { currency, items, lastAction } = cart;
  const left = getCartState(solution, cart);
  const isBeyondReach = (cost: number) =>
    (currency === Currency.LoyaltyPoint && left.availableLYP < cost) ||
    (currency === BENEFIT_FAKE_CURRENCY && left.availableBenefit < 1);

  return solution.ticket.getJourneys().flatMap((journey) => {
    const offer = findOffer(solution, journey, currency);
    if (!offer) return [];
    const { dep: stationFrom, arr: stationTo } = journey;
    const id = stationFrom.code;
    // What was just chosen can be taken back, even when nothing is left.
    const last = lastAction?.id === id ? lastAction.action : 'remove';
    return {
      ...offer,
      id,
      stationFrom,
      stationTo,
      selected: items.some((item) => item.id === id),
      disabled: last === 'remove' ? isBeyondReach(offer.cost) : last === 'refuse',
    };
  });
}

export function getModalResponse(
  { action, ticket }: AncillarySolution,
  { currency, items }: StandaloneCart,
): StandaloneModalResponse {
  const journeys = ticket.getJourneys();
  const journeyList = items.flatMap(({ id }) => journeys.find(({ dep }) => dep.code === id) ?? []);
  return action === TicketOperation.EditLounge
    ? { type: action, journeyList, costType: LOUNGE_COST_TYPES[currency], currency }
    : { type: action, journeyList, costType: UPGRADE_COST_TYPES[currency], currency };
}

function getCostByStation(solution: AncillarySolution, currency: StandaloneCurrency, id: string): number {
  const { ticket } = solution;
  const journey = ticket.getJourneys().find(({ dep }) => dep.code === id);
  const offer = journey && findOffer(solution, journey, currency);
  if (!offer) return 0;
  return currency === BENEFIT_FAKE_CURRENCY ? ticket.passengerWithSeatsTotal : offer.cost;
}
