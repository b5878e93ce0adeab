import type { ReleaseWarningConfig } from '~/models/api/content-server-messages';
import type { Language } from '~/config/language';

/** What the operator wants to be said about a release that is out of date. What is missing or empty, the app says itself. */
export interface ReleaseWarningTexts {
  readonly body?: string;
  readonly actionLabel?: string;
  /** Where the new release is. */
  readonly address?: string;
}

/** The texts for the back end's code, in the language, on the system. */
export function releaseWarningTexts(
  { types = [] }: ReleaseWarningConfig,
  code: number,
  language: Language,
  system: 'ios' | 'android',
): ReleaseWarningTexts {
  const type = [types].flat().find((warning) => warning.code === code);
  const message = type?.messages?.find(({ lang }) => lang.toLowerCase() === language);
  const redirect = type?.redirects?.find((entry) => entry.system.toLowerCase() === system);
  return {
    body: message?.body,
    actionLabel: message?.actionLabel,
    address: redirect?.[language === 'it' ? 'lang_IT' : 'lang_EN'],
  };
}
