import type { ReleaseWarning, ReleaseWarningConfig } from '~/models/api/content-server-messages';
import type { Language } from '~/config/language';
import { isSameCode } from '~/models/common/is-same-code';
import { recordsOf } from '~/models/common/records-of';

type Message = NonNullable<ReleaseWarning['messages']>[number];
type Redirect = NonNullable<ReleaseWarning['redirects']>[number];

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
  const type = recordsOf<ReleaseWarning>([types].flat()).find((warning) => warning.code === code);
  const message = recordsOf<Message>(type?.messages).find(({ lang }) => isSameCode(lang, language));
  const redirect = recordsOf<Redirect>(type?.redirects).find((entry) => isSameCode(entry.system, system));
  return {
    body: message?.body,
    actionLabel: message?.actionLabel,
    address: redirect?.[language === 'it' ? 'lang_IT' : 'lang_EN'],
  };
}
