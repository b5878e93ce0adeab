import { isSameKind } from './is-same-kind';

/** The records among the elements of what should be a list: one that somebody has spoilt must not hide the others. */
export const recordsOf = <Item extends object>(list: unknown, example: object = {}): Item[] =>
  Array.isArray(list) ? list.filter((item): item is Item => isSameKind(item, example)) : [];
