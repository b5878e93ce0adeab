import type { OneOrMore } from '~/models/api/stations-messages';

/** The operator writes a list of one as its only element, and an empty list as an empty text or not at all. */
export function asList<T>(value: OneOrMore<T> | null | undefined): T[] {
  if (Array.isArray(value)) return value;
  return value ? [value] : [];
}
