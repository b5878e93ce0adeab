type Value = string | number | boolean;

export interface XmlElement {
  readonly name: string;
  readonly attributes: object;
  readonly content: string | readonly XmlElement[];
}

export const element = (
  name: string,
  attributes: object = {},
  content: string | readonly XmlElement[] = '',
): XmlElement => ({ name, attributes, content });

/** One child for each field of the record, with its value as text. */
export const children = (record: object): XmlElement[] =>
  Object.entries(record).map(([name, value]) => element(name, {}, String(value)));

const ENTITIES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** For XML and HTML alike. */
export const escapeMarkup = (text: string): string => text.replace(/[&<>"']/g, (character) => ENTITIES[character]);

export function writeXml({ name, attributes, content }: XmlElement): string {
  const written = Object.entries(attributes).map(
    ([key, value]: [string, Value]) => ` ${key}="${escapeMarkup(String(value))}"`,
  );
  const inner = typeof content === 'string' ? escapeMarkup(content) : content.map(writeXml).join('');
  return `<${name}${written.join('')}>${inner}</${name}>`;
}
