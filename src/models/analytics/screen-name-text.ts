import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { ScreenData } from './screen-data';

const UNKNOWN_CURRENCY = 'NOT_FOUND';

function readIntent(identity: BookingIdentity | null): string {
  if (identity?.isSessionEditTicket()) return 'Modifica ';
  return identity?.isSessionCancelAndRefund() ? 'Cancellazione ' : '';
}

/** The screen's name as it is reported: with the session's intent and currency, and what the screen shows. */
export function screenNameText({ screenName, contentName = '' }: ScreenData, identity: BookingIdentity | null): string {
  const words: Record<string, string> = {
    CURRENCY: identity ? (identity.currency ?? '') : UNKNOWN_CURRENCY,
    INTENT: readIntent(identity),
    CONTENT: contentName,
  };
  return screenName.replace(/\{\{(CURRENCY|INTENT|CONTENT)\}\}/g, (_, word: string) => words[word]);
}
