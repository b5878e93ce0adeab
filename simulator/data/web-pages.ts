import type { ByLanguage } from '../../src/config/language';

/** The pages of the operator's web sites that the app opens in a browser, by the end of their address. */
export const WEB_PAGES: Readonly<Record<string, ByLanguage>> = {
  '': { it: 'Benvenuto', en: 'Welcome' },
  mobile: { it: 'Sito per telefoni', en: 'Mobile site' },
  'mobile/my-ticket': { it: 'Il mio biglietto', en: 'My ticket' },
  privacy: { it: 'Informativa sulla privacy', en: 'Privacy policy' },
  'transportation-conditions': { it: 'Condizioni di trasporto', en: 'Conditions of carriage' },
  'legal-notes': { it: 'Note legali', en: 'Legal notes' },
  accessibility: { it: 'Dichiarazione di accessibilità', en: 'Accessibility statement' },
  'passengers-privacy': { it: 'Privacy dei passeggeri', en: 'Passengers’ privacy' },
  'loyalty/programme': { it: 'Regolamento del programma fedeltà', en: 'Loyalty programme rules' },
  'loyalty/awards': { it: 'Premi del programma fedeltà', en: 'Loyalty programme rewards' },
  'loyalty/privacy': { it: 'Privacy del programma fedeltà', en: 'Loyalty programme privacy' },
  'travel-information': { it: 'Informazioni sul traffico', en: 'Travel information' },
  'looking/': { it: 'Il tuo taxi, adesso', en: 'Your taxi, now' },
  reserve: { it: 'Il tuo taxi, all’ora che vuoi', en: 'Your taxi, at the time you choose' },
  'whitelabel-app': { it: 'Viaggi con i nostri partner', en: 'Journeys with our partners' },
  'book/results': { it: 'Treni dei nostri partner', en: 'Our partners’ trains' },
  'app/ios': { it: 'L’app nello store', en: 'The app in the store' },
  'app/android': { it: 'L’app nello store', en: 'The app in the store' },
  'offers/sea': { it: 'Le spiagge vicino alla stazione', en: 'Beaches near the station' },
  'offers/three-cities': { it: 'Tre città, un solo prezzo', en: 'Three cities, one price' },
  business: { it: 'Registra la tua azienda', en: 'Register your company' },
  'go/taxi': { it: 'Taxi a prezzo fisso', en: 'Taxis at a fixed price' },
  'go/car': { it: 'Auto a noleggio in stazione', en: 'Car hire at the station' },
  'live/cinema': { it: 'I film di questo mese', en: 'This month’s films' },
  luggage: { it: 'Bagagli: misure e regole', en: 'Luggage: sizes and rules' },
  safety: { it: 'Viaggiare in sicurezza', en: 'Travel safely' },
  'connections/airport': { it: 'Orari per l’aeroporto', en: 'Timetable to the airport' },
  'partners/hotels': { it: 'Hotel Belvento', en: 'Belvento hotels' },
  'partners/museums': { it: 'I musei di Firenze', en: 'Museums of Florence' },
  'partners/restaurants': { it: 'Osteria Binario', en: 'Osteria Binario' },
  'card/apply': { it: 'Richiedi la carta', en: 'Apply for the card' },
  'card/points': { it: 'I punti della carta', en: 'Points with the card' },
  'card/switch': { it: 'Passa alla nostra carta', en: 'Switch to our card' },
  'help/complaint': { it: 'Modulo reclami', en: 'Claims form' },
  'Mobile_Customer_Account_RecuperoPassword.aspx': { it: 'Recupera la password', en: 'Reset your password' },
};

/** Where a traveller goes on from a page: through the partners' booking site and out of it. */
export const NEXT_PAGES: Readonly<Record<string, string>> = {
  'whitelabel-app': 'book/results',
  'book/results': 'it',
};
