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
  'Mobile_Customer_Account_RecuperoPassword.aspx': { it: 'Recupera la password', en: 'Reset your password' },
};

/** Where a traveller goes on from a page: through the partners' booking site and out of it. */
export const NEXT_PAGES: Readonly<Record<string, string>> = {
  'whitelabel-app': 'book/results',
  'book/results': 'it',
};
