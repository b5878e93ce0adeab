import type { ReleaseWarningConfig } from '../../src/models/api/content-server-messages';

/** What travellers with an old release are told. The addresses begin with the site's. */
export const releaseWarnings = (site: string): ReleaseWarningConfig => ({
  types: [
    {
      code: 1129,
      messages: [
        { lang: 'it', body: '<p>È uscita una nuova versione dell’app.</p>', actionLabel: 'Aggiorna' },
        { lang: 'en', body: '<p>There is a new version of the app.</p>', actionLabel: 'Update' },
      ],
      redirects: ['ios', 'android'].map((system) => ({
        system,
        lang_IT: `${site}app/${system}`,
        lang_EN: `${site}app/${system}`,
      })),
    },
  ],
});
