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
type Members = Record<string, XmlValue>;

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
  const { alwaysLists, mergeAttributes } = options;
  const attributes = Object.create(null) as Members;
  const children = mergeAttributes ? attributes : (Object.create(null) as Members);
  let ownText = '';
  for (const { name, value } of element.attributes) {
    add(attributes, name, readText(value, options), mergeAttributes && alwaysLists);
  }
  for (let node = element.firstChild; node; node = node.nextSibling) {
    if (node.nodeType === Node.ELEMENT_NODE) {
      add(children, node.nodeName, readElement(node as Element, options), alwaysLists);
    } else if (node.nodeType === Node.TEXT_NODE || node.nodeType === Node.CDATA_SECTION_NODE) {
      ownText += node.nodeValue;
    }
  }

  const text = readText(ownText, options);
  if (element.attributes.length === 0 && !element.firstElementChild) return text;
  return {
    ...(element.attributes.length > 0 && !mergeAttributes && { $: { ...attributes } }),
    ...(String(text).trim() !== '' && { _: text }),
    ...children,
  };
}

/** A name that repeats makes a list. */
function add(members: Members, name: string, value: XmlValue, asList = false): void {
  const before = members[name] as XmlValue | undefined;
  if (Array.isArray(before)) before.push(value);
  else if (before !== undefined) members[name] = [before, value];
  else members[name] = asList ? [value] : value;
}

function readText(text: string, { booleans, trim = true }: XmlOptions): string | boolean {
  const value = trim ? text.trim() : text;
  if (booleans && /^(true|false)$/i.test(value)) return value.toLowerCase() === 'true';
  return value;
}
