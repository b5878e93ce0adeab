import createDOMPurify from 'dompurify';

const purifier = createDOMPurify(window);

/** Older drawings write theirs the second way. */
const ADDRESSES = ['href', 'xlink:href'];

/** Links open beside the app, never in its place. */
purifier.addHook('afterSanitizeAttributes', (node) => {
  if (!['a', 'area'].includes(node.localName) || !ADDRESSES.some((name) => node.hasAttribute(name))) return;
  node.setAttribute('target', '_blank');
  node.setAttribute('rel', 'noopener noreferrer');
});

const FORBIDDEN = ['form', 'input', 'button', 'select', 'option', 'optgroup', 'textarea', 'fieldset', 'dialog'];

/**
 * Markup that did not come with the app, made safe to show: text, links, pictures, inline styles and drawings stay;
 * scripts, event handlers, script addresses, form fields and style sheets, which would restyle the app, go.
 */
export function sanitizeMarkup(html: string | null | undefined): string {
  return purifier.sanitize(html ?? '', {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: [...FORBIDDEN, 'style'],
  });
}

/** A drawing that keeps its own style sheet: only for a shadow root, which holds that back from the app. */
export function sanitizeDrawing(svg: string): string {
  return purifier.sanitize(svg, { USE_PROFILES: { svg: true }, FORBID_TAGS: FORBIDDEN });
}
