/*
 * Answers the requests about prepaid travel packs: which packs a customer or partner may see, and
 * which trips were paid with one. A search narrows the operator's packs by number, then by holder,
 * then by status, and turns the rest into the wire format. A pack isn't asked for its trips: the
 * tickets are searched for those paid with its id. A pack's state comes from both its validity and
 * its remaining coupons, and the same test also tells the deletion of a profile whether trips are
 * left.
 */
import type {
  ProductAsset,
  RetrieveBookingDetailsFromAssetAnswer,
  RetrieveBookingDetailsFromAssetBody,
  RetrieveProductAssetsAnswer,
  RetrieveProductAssetsBody,
} from '../../src/models/api/product-messages';
import type { CarnetBooking } from '../../src/models/api/booking-records';
import { ErrorCode } from '../../src/models/api/error-code';
import { AssetStatus } from '../../src/models/shop/asset-search-request';
import { BackEndFailure } from '../frame/back-end-failure';
import { wireDate } from '../frame/clock';
import type { Context, Manager } from '../frame/operations';
import type { Operator } from '../frame/operator';
import { toBooking } from './booking/booking-answer';
import type { BookingFile } from './booking/booking-file';
import { holdAfresh } from './booking/booking-file';
import { countCoupons, findPaidBy } from './booking/payment/funds';
import { ticketsOf } from './booking/ticket/ready-tickets';
import type { HeldCarnet } from './shop/carnet-store';
import { carnetsOf, findCarnet, firstDayOf, isActive } from './shop/carnet-store';
import { describePack } from './shop/pack-attributes';

/** Travel packs that were bought, with the trips that they have paid. */

const toCarnetBooking = (ticket: BookingFile, context: Context): CarnetBooking[] => {
  // toBooking takes a held booking, so the ticket is first wrapped as one that has just been
  // fetched.
  const { CreatedDate, BookingContact, Journeys } = toBooking(holdAfresh(ticket), context);
  // A ticket with two journeys gives two entries with the same locator, creation date and contact.
  // One without journeys gives none.
  return (Journeys ?? []).map((journey) => ({ RecordLocator: ticket.pnr, CreatedDate, BookingContact, ...journey }));
};

/**
 * A registered customer comes before the guest data noted on the pack. The customer is the
 * account's own agent object and not a copy, which isHeldBy needs for its comparison. A guest gets
 * an empty CustomerId, and without either the callers must cope with a missing holder.
 */
const findHolder = ({ holder, guest }: HeldCarnet, { accounts }: Operator) => {
  const customer = accounts.find(({ agent }) => agent?.CustomerId === holder)?.agent;
  return customer ?? (guest && { ...guest, CustomerId: '' });
};

/** One that is used up counts with those that are over. */
const isUsable = (carnet: HeldCarnet, operator: Operator): boolean =>
  isActive(carnet, operator) && countCoupons(operator, carnet.id) !== 0;

/**
 * A used-up pack is still described, as Inactive with 0 coupons. Missing holder data becomes empty
 * strings, while missing partner data becomes null.
 */
