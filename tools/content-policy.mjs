// What the built pages may load and run: the app's own code, and calls to the operator of this installation.
import { createHash } from 'node:crypto';

const hash = (script) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`;

const findOrigins = (value) =>
  typeof value === 'object'
    ? Object.values(value).flatMap(findOrigins)
    : /^https:/i.test(value)
      ? [new URL(value).origin]
      : [];

/** An iPhone serves the app under a scheme of its own. */
const OWN = "'self' capacitor:";

/** Put before the page's first script. Styles may stand anywhere: the framework writes them so. */
export function addContentPolicy(page, installation) {
  const scripts = [...page.matchAll(/<script>([^]*?)<\/script>/g)].map(([, script]) => hash(script));
  const policy = {
    'default-src': OWN,
    'script-src': [OWN, ...scripts].join(' '),
    'style-src': `${OWN} 'unsafe-inline'`,
    'connect-src': [OWN, ...new Set(findOrigins(installation))].join(' '),
    'img-src': `${OWN} https: data: blob:`,
    'media-src': `${OWN} https:`,
    'frame-src': `${OWN} https:`,
    'object-src': "'none'",
    'base-uri': "'self'",
  };
  const content = Object.entries(policy).map((entry) => entry.join(' '));
  return page.replace(
    '<meta charset="utf-8">',
    `$&\n    <meta http-equiv="Content-Security-Policy" content="${content.join('; ')}">`,
  );
}
