import createDOMPurify from 'dompurify';

const SVG = 'http://www.w3.org/2000/svg';

const purifier = createDOMPurify(window);

/** A drawing may bring its own style sheet; in a text it would restyle the app. */
purifier.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName === 'style' && (node as Element).namespaceURI !== SVG) node.parentNode?.removeChild(node);
});

/** Links open beside the app, never in its place. */
purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.localName !== 'a' || !node.hasAttribute('href')) return;
  node.setAttribute('target', '_blank');
  node.setAttribute('rel', 'noopener noreferrer');
});

/**
 * Markup that did not come with the app, made safe to show: text, links, pictures, inline styles and drawings stay;
 * scripts, event handlers, script addresses and form fields go.
 */
export function sanitizeMarkup(html: string | null | undefined): string {
  return purifier.sanitize(html ?? '', {
    USE_PROFILES: { html: true, svg: true },
    FORBID_TAGS: ['form', 'input', 'button', 'select', 'option', 'optgroup', 'textarea', 'fieldset', 'dialog'],
  });
}
