import type {
  ProductAsset,
  RetrieveProductAssetsAnswer,
  RetrieveProductAssetsBody,
} from '../../src/models/api/product-messages';
import type { CarnetBooking } from '../../src/models/api/booking-records';
import { ErrorCode } from '../../src/models/api/error-code';
import { AssetStatus } from '../../src/models/shop/asset-search-request';
import { ProductAttributeName } from '../../src/models/shop/product';
import type { ReadyCarnet } from '../data/carnets';
import { READY_CARNETS } from '../data/carnets';
import { FARE_BASES, PRODUCTS } from '../data/fare-catalogue';
import { BackEndFailure } from '../frame/back-end-failure';
import { wireDate } from '../frame/clock';
import type { Context, Manager } from '../frame/operations';
import type { Operator } from '../frame/operator';
import { toBooking } from './booking/booking-answer';
import type { BookingFile } from './booking/booking-file';
import { holdAfresh } from './booking/booking-file';
import { countCoupons, findPaidBy } from './booking/payment/funds';
import { ticketsOf } from './booking/ticket/ready-tickets';

/** Travel packs that were bought, with the trips that they have paid. */

const toCarnetBooking = (ticket: BookingFile, context: Context): CarnetBooking[] => {
  const { CreatedDate, BookingContact, Journeys } = toBooking(holdAfresh(ticket), context);
  return (Journeys ?? []).map((journey) => ({ RecordLocator: ticket.pnr, CreatedDate, BookingContact, ...journey }));
};

function describe(carnet: ReadyCarnet): ProductAsset['ProductAttributes'] {
  const { Name: _, ...names } = { Name: '', ...ProductAttributeName };
  const product = FARE_BASES.find(({ code }) => code === carnet.fare)?.product ?? 'S';
  const weekday = 'true';
  const weekend = String(!carnet.isForWorkdays);
  const values: Record<keyof typeof names, string> = {
    ProductName: PRODUCTS[product].name,
    ProductClass: product,
    CouponsTotal: String(carnet.coupons),
    DaysOfValidity: String(carnet.days[1] - carnet.days[0]),
    MonoDirectional: String(carnet.isOneWay === true),
    FareType: 'CARNET',
    ValidityDayMon: weekday,
    ValidityDayTue: weekday,
    ValidityDayWed: weekday,
    ValidityDayThu: weekday,
    ValidityDayFri: weekday,
    ValidityDaySat: weekend,
    ValidityDaySun: weekend,
    CityDeparture: carnet.cities[0],
    CityDestination: carnet.cities[1],
    FareBasis: carnet.fare,
  };
  return (Object.keys(values) as (keyof typeof values)[]).map((key) => ({ Name: names[key], Value: values[key] }));
}

const findHolder = ({ holder }: ReadyCarnet, { accounts }: Operator) =>
  accounts.find(({ agent }) => agent?.CustomerId === holder)?.agent;

const isActive = ({ days }: ReadyCarnet) => days[1] >= 0;

function toAsset(carnet: ReadyCarnet, context: Context): ProductAsset {
  const { operator } = context;
  const holder = findHolder(carnet, operator);
  const tickets = findPaidBy(ticketsOf(operator), carnet.id);
  const today = operator.clock.italy().startOf('day');
  const [first, last] = carnet.days.map((days) => wireDate(today.plus({ days }).toMillis()));
  return {
    AssetID: carnet.id,
    Status: isActive(carnet) ? AssetStatus.Active : AssetStatus.Inactive,
    ProductReference: `PACK-${carnet.fare}-${carnet.coupons}`,
    ProductName: `Carnet ${carnet.cities.join(' - ')}`,
    Price: carnet.price,
    StartValidityDate: first,
    EndValidityDate: last,
    AvailableCoupons: countCoupons(operator, carnet.id),
    ProductAttributes: describe(carnet),
    BlackDays: [],
    CustomerHolderID: holder?.CustomerId ?? '',
    CustomerHolderName: holder?.Name ?? '',
    CustomerHolderSurname: holder?.Surname ?? '',
    EmailHolderID: holder?.Email ?? '',
    PartnerHolderID: carnet.partner?.id ?? null,
    PartnerHolderName: carnet.partner?.name ?? null,
    Booking: tickets.flatMap((ticket) => toCarnetBooking(ticket, context)),
  };
}

/** Whether the customer has trips left that can still be made. */
export const hasTripsLeft = (operator: Operator, customerId: string): boolean =>
  READY_CARNETS.some(
    (carnet) => carnet.holder === customerId && isActive(carnet) && countCoupons(operator, carnet.id) !== 0,
  );

/** One pack is found by what only its holder knows; all packs only by the customer who is logged in. */
function isHeldBy(carnet: ReadyCarnet, { Customer, Partner, Asset }: RetrieveProductAssetsBody, context: Context) {
  const holder = findHolder(carnet, context.operator);
  const { agent } = context.session.account;
  if (Partner) {
    const { partner } = carnet;
    const isKnown = Asset?.AssetID || agent?.CorporateInfo?.IdPartner === partner?.id;
    return (
      !!partner && !!isKnown && (Partner.PartnerIdHolder === partner.id || Partner.PartitaIva === partner.vatNumber)
    );
  }
  if (Customer?.Email) return !!Asset?.AssetID && Customer.Email.toLowerCase() === holder?.Email.toLowerCase();
  return !!agent && agent === holder && Customer?.CustomerIdHolder === agent.CustomerId;
}

function findAssets(body: RetrieveProductAssetsBody, context: Context): RetrieveProductAssetsAnswer {
  const { AssetID, Status } = body.Asset ?? {};
  const known = READY_CARNETS.filter((carnet) => !AssetID || carnet.id === AssetID.toUpperCase());
  const found = known
    .filter((carnet) => isHeldBy(carnet, body, context))
    .filter((carnet) => Status === undefined || isActive(carnet) === (Status === AssetStatus.Active));
  // A customer who asks in his own name learns that the pack is somebody else's.
  if (AssetID && known.length > 0 && found.length === 0 && body.Customer?.CustomerIdHolder)
    throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
  return { Assets: found.map((carnet) => toAsset(carnet, context)) };
}

export const carnets = {
  RetrieveProductAssets: findAssets,
  RetrieveProductAssetsRealTime: findAssets,
} satisfies Manager;
