import type { AbstractControl, FormGroup, ValidationErrors, ValidatorFn } from '@angular/forms';

const textOf = ({ value }: AbstractControl): string => String(value ?? '');

/** Like the framework's own pattern rule: an empty value is for `required` to judge. */
export function matches(pattern: RegExp): ValidatorFn {
  return (control) => {
    const text = textOf(control);
    if (text === '' || pattern.test(text)) return null;
    return { pattern: { requiredPattern: String(pattern), actualValue: control.value as unknown } };
  };
}

/** What the operator takes in a name. */
const CHARACTERS = String.raw`\wÀÈÌÒÙàèìòùÁÉÍÓÚÝáéíóúýÂÊÎÔÛâêîôûÃÑÕãñõÄËÏÖÜŸäëïöüÿ.'’-`;
const NAME = new RegExp(`^[${CHARACTERS}]+(?: [${CHARACTERS}]+)*$`);
const STRANGERS = new RegExp(`[^${CHARACTERS}]`, 'g');

/** In place of those that are more than a plain letter with a mark on it. */
const SUBSTITUTES: Readonly<Record<string, string>> = {
  ...{ ß: 'ss', æ: 'ae', Æ: 'AE', œ: 'oe', Œ: 'OE', þ: 'th', Þ: 'Th', ı: 'i' },
  ...{ ø: 'o', Ø: 'O', ł: 'l', Ł: 'L', đ: 'd', Đ: 'D', ð: 'd', Ð: 'D' },
  ...{ '`': "'", '´': "'", '‘': "'", ʼ: "'", '‐': '-', '–': '-' },
};

/** The name as the operator takes it: "Francois" for "François". Nothing where nobody can tell. */
function proposeName(text: string): string | undefined {
  const substitute = (stranger: string) => SUBSTITUTES[stranger] ?? stranger.normalize('NFD').replace(/\p{M}/gu, '');
  const name = text.normalize().replace(STRANGERS, substitute).replace(/\s+/g, ' ').trim();
  return NAME.test(name) ? name : undefined;
}

/** The rules that the app's forms have beyond the framework's own. */
export class FormValidators {
  /** 8 to 16 characters: a digit, a small letter, a capital and a symbol among them, but no ".", "," or "~". */
  static readonly KDRPassword2024 = matches(/^(?=.*\d)(?=.*[a-z])(?=.*[A-Z])(?!.*[.,~])(?=.*\W).{8,16}$/);

  /** Any character passes before the last letters, not only a dot. */
  static readonly EmailNotRequired = matches(/^[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+.[A-Za-z]{2,24}$/);

  /** The last letter, which is a checksum, may be any. */
  static readonly FiscalCodeItaly = matches(
    /^(?:[B-DF-HJ-NP-TV-Z](?:[AEIOU]{2}|[AEIOU]X)|[AEIOU]{2}X|[B-DF-HJ-NP-TV-Z]{2}[A-Z]){2}[\dLMNP-V]{2}(?:[A-EHLMPR-T](?:[04LQ][1-9MNP-V]|[1256LMRS][\dLMNP-V])|[DHPS][37PT][0L]|[ACELMRT][37PT][01LM])(?:[A-MZ][1-9MNP-V][\dLMNP-V]{2}|[A-M][0L](?:[\dLMNP-V][1-9MNP-V]|[1-9MNP-V][0L]))[A-Z]$/i,
  );

  /** The last digit, which is a checksum, may be any. */
  static readonly PartitaIvaItaly = matches(/^[0-7]\d{6}(00[1-9]|0[1-9]\d|100|120|121|888|999)\d$/);

  static readonly RecipientCode = matches(/^[A-Za-z0-9]{7}$/);

  /** Its error proposes how to write what is nearly right. */
  static readonly AlphaWithSpacesBetween: ValidatorFn = (control) => {
    const errors = matches(NAME)(control);
    return errors && { pattern: { ...(errors['pattern'] as object), proposal: proposeName(textOf(control)) } };
  };

  static readonly NumbersOnly = matches(/^[0-9]*$/);

  static PhoneNumber(control: AbstractControl): ValidationErrors | null {
    const text = textOf(control);
    return text === '' || /^[+0-9]\d{5,19}$/.test(text) ? null : { phoneNumber: true };
  }

  static KDRPromocode(control: AbstractControl): ValidationErrors | null {
    return textOf(control).trim().length > 8 ? { PROMOCODE_LENGHT_INVALID: true } : null;
  }

  static KDRPassword(control: AbstractControl): ValidationErrors | null {
    const text = textOf(control).trim();
    const errors = {
      ...((text.length < 4 || text.length > 16) && { invalidLength: true }),
      ...(/[.,~]/.test(text) && { forbiddenChars: true }),
    };
    return Object.keys(errors).length > 0 ? errors : null;
  }

  /** For a group whose fields repeat each other. */
  static AreEqualValues(group: AbstractControl): ValidationErrors | null {
    const [first, ...others] = Object.values((group as FormGroup).controls);
    return others.every(({ value }) => value === first.value) ? null : { areEqual: true };
  }

  /** Whoever was born on the date has the age today. No date counts as today. */
  static Birthdate(minimumAge = 0, enabled = true): ValidatorFn {
    return ({ value }) => {
      if (!enabled) return null;
      const birth = value ? new Date(value as Date | string) : new Date();
      const birthday = new Date(birth.getFullYear() + minimumAge, birth.getMonth(), birth.getDate());
      return birthday.getTime() <= Date.now() ? null : { over_18: true };
    };
  }
}
