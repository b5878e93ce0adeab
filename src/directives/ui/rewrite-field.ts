/** Puts a corrected text into a field, and tells its form as if it had been typed. The cursor stays where it is. */
export function rewriteField({ target }: Event, correct: (text: string) => string): void {
  const field = target as HTMLInputElement;
  const { selectionStart, selectionEnd, value } = field;
  const text = correct(value);
  // Also when both are equal: a field for e-mail addresses shows blanks that its value does not have.
  field.value = text;
  // What stands before it may have become shorter.
  const move = (place: number | null) =>
    place === null || text.length === value.length ? place : correct(value.slice(0, place)).length;
  if (field.selectionStart !== move(selectionStart) && field === document.activeElement) {
    field.setSelectionRange(move(selectionStart), move(selectionEnd));
  }
  if (text !== value) field.dispatchEvent(new Event('input', { bubbles: true }));
}
