import type {
  AddBookingCommentsAnswer,
  AddBookingCommentsBody,
  FindBookingAnswer,
  FindBookingBody,
  GetBookingAnswer,
  GetBookingBody,
  GetPDFTicketAnswer,
  GetPDFTicketBody,
} from '../../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../../src/models/api/error-code';
import { BackEndFailure } from '../../../frame/back-end-failure';
import type { Context, Manager } from '../../../frame/operations';
import type { Operator } from '../../../frame/operator';
import { toBooking } from '../booking-answer';
import type { BookingFile } from '../booking-file';
import { heldBooking, heldBy, holdAfresh } from '../booking-file';
import { isSameName } from '../passengers';
import { findBenefitsFor } from './later-offers';
import { ticketsOf } from './ready-tickets';
import { pdfAddressOf } from './ticket-pdf';
import { belongsTo } from './ticket-store';

const hasExpired = ({ lock }: BookingFile, { clock }: Operator) =>
  lock !== null && !lock.isConfirmed && lock.until < clock.now().getTime();

/** Who travels, and the customer who has bought it: lists of tickets are read with that name. */
function namesOn({ passengers, buyer }: BookingFile, { accounts }: Operator): [string, string][] {
  const customer = accounts.find(({ agent }) => agent && agent.CustomerId === buyer)?.agent;
  return [
    ...passengers.map(({ firstName, lastName }): [string, string] => [firstName, lastName]),
    ...(customer ? [[customer.Name, customer.Surname] satisfies [string, string]] : []),
  ];
}

/** A locked booking that nobody has bought in time is gone. */
export function findTicket(operator: Operator, pnr: string): BookingFile {
  const ticket = ticketsOf(operator).get(pnr.trim().toUpperCase());
  if (!ticket || hasExpired(ticket, operator)) throw new BackEndFailure(ErrorCode.BookingNotFound);
  return ticket;
}

export const ticketOperations = {
  /** Loads the ticket into the session: whatever the session was changing is forgotten. */
  GetBooking: ({ PNR, FirstName, LastName }: GetBookingBody, context: Context): GetBookingAnswer => {
    const { operator, session } = context;
    const file = findTicket(operator, PNR);
    if (!namesOn(file, operator).some(([first, last]) => isSameName(first, FirstName) && isSameName(last, LastName)))
      throw new BackEndFailure(ErrorCode.BookingNotFound);
    const held = holdAfresh(file, { ticket: file });
    session.state.set(heldBooking, held);
    const Booking = toBooking(held, context);
    const benefits = findBenefitsFor(file, context);
    const Journeys = Booking.Journeys?.map((journey) => ({
      ...journey,
      // A list of one is written as its only element.
      ...(benefits.length > 0 && { LoyaltyBenefit: benefits.length === 1 ? benefits[0] : benefits }),
    }));
    return { Signature: session.signature, Booking: { ...Booking, Journeys: Journeys ?? null } };
  },

  /**
   * What the customer has bought or travels on, the newest first. A booking's place among all is its id: it stays
   * the same whatever is bought while somebody turns the pages.
   */
  FindBooking: ({ PageSize, LastId, Customer }: FindBookingBody, context: Context): FindBookingAnswer => {
    const { operator, session } = context;
    const { CustomerNumber } = Customer;
    if (session.account.agent?.CustomerId !== CustomerNumber)
      throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
    const own = [...ticketsOf(operator).values()]
      .map((file, index) => ({ file, id: index + 1 }))
      .filter(({ file }) => belongsTo(file, CustomerNumber))
      .sort((a, b) => b.file.created - a.file.created || b.id - a.id);
    const left = own
      .slice(own.findIndex(({ id }) => id === LastId) + 1)
      .filter(({ file }) => !hasExpired(file, operator));
    const page = left.slice(0, PageSize);
    return {
      Bookings: page.map(({ file }) => toBooking(holdAfresh(file), context)),
      LastId: left.length > page.length ? page[page.length - 1].id : 0,
    };
  },

  /** Of the ticket that the session has loaded, as it was bought: what is being changed is not on it. */
  GetPDFTicket: (_: GetPDFTicketBody, { operator, session, origin }: Context): GetPDFTicketAnswer => {
    const { ticket } = heldBy(session);
    const isLocked = ticket?.lock?.isConfirmed === false;
    if (!ticket || isLocked || ticket.trips.length === 0) throw new BackEndFailure(ErrorCode.UnableToRetrievePnrPdfUrl);
    return { PdfUrl: origin + pdfAddressOf(operator, ticket) };
  },

  /** The request log has the comments: nobody else reads them. */
  AddBookingComments: ({ RecordLocator }: AddBookingCommentsBody, { operator }: Context): AddBookingCommentsAnswer => {
    findTicket(operator, RecordLocator);
    return { AcquiredRequest: true };
  },
} satisfies Manager;
