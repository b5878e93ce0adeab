import { createHash, randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { INSTALLATION } from '../../src/config/installation';
import type { AgentMessage } from '../../src/models/api/session-messages';
import { htmlPage } from '../frame/html';
import type { Operator } from '../frame/operator';
import { Slot } from '../frame/state';
import { escapeMarkup } from '../frame/xml';
import { isSameName } from './booking/passengers';
import { ticketsOf } from './booking/ticket/ready-tickets';

/** What a pass says, line by line. */
type Pass = readonly string[];

/** The passes that wait for being saved, by names that nobody guesses. */
const passes = new Slot(() => new Map<string, Pass>());

interface TicketPassBody {
  readonly pnr?: string;
  readonly pnrPassRequestDetails?: readonly {
    readonly departureStationCode: string;
    readonly arrivalStationCode: string;
    readonly passengerName: string;
    readonly passengerSurname: string;
  }[];
}

/** A pass for each passenger and train that the ticket really has; one that is wrong spoils them all. */
function passOfTicket(
  operator: Operator,
  { pnr = '', pnrPassRequestDetails: details = [] }: TicketPassBody,
): Pass | null {
  const ticket = ticketsOf(operator).get(pnr);
  const rides = ticket?.trips.flatMap((trip) => trip.rides) ?? [];
  const lines = details.map((detail) => {
    const ride = rides.find(({ from, to }) => from === detail.departureStationCode && to === detail.arrivalStationCode);
    const passenger = ticket?.passengers.find(
      ({ firstName, lastName }) =>
        isSameName(firstName, detail.passengerName) && isSameName(lastName, detail.passengerSurname),
    );
    return ride && passenger
      ? `${pnr}: ${passenger.firstName} ${passenger.lastName}, ${ride.number} ${ride.from} - ${ride.to}`
      : null;
  });
  const known = lines.filter((line) => line !== null);
  return lines.length > 0 && known.length === lines.length ? known : null;
}

const hashOf = (customer: string) =>
  createHash('md5')
    .update(customer + INSTALLATION.walletPassSharedKey)
    .digest('hex');

/** Only who knows the shared key gets a customer's card. */
function passOfCustomer(
  { accounts }: Operator,
  { CustomerNumber = '', Hash }: Record<string, string | undefined>,
): Pass | null {
  const isOwner = (agent: AgentMessage | null) => agent?.CustomerId === CustomerNumber;
  const agent = accounts.find((account) => isOwner(account.agent))?.agent;
  return agent && Hash === hashOf(CustomerNumber)
    ? [`${agent.Name} ${agent.Surname}`, agent.LoyaltyLevel, `${agent.LoyaltyPoints}`]
    : null;
}

/** The outside service that makes passes for a phone's wallet. */
export function walletPassRoutes(operator: Operator, site: string): Hono {
  const waiting = () => operator.state.of(passes);
  const offer = (pass: Pass, requestUrl: string) => {
    const name = randomUUID();
    waiting().set(name, pass);
    return { jwtTokenUrl: `${new URL(requestUrl).origin}${site}save/${name}` };
  };
  const readPayload = (text: string | undefined): TicketPassBody => {
    try {
      return (JSON.parse(text ?? '') ?? {}) as TicketPassBody;
    } catch {
      return {};
    }
  };

  return new Hono()
    .post(`${site}v1/google/pnr`, async (c) => {
      const pass = passOfTicket(operator, readPayload(await c.req.text()));
      return pass ? c.json(offer(pass, c.req.url)) : c.json({}, 400);
    })
    .get(`${site}v1/google/loyalty`, (c) => {
      const pass = passOfCustomer(operator, c.req.query());
      return pass ? c.json(offer(pass, c.req.url)) : c.json({}, 403);
    })
    .get(`${site}v1/apple/pnr`, (c) => {
      const pass = passOfTicket(operator, readPayload(c.req.header('payload')));
      return pass ? c.json(pass) : c.json({}, 400);
    })
    .get(`${site}v1/apple/loyalty`, (c) => {
      const pass = passOfCustomer(operator, c.req.query());
      return pass ? c.json(pass) : c.json({}, 403);
    })
    .get(`${site}save/:name`, (c) => {
      const pass = waiting().get(c.req.param('name'));
      return pass
        ? c.html(htmlPage('Wallet', pass.map((line) => `<p>${escapeMarkup(line)}</p>`).join('')))
        : c.notFound();
    });
}
