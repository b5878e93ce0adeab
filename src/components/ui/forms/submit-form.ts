import type { FieldTree } from '@angular/forms/signals';

/** Does what the form is for; or shows all that is wrong and leads to the first wrong field. The input stays. */
export function submitForm<T>(form: FieldTree<T>, action: () => void): void {
  const state = form();
  state.markAsTouched();
  if (state.invalid()) state.errorSummary()[0]?.fieldTree().focusBoundControl();
  else action();
}
