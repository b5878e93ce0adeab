import { Currency } from '~/models/common/currency';
import type { Ticket } from '~/models/ticket/ticket';

/** Who may change what about the passengers of a ticket. The first one is the buyer. */

export type EditScope = 'any' | 'name_id' | 'email_phone';

export const IsEditableRuleForPaxInPNR_Email_Phone = (isFirst: boolean, canChangeContact: boolean): boolean =>
  !isFirst || canChangeContact;

export const IsEditableRuleForPaxInPNR_Name_CustomerId = (isFirst: boolean, isLogged: boolean): boolean =>
  !isFirst || !isLogged;

export function TicketContainsSomePaxsEditable(
  { currency, journeyPaxs }: Pick<Ticket, 'currency' | 'journeyPaxs'>,
  canChangeContact: boolean,
  isLogged: boolean,
  scope: EditScope = 'any',
): boolean {
  if (currency === Currency.Carnet) return false;
  const isEditable = (isFirst: boolean) =>
    (scope !== 'email_phone' && IsEditableRuleForPaxInPNR_Name_CustomerId(isFirst, isLogged)) ||
    (scope !== 'name_id' && IsEditableRuleForPaxInPNR_Email_Phone(isFirst, canChangeContact));
  const hasOthers = (journeyPaxs?.passengers.length ?? 0) > 1;
  return isEditable(true) || (hasOthers && isEditable(false));
}
