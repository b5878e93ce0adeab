import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { ScreenName } from './screen-name';
import { screenNameText } from './screen-name-text';

const { BuyTicket, EditJourney, CancelAndRefund } = SessionIntent;
const session = (intent: SessionIntent, currency: Currency | null) => new BookingIdentity({ intent, currency });

it.each([
  [session(BuyTicket, Currency.LoyaltyPoint), 'Booking LYP - Risultati Andata'],
  [session(EditJourney, Currency.Euro), 'Modifica Booking EUR - Risultati Andata'],
  [session(CancelAndRefund, Currency.Carnet), 'Cancellazione Booking CRN - Risultati Andata'],
  [session(BuyTicket, null), 'Booking  - Risultati Andata'],
  [null, 'Booking NOT_FOUND - Risultati Andata'],
])('names the results of session %# after its intent and currency', (identity, name) => {
  expect(screenNameText({ screenName: ScreenName.BookingResultOut }, identity)).toBe(name);
});

it('takes what a screen shows as it is written', () => {
  const show = (contentName?: string) =>
    screenNameText({ screenName: ScreenName.EditorialsLoyalty, contentName }, null);
  expect(show('Più punti: $& e {{INTENT}}')).toBe('Editoriali - Programma Fedeltà - Più punti: $& e {{INTENT}}');
  expect(show()).toBe('Editoriali - Programma Fedeltà - ');
});
