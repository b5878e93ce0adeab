import { createHmac, randomUUID } from 'node:crypto';
import { INSTALLATION } from '../../../../src/config/installation';
import type { ManageUpgradeBody } from '../../../../src/models/api/booking-messages';
import { UpgradeCostType } from '../../../../src/models/ticket/ancillary-offers';
import { LATER_UPGRADE } from '../../../data/booking/ancillaries';
import type { Operator } from '../../../frame/operator';
import { Slot } from '../../../frame/state';
import { upgradesFrom } from '../ancillaries';
import { toWire } from '../payment/ledger';
import { ticketsOf } from './ready-tickets';

/** Upgrades that are offered by mail: who comes from there has not read the ticket, so the link itself is signed. */

type Offer = Pick<ManageUpgradeBody, 'PNR' | 'SourceTrain' | 'ClassOfService' | 'CostType' | 'Cost'>;

const key = new Slot<string>(randomUUID);

export const signOffer = (operator: Operator, offer: Offer): string =>
  createHmac('sha256', operator.state.of(key))
    .update([offer.PNR, offer.SourceTrain, offer.ClassOfService, offer.CostType, Number(offer.Cost)].join('/'))
    .digest('hex');

/**
 * The link in a mail that offers the first upgrade of the ticket's first train, in euro; without the host. None
 * for a ticket that can not be upgraded.
 */
export function findUpgradeLink(operator: Operator, pnr: string): string | undefined {
  const ticket = ticketsOf(operator).get(pnr);
  const [trip] = ticket?.trips ?? [];
  const [ClassOfService] = trip ? upgradesFrom(trip) : [];
  if (!ticket || !ClassOfService) return undefined;
  const offer = {
    PNR: pnr,
    SourceTrain: trip.rides[0].number,
    ClassOfService,
    CostType: UpgradeCostType.Automatic,
    Cost: String(toWire(LATER_UPGRADE.price * ticket.passengers.length, 'EUR')),
  };
  const query = new URLSearchParams({
    pnr,
    ts: offer.SourceTrain,
    td: offer.SourceTrain,
    cs: ClassOfService,
    tc: String(offer.CostType),
    c: offer.Cost,
    s: signOffer(operator, offer),
  });
  return `${new URL(INSTALLATION.ticketSite).pathname}manage_upgrade.aspx?${query.toString()}`;
}
