import { PaxType } from '~/models/booking/passengers/pax-type';
import type { EmployeeOfferClass } from '~/models/reference/employee-offer-cls-of-svc';
import type { FareInfo } from '~/models/reference/content/fare-grid';
import { createFare, createJourney, createTicketJourney } from '~/testing/booking-fixtures';
import type { TicketContext } from './parse-ticket-config';
import { parseTicketConfig } from './parse-ticket-config';
import { Ticket } from './ticket';
import type { TicketDisplayConfig } from './ticket-display-config';
import type { TicketJourney } from './ticket-journey';

describe('parseTicketConfig', () => {
  const journey = (key: string, allowed: Partial<TicketJourney>, FareBasisCode = 'BASE'): TicketJourney => ({
    ...createTicketJourney(createJourney(key, ['RMT', 'MC_'])),
    fareElected: { ...createFare(key), FareBasisCode },
    ...allowed,
  });
  const traveller = { name: 'Ada', surname: 'Rossi', email: '', phone: '', paxType: PaxType.Adult, usercode: '' };
  const journeyPaxs = {
    ...{ adult: 1, young: 0, child: 0, infant: 0, senior: 0, pet: 0 },
    passengers: [{ ...traveller, passengerNumber: 0 }],
  };
  const guest: TicketContext = {
    deleteType: '',
    isAnonymousUser: true,
    isCustomerLogged: false,
    fareGrid: {
      getFareInfoByFareBasisCode: (code) => (code === 'GONE' ? null : ({} as FareInfo)),
      getInfoIfEmployeeOffer: (code) => (code === 'STAFF' ? ({} as EmployeeOfferClass) : undefined),
    },
  };
  const parse = (out: TicketJourney | null, back: TicketJourney | null = null, more: Partial<TicketContext> = {}) =>
    parseTicketConfig(new Ticket({ journeyOut: out, journeyIn: back, journeyPaxs }), { ...guest, ...more });

  const none = { allowModify: false, allowChangeTime: false, allowCancel: false };
  const all = { ...none, allowModify: true, allowCancel: true };

  it.each<[string, TicketJourney, TicketJourney | null, Partial<TicketDisplayConfig>]>([
    ['one way, cancelled only as a whole', journey('A', all), null, { canCancel_OUT: false, canCancelAll: true }],
    [
      'a way back that alone can be cancelled',
      journey('A', none),
      journey('B', all),
      { canCancel_OUT: false, canCancel_IN: true, canCancelAll: false, canEditJrn_OUT: false, canEditJrn_IN: true },
    ],
    [
      'another time in place of another journey',
      journey('A', { ...none, allowChangeTime: true }),
      null,
      { canEditJrn_OUT: true, canChangeName: true, canJoinTirvoStar: true },
    ],
    [
      'a staff fare in the hands of a guest',
      journey('A', all, 'STAFF'),
      journey('B', all, 'STAFF'),
      { canEditJrn_OUT: false, canEditJrn_IN: true, canChangeName: false },
    ],
  ])('offers what the journeys allow: %s', (_, out, back, config) => {
    expect(parse(out, back)).toMatchObject({ config, deleteLabel: '', showFareUnknownWarning: false });
  });

  it('sends tickets of an unknown fare to the web site, whichever journey has it', () => {
    const { config, showFareUnknownWarning } = parse(journey('A', all), journey('B', all, 'GONE'));
    expect([config.showEditActions, showFareUnknownWarning]).toEqual([false, true]);
  });

  it('offers nothing on a ticket that is cancelled, and says so only after it was done', () => {
    const config = { canCancelAll: false, canChangeName: false, canEditJrn_IN: false, showAsTotalDeleted: true };
    const done = { config, deleteLabel: 'TICKET.CANCEL_TICKET_DONE' };
    expect(parse(null, null, { deleteType: 'ticket' })).toMatchObject(done);
    expect(parse(null)).toMatchObject({ config, deleteLabel: '' });
  });
});
