import createDOMPurify from 'dompurify';
import type { DOMPurify } from 'dompurify';
import { ENV } from '~/config/env';

/** Older drawings write their links the second way. */
const LINKS = ['href', 'xlink:href'];

/** What a style may say: how text and boxes look and share their room. What lies over a picture stays in its block. */
const HARMLESS_STYLE =
  /^(align|background|border(?!-image)|bottom|box|clear|color|column|display|fill|flex|float|font|gap|grid|height|inset|justify|left|letter-spacing|line-height|list-style|margin|max|min|object|opacity|order|overflow|padding|position|right|row|stop|stroke|table|text|top|vertical-align|white-space|width|word)(-|$)/;

function createPurifier(prepare: (node: Element) => void = () => undefined): DOMPurify {
  const purifier = createDOMPurify(window);
  purifier.addHook('afterSanitizeAttributes', (node) => {
    prepare(node);
    if (!['a', 'area'].includes(node.localName) || !LINKS.some((name) => node.hasAttribute(name))) return;
    // Links open beside the app, never in its place.
    node.setAttribute('target', '_blank');
    node.setAttribute('rel', 'noopener noreferrer');
  });
  return purifier;
}

const drawings = createPurifier();

const texts = createPurifier((node) => {
  if (node.hasAttribute('style')) keepHarmlessStyle((node as HTMLElement | SVGElement).style);
  for (const name of { a: LINKS, area: LINKS, img: ['src'] }[node.localName] ?? []) {
    const address = node.getAttribute(name);
    if (address) node.setAttribute(name, findOnSite(address));
    // An empty one is the app's own.
    else node.removeAttribute(name);
  }
});

function keepHarmlessStyle(style: CSSStyleDeclaration): void {
  for (const name of [...style]) {
    const value = style.getPropertyValue(name);
    const movesBack = name.startsWith('margin') && value.includes('-');
    const leavesBlock = name === 'position' && !['relative', 'absolute'].includes(value);
    if (movesBack || leavesBlock || !HARMLESS_STYLE.test(name)) style.removeProperty(name);
  }
}

/** Editors write for the operator's site: what has no host is there, not in the app. */
function findOnSite(address: string): string {
  try {
    return new URL(address.replace(/^\/(?!\/)/, './'), ENV.api.sitecore.BASE_URL).href;
  } catch {
    return address;
  }
}

const FORBIDDEN = ['form', 'input', 'button', 'select', 'option', 'optgroup', 'textarea', 'fieldset', 'dialog'];

/**
 * Markup that did not come with the app, made safe to show: text, links, pictures, harmless styles and drawings stay;
 * scripts, event handlers, script addresses, form fields and style sheets, which would restyle the app, go.
 */
export function sanitizeMarkup(html: string | null | undefined): string {
  return texts.sanitize(html ?? '', {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: [...FORBIDDEN, 'style'],
  });
}

/** A drawing that keeps its own style sheet: only for a shadow root, which holds that back from the app. */
export function sanitizeDrawing(svg: string): string {
  return drawings.sanitize(svg, { USE_PROFILES: { svg: true }, FORBID_TAGS: FORBIDDEN });
}
