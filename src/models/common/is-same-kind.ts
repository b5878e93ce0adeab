/**
 * Whether a value can be read as the example can. The example names what its readers need: a text, a number, a record
 * with at least these members, or a list whose elements are all like the example's only one.
 */
export function isSameKind(value: unknown, example: unknown): boolean {
  if (Array.isArray(example)) return Array.isArray(value) && value.every((item) => isSameKind(item, example[0]));
  if (typeof example !== 'object' || !example) return typeof value === typeof example;
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return false;
  return Object.entries(example).every(([name, member]) =>
    isSameKind((value as Record<string, unknown>)[name], member),
  );
}
