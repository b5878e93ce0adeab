import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from './booking-identity';

/**
 * The identities of the sessions in the store, for code that must know them at once and without the store.
 * An import always reads the latest. Only the store's effects write here, after the reducers have run.
 */
export let CurrentBookingIdentity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });
export let CurrentProductShopIdentity = new BookingIdentity();

export function setCurrentBookingIdentity(identity: BookingIdentity): void {
  CurrentBookingIdentity = new BookingIdentity(identity);
}

export function setCurrentProductShopIdentity(identity: BookingIdentity): void {
  CurrentProductShopIdentity = new BookingIdentity(identity);
}
