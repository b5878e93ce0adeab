/** Editors write a code in capitals here and in small letters there. An empty code equals none. */
export function isSameCode(a: string | null | undefined, b: string | null | undefined): boolean {
  return !!a && a.toLowerCase() === b?.toLowerCase();
}
