import type { ValidationError } from '@angular/forms/signals';

/** What a field says about its errors: the text key of the rule, or a general one. */
export function messageOf([first]: readonly ValidationError[]): string {
  return first && (first.message ?? `ERROR_MSG_BOX.${first.kind === 'required' ? 'REQUIRED' : 'INVALID'}`);
}
