import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { Currency } from '~/models/common/currency';
import { findDoubtKey, findRefusalKey } from './refusal-key';

const { BuyTicket, CancelAndRefund, ConfirmFareLockTicket, EditPaxDetails } = SessionIntent;

it.each([
  [BuyTicket, 'PAYMENT_FAIL_AUTH_BUY', 'PAYMENT_OUTCOME_UNKNOWN'],
  [ConfirmFareLockTicket, 'PAYMENT_FAIL_AUTH_EDIT.EUR', 'PAYMENT_OUTCOME_UNKNOWN'],
  [EditPaxDetails, 'PAYMENT_FAIL_AUTH_EDIT.EUR', 'CHANGE_OUTCOME_UNKNOWN'],
  [CancelAndRefund, 'REFUND_FATAL_FAIL', 'REFUND_OUTCOME_UNKNOWN'],
])('%s that was refused or not answered is told as what it is', (intent, refusal, doubt) => {
  const cart = new Cart({ identity: new BookingIdentity({ intent, currency: Currency.Euro }) });
  expect([findRefusalKey(cart), findDoubtKey(cart)]).toEqual([refusal, doubt]);
});
