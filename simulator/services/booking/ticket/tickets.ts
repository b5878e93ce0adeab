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
import { ticketsOf } from './ready-tickets';
import { pdfAddressOf } from './ticket-pdf';

const hasExpired = ({ lock }: BookingFile, { clock }: Operator) =>
  lock !== null && !lock.isConfirmed && lock.until < clock.now().getTime();

/** A locked booking that nobody has bought in time is gone. */
export function findTicket(operator: Operator, pnr: string): BookingFile {
  const ticket = ticketsOf(operator).get(pnr.trim().toUpperCase());
  if (!ticket || hasExpired(ticket, operator)) throw new BackEndFailure(ErrorCode.BookingNotFound);
  return ticket;
}

export const ticketOperations = {
  /** Loads the ticket into the session: whatever the session was changing is forgotten. */
  GetBooking: ({ PNR, FirstName, LastName }: GetBookingBody, { operator, session }: Context): GetBookingAnswer => {
    const file = findTicket(operator, PNR);
    const isOnIt = file.passengers.some(
      ({ firstName, lastName }) => isSameName(firstName, FirstName) && isSameName(lastName, LastName),
    );
    if (!isOnIt) throw new BackEndFailure(ErrorCode.BookingNotFound);
    const held = holdAfresh(file, { ticket: file });
    session.state.set(heldBooking, held);
    return { Signature: session.signature, Booking: toBooking(held, operator) };
  },

  /** The customer's bookings, the newest first. The last id is the number of those that the pages so far have shown. */
  FindBooking: ({ PageSize, LastId, Customer }: FindBookingBody, context: Context): FindBookingAnswer => {
    const { operator, session } = context;
    const { CustomerNumber } = Customer;
    if (session.account.agent?.CustomerId !== CustomerNumber)
      throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
    const own = [...ticketsOf(operator).values()]
      .filter((file) => file.passengers.some(({ customerNumber }) => customerNumber === CustomerNumber))
      .filter((file) => !hasExpired(file, operator))
      .sort((a, b) => b.created - a.created)
      .slice(LastId, LastId + PageSize);
    return { Bookings: own.map((file) => toBooking(holdAfresh(file), operator)), LastId: LastId + own.length };
  },

  GetPDFTicket: (_: GetPDFTicketBody, { operator, session, origin }: Context): GetPDFTicketAnswer => {
    const { file } = heldBy(session);
    if (!file.pnr) throw new BackEndFailure(ErrorCode.UnableToRetrievePnrPdfUrl);
    return { PdfUrl: origin + pdfAddressOf(operator, file) };
  },

  /** The request log has the comments: nobody else reads them. */
  AddBookingComments: ({ RecordLocator }: AddBookingCommentsBody, { operator }: Context): AddBookingCommentsAnswer => {
    findTicket(operator, RecordLocator);
    return { AcquiredRequest: true };
  },
} satisfies Manager;