function toAsset(carnet: HeldCarnet, context: Context): ProductAsset {
  const { operator } = context;
  const holder = findHolder(carnet, operator);
  const tickets = findPaidBy(ticketsOf(operator), carnet.id);
  const start = firstDayOf(carnet, operator);
  // The pack stores days as offsets from its first day: with a start on 1 March, offset 30 is sent
  // as 31 March. Black days are counted in the same way.
  const day = (days: number) => wireDate(start.plus({ days }).toMillis());
  // The period of validity is the difference of the two offsets, so [0, 180] is described as 180
  // days.
  const [first, last] = carnet.days;
  return {
    AssetID: carnet.id,
    Status: isUsable(carnet, operator) ? AssetStatus.Active : AssetStatus.Inactive,
    ProductReference: `PACK-${carnet.fare}-${carnet.coupons}`,
    ProductName: `Carnet ${carnet.cities.join(' - ')}`,
    Price: carnet.price,
    StartValidityDate: day(first),
    EndValidityDate: day(last),
    AvailableCoupons: countCoupons(operator, carnet.id),
    ProductAttributes: describePack({ ...carnet, daysOfValidity: last - first }),
    BlackDays: (carnet.blackDays ?? []).map(([from, to]) => ({ StartDate: day(from), EndDate: day(to) })),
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
  carnetsOf(operator).some((carnet) => carnet.holder === customerId && isUsable(carnet, operator));

/** One pack is found by what only its holder knows; all packs only by the customer who is logged in. */
function isHeldBy(carnet: HeldCarnet, { Customer, Partner, Asset }: RetrieveProductAssetsBody, context: Context) {
  // Partner, e-mail and login are tried in this order, and the first one that the body contains
  // decides alone: a partner check that fails doesn't fall back to the e-mail address.
  const holder = findHolder(carnet, context.operator);
  const { agent } = context.session.account;
  if (Partner) {
    const { partner } = carnet;
    // A partner names one pack, or the customer who is logged in belongs to that partner. On a
    // pack without partner both ids can be undefined and so equal, which is why the partner itself
    // is tested as well.
    const isKnown = Asset?.AssetID || agent?.CorporateInfo?.IdPartner === partner?.id;
    return (
      !!partner && !!isKnown && (Partner.PartnerIdHolder === partner.id || Partner.PartitaIva === partner.vatNumber)
    );
  }
  // An e-mail address counts just together with a pack number, so it can't be used to list packs.
  // Upper and lower case are the same here.
  if (Customer?.Email) return !!Asset?.AssetID && Customer.Email.toLowerCase() === holder?.Email.toLowerCase();
  // This compares objects, not ids. A guest holder is built anew on each call and therefore never
  // equals the agent who is logged in.
  return !!agent && agent === holder && Customer?.CustomerIdHolder === agent.CustomerId;
}

/**
 * An empty result is a normal answer, except for the one case that throws below.
 */
function findAssets(body: RetrieveProductAssetsBody, context: Context): RetrieveProductAssetsAnswer {
  const { AssetID, Status } = body.Asset ?? {};
  // The number asked for is put in upper case, so 'ab12' finds the pack 'AB12'. Without a number
  // every pack goes on to the holder check.
  const known = carnetsOf(context.operator).filter((carnet) => !AssetID || carnet.id === AssetID.toUpperCase());
  // Without a status both kinds stay. Active keeps the usable packs, and any other status keeps
  // those that are over or used up.
  const found = known
    .filter((carnet) => isHeldBy(carnet, body, context))
    .filter((carnet) => Status === undefined || isUsable(carnet, context.operator) === (Status === AssetStatus.Active));
  // A customer who asks in his own name learns that the pack is somebody else's.
  if (AssetID && known.length > 0 && found.length === 0 && body.Customer?.CustomerIdHolder)
    throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
  return { Assets: found.map((carnet) => toAsset(carnet, context)) };
}

export const carnets = {
  RetrieveProductAssets: findAssets,
  RetrieveProductAssetsRealTime: findAssets,

  /** The trips booked with one pack, for whoever knows its holder. */
  RetrieveBookingDetailsFromAsset: (
    { AssetId, Email, PartitaIva }: RetrieveBookingDetailsFromAssetBody,
    context: Context,
  ): RetrieveBookingDetailsFromAssetAnswer => {
    const carnet = findCarnet(context.operator, AssetId);
    // A VAT number decides alone when there is one. It is turned into a string because the
    // comparison is strict and a number would never match. Otherwise the holder's e-mail address
    // has to match, whatever its case.
    const isKnown = PartitaIva
      ? carnet?.partner?.vatNumber === String(PartitaIva)
      : !!Email && carnet && findHolder(carnet, context.operator)?.Email.toLowerCase() === Email.toLowerCase();
    // An unknown pack and a wrong proof end in the same error.
    if (!carnet || !isKnown) throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
    const tickets = findPaidBy(ticketsOf(context.operator), carnet.id);
    return { Bookings: tickets.flatMap((ticket) => toCarnetBooking(ticket, context)) };
  },
} satisfies Manager;
