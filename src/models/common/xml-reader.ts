export interface XmlOptions {
  /** Every child is a list, also a single one. Otherwise only a child that repeats is a list. */
  readonly alwaysLists?: boolean;
  /** Attributes stand beside the children instead of under `$`. */
  readonly mergeAttributes?: boolean;
  /** "true" and "false", in any letter case, become booleans. */
  readonly booleans?: boolean;
  /** White space around texts goes; on unless switched off. */
  readonly trim?: boolean;
}

export type XmlValue = string | boolean | XmlValue[] | { [name: string]: XmlValue };

/**
 * Reads a document into an object with one member, named after the root element. An element without
 * attributes and children is its text; any other is an object of its attributes (under `$`), its own
 * text (under `_`) and its children.
 */
export function readXml(text: string, options: XmlOptions): Record<string, XmlValue> {
  // White space before the XML declaration, which some senders leave, is an error for the browser.
  const document = new DOMParser().parseFromString(text.trim(), 'application/xml');
  // The browser does not throw: it puts an element with its message into the document, Chromium with headings around it.
  const failure = document.querySelector('parsererror');
  if (failure) throw new Error((failure.querySelector('div') ?? failure).textContent.trim());
  const root = document.documentElement;
  return { [root.nodeName]: readElement(root, options) };
}

function readElement(element: Element, options: XmlOptions): XmlValue {
  const text = readText(ownText(element), options);
  if (element.attributes.length === 0 && element.children.length === 0) return text;

  const attributes = Array.from(element.attributes, ({ name, value }): [string, XmlValue] => [
    name,
    readText(value, options),
  ]);
  const children = Array.from(element.children, (child): [string, XmlValue] => [
    child.nodeName,
    readElement(child, options),
  ]);
  const members = gather(options.mergeAttributes ? [...attributes, ...children] : children, options);
  return {
    ...(attributes.length > 0 && !options.mergeAttributes && { $: Object.fromEntries(attributes) }),
    ...(String(text).trim() !== '' && { _: text }),
    ...members,
  };
}

function ownText(element: Element): string {
  const texts = Array.from(element.childNodes).filter(
    ({ nodeType }) => nodeType === Node.TEXT_NODE || nodeType === Node.CDATA_SECTION_NODE,
  );
  return texts.map(({ nodeValue }) => nodeValue).join('');
}

function readText(text: string, { booleans, trim = true }: XmlOptions): string | boolean {
  const value = trim ? text.trim() : text;
  if (booleans && /^(true|false)$/i.test(value)) return value.toLowerCase() === 'true';
  return value;
}

function gather(entries: [string, XmlValue][], { alwaysLists }: XmlOptions): Record<string, XmlValue> {
  const lists = new Map<string, XmlValue[]>();
  for (const [name, value] of entries) {
    const list = lists.get(name);
    if (list) list.push(value);
    else lists.set(name, [value]);
  }
  return Object.fromEntries(
    Array.from(lists, ([name, list]) => [name, alwaysLists || list.length > 1 ? list : list[0]]),
  );
}
