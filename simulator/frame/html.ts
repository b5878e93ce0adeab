import { escapeMarkup } from './xml';

const STYLE = `
  body { margin: 0; background: #f5f7f6; color: #11262b; font: 1rem/1.5 system-ui, sans-serif }
  main { max-width: 72rem; margin: auto; padding: 1.5rem }
  h1 { color: #0b5563 }
  h2 { margin: 2rem 0 .5rem; font-size: 1.125rem }
  table { width: 100%; border-collapse: collapse; background: #fff }
  th, td { padding: .375rem .75rem; border-bottom: 1px solid #d9e1e0; text-align: left; vertical-align: top }
  code, pre { font-size: .875rem; white-space: pre-wrap; overflow-wrap: anywhere }
  button { min-height: 2.5rem; margin: .25rem .25rem .25rem 0; padding: 0 1rem; border: 0; border-radius: 99px; background: #0b5563; color: #fff; font: inherit }
  .bad { color: #b3261e; font-weight: 600 }`;

/** A whole page; the body is markup already. */
export const htmlPage = (title: string, body: string, language = 'en'): string =>
  `<!doctype html><html lang="${language}"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${escapeMarkup(title)}</title><style>${STYLE}</style></head><body><main><h1>${escapeMarkup(title)}</h1>${body}</main></body></html>`;
