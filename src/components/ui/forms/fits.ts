import type { AbstractControl, ValidatorFn } from '@angular/forms';
import type { FieldValidator } from '@angular/forms/signals';

/** A rule of `FormValidators` for a signal form: `validate(path.email, fits(FormValidators.EmailNotRequired, 'KEY'))`. */
export function fits<T>(rule: ValidatorFn, message: string): FieldValidator<T> {
  return ({ value }) => {
    const errors = rule({ value: value() } as AbstractControl);
    return errors && { kind: Object.keys(errors)[0], message };
  };
}

/** The same for what is typed. What the operator has kept passes as it is: nobody should have to spoil it. */
export function fitsOnceTyped<T>(rule: ValidatorFn, message: string): FieldValidator<T> {
  const validator = fits<T>(rule, message);
  return (field) => (field.state.dirty() ? validator(field) : null);
}
