import type { EditorialContent, EditorialPage, FaqItem, InfoBox } from '~/models/api/content-server-messages';
import { isSameKind } from '~/models/common/is-same-kind';
import { recordsOf } from '~/models/common/records-of';

type Field = Exclude<keyof (EditorialPage & EditorialContent & InfoBox & FaqItem), 'contents' | 'context'>;

const TEXT = '';
const WORDS = [''];

/** What screens need of each field that editors fill in. */
const KINDS: Readonly<Record<Field, unknown>> = {
  pagename: TEXT,
  title: TEXT,
  content_title: TEXT,
  description: TEXT,
  note: TEXT,
  text_a: TEXT,
  text_b: TEXT,
  additionalText_a: TEXT,
  additionalText_b: TEXT,
  question: TEXT,
  answer: TEXT,
  img: TEXT,
  img_smartphone_b64: TEXT,
  img_tablet_b64: TEXT,
  type: TEXT,
  analytics: TEXT,
  deeplink_type: TEXT,
  deeplink_params: TEXT,
  deeplink_name: TEXT,
  showFrom: TEXT,
  showTo: TEXT,
  restrictions: WORDS,
  categories: WORDS,
};

type Content = Readonly<Partial<Record<Field, unknown>>>;

/** Editors leave fields empty in several ways. */
const isEmpty = (value: unknown): boolean => value === undefined || value === null || value === '';

const malformedFields = (content: Content): Field[] =>
  (Object.keys(KINDS) as Field[]).filter((name) => !isEmpty(content[name]) && !isSameKind(content[name], KINDS[name]));

const withNumbersAsTexts = <Record extends object>(record: Record): Record =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [
      name,
      typeof value === 'number' ? String(value) : (value as unknown),
    ]),
  ) as Record;

/** The items that can be shown: a malformed one must not keep the others from it. */
export const wellFormed = <Item extends object>(list: unknown): Item[] =>
  recordsOf<Item>(list)
    .map(withNumbersAsTexts)
    .filter((item) => malformedFields(item).length === 0);

/** A page without its malformed fields: what else stands on it is worth showing. */
export function mendPage<Page extends object>(page: Page): Page {
  const mended = withNumbersAsTexts(page);
  return { ...mended, ...Object.fromEntries(malformedFields(mended).map((name) => [name, undefined])) };
}
