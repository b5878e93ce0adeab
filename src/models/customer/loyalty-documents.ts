import { AppGlobals } from '~/config/app-globals';
import type { Language } from '~/config/language';

/** What new customers agree to: the addresses that the texts about it link to. */
export function loyaltyDocuments(language: Language) {
  const { LOYALTY_PRIVACY_POLICY, LOYALTY_PROGRAM, LOYALTY_AWARDS } = AppGlobals.URL;
  return {
    URL_PRIVACY_POLICY: LOYALTY_PRIVACY_POLICY[language],
    URL_LOYALTY_PROGRAM: LOYALTY_PROGRAM[language],
    URL_LOYALTY_AWARDS: LOYALTY_AWARDS[language],
  };
}
