import type { NgControl } from '@angular/forms';

/**
 * Puts a corrected text into a field and its control. The cursor stays where it is: setting another text moves it to
 * the end, so the field is written first, and the control then finds nothing to change there.
 */
export function rewriteField(event: Event, { control }: NgControl, correct: (text: string) => string): void {
  const field = event.target as HTMLInputElement;
  const { selectionStart, selectionEnd } = field;
  const text = correct(field.value);
  // Also when both are equal: a field for e-mail addresses shows blanks that its value does not have.
  field.value = text;
  if (field.selectionStart !== selectionStart && field === document.activeElement) {
    field.setSelectionRange(selectionStart, selectionEnd);
  }
  if (control && control.value !== text) control.setValue(text);
}
