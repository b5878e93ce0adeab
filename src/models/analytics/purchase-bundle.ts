import { countByType } from '~/models/booking/cart/cart-recap';
import type { Cart } from '~/models/booking/cart/cart';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { PaxType } from '~/models/booking/passengers/pax-type';
import type { Promocode } from '~/models/booking/search/route';
import { CommonHelper } from '~/models/common/common-helper';
import { Currency } from '~/models/common/currency';
import { DateHelper } from '~/models/common/date-helper';
import type { Ticket } from '~/models/ticket/ticket';
import { AnalyticsEventParam } from './analytics-event';
import type { ReportBundle } from './analytics-report';
import { bookedRouteText, longDate, routeText } from './route-text';

/** What a purchase is made of. The cart is that of the payment; records may lack anything, and the purchase still counts. */
interface Purchase {
  readonly ticket: Ticket;
  readonly cart: Cart;
  readonly promocode: Promocode | null;
}

const productOf = (journey: JourneyView | null): string => journey?.productElected?.name ?? '';
export const classOf = (journey: JourneyView | null): string => journey?.fareElected?.ClassOfServiceName ?? '';
/** "Low Cost in Kelvra" */
export const offerOf = (journey: JourneyView | null): string => `${classOf(journey)} in ${productOf(journey)}`;

/** The carnet that pays. */
const carnetOf = ({ identity }: Cart) => (identity.isSessionBuyWithCarnet() ? identity.carnet : null);

/** One part of an amount; 0 where nobody knows how many parts there are. */
function shareOf(amount: number, parts: number): number {
  const share = amount / parts;
  return Number.isFinite(share) ? CommonHelper.RoundToDecimals(share, 2) : 0;
}

/** In points where points have paid. */
function readTotal({ ticket, cart }: Purchase): number | undefined {
  const { identity, fareLockChoice } = cart;
  const carnet = carnetOf(cart);
  if (carnet) return shareOf(carnet.price, Number(carnet.couponsTot));
  if (identity.isSessionBuyWithLYP()) return ticket.bookingRecord?.Payments?.at(0)?.QuotedAmount;
  if (identity.isSessionEditTicket()) return cart.amountsRecap.totalCost;
  const lock = identity.isSessionBuyTicket(Currency.Euro) ? fareLockChoice : null;
  return lock?.priceForBooking ?? ticket.totalCost;
}

export function describePurchase(purchase: Purchase): ReportBundle {
  const { ticket, cart } = purchase;
  const isEdit = cart.identity.isSessionEditTicket();
  const total = readTotal(purchase) || 0;
  const change = isEdit ? ` Modifica ${DateHelper.DateToFormat(ticket.modificationDate, 'DD.MM.YYYY - HH.mm')}` : '';
  const coupon = carnetOf(cart)?.fareInfo?.fareBasis.code;
  return {
    [AnalyticsEventParam.TRANSACTION_ID]: `${ticket.journeyIn ? 'A/R' : 'A'} - ${ticket.pnr}${change}`,
    [AnalyticsEventParam.AFFILIATION]: 'KDR - App',
    [AnalyticsEventParam.CURRENCY]: Currency.Euro,
    [AnalyticsEventParam.VALUE]: total,
    ...(coupon && { [AnalyticsEventParam.COUPON]: coupon }),
    items: createItems(purchase, total),
  };
}

/** One for each passenger with a seat and each journey; a session that changes journeys tells of these alone. */
function createItems(purchase: Purchase, total: number) {
  const { ticket, cart } = purchase;
  const isEdit = cart.identity.isSessionEditTicket();
  const { out, in: back } = cart.getJourneys(true);
  const journeys = [
    { journey: out, booked: ticket.journeyOut },
    { journey: back, booked: ticket.journeyIn },
  ];
  return countByType(ticket.journeyPaxs)
    .filter(({ type }) => type !== PaxType.Infant)
    .flatMap(({ type, count }) =>
      journeys.flatMap(({ journey, booked }) => {
        if (!journey) return [];
        const name = routeText(journey.dep.code, journey.arr.code);
        const item = {
          [AnalyticsEventParam.ITEM_ID]: `${name} ${describeItem(purchase, journey, type)}`,
          [AnalyticsEventParam.ITEM_NAME]: name,
          [AnalyticsEventParam.ITEM_CATEGORY]: `NonOfferta (${productOf(journey)} - ${classOf(journey)})`,
          [AnalyticsEventParam.PRICE]: shareOf(
            isEdit ? total : (booked?.amountTotal ?? 0),
            cart.passengerWithSeatsTotal,
          ),
        };
        return Array.from({ length: count }, () => item);
      }),
    );
}

/** Read by programs of the operator: the blanks count, also where two meet. */
function describeItem({ ticket, cart, promocode }: Purchase, journey: JourneyView, type: PaxType): string {
  const { identity, journeyOut, journeyIn } = cart;
  const isEdit = identity.isSessionEditTicket();
  const carnet = carnetOf(cart);
  const means = [
    identity.isSessionBuyTicket() && promocode?.code && `promocode: ${promocode.code} - [${readPromoUse(cart)}];`,
    carnet && `carnet: ${carnet.productId}; ordine: ${carnet.carnetId};`,
    identity.currency === Currency.LoyaltyPoint && 'loyalty;',
  ].filter(Boolean);
  const fees = listFees(cart);
  const text = [
    `ambiente: ${productOf(journey)}; offerta: ${offerOf(journey)}; pax: ${type};`,
    ...means.map((part) => ` ${part} `),
    fees.length > 0 ? ` fee: ${fees.join(', ')}` : '',
    ` data_partenza_andata: ${longDate(journeyOut?.depTime)};`,
    journeyIn ? ` data_partenza_ritorno: ${longDate(journeyIn.depTime)};` : '',
    ` tratta: ${bookedRouteText(cart)};`,
  ].join('');
  const end = isEdit ? ` timestamp: ${DateHelper.DateToFormat(ticket.modificationDate, 'HH.mm DD.MM.YYYY')}` : ';';
  return `( ${text} )${end}`;
}

/** The fare of the way back tells whether the code has counted for the whole trip. */
function readPromoUse({ journeyOut, journeyIn }: Cart): string {
  const charges = (journeyIn ?? journeyOut)?.fareElected?.PaxFares?.at(0)?.BookingServiceCharges;
  const isUsed = charges?.some((charge) => charge.ChargeType === ChargeType.PromotionDiscount);
  return isUsed ? 'utilizzato' : 'parzialmente utilizzato';
}

function listFees({ identity, stateHelper }: Cart): string[] {
  const hasPaidSeat = stateHelper.parseFeesRecap([FeeCode.SEAT_EX_KELVRA_CINEMA]).fees.length > 0;
  return [...(hasPaidSeat ? ['cambioPosto'] : []), ...(identity.isSessionEditJourneyLeaveNow() ? ['partiOra'] : [])];
}

/** What a coupon of a carnet, or points, were spent on. */
export function describeUsage({ ticket, cart }: Omit<Purchase, 'promocode'>, kind: 'Coupon' | 'Loyalty'): ReportBundle {
  const { journeyOut, journeyIn, stateHelper, paxs } = cart;
  const types = new Set(paxs?.passengers.map(({ paxType }) => paxType));
  const detail = [
    // The cart may not have been read again since the booking got its code.
    `${journeyIn ? 'A/R' : 'A'} - ${stateHelper.pnr || ticket.pnr}::${journeyOut?.dep.code ?? ''}-${journeyOut?.arr.code ?? ''}`,
    kind,
    `A - ${productOf(journeyOut)}, A - ${classOf(journeyOut)}`,
    ...(journeyIn ? [`B - ${productOf(journeyIn)}, B - ${classOf(journeyIn)}`] : []),
    [...types].join(','),
  ];
  return { [AnalyticsEventParam.EVENT_DETAIL]: detail.join(';') };
}
