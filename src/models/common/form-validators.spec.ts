import { FormControl, FormGroup } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { FormValidators } from './form-validators';

/** The names of the rules that the value breaks. */
const broken = (rule: ValidatorFn, value: unknown) => Object.keys(rule(new FormControl(value)) ?? {});

describe('FormValidators', () => {
  const V = FormValidators;

  it.each([
    ['KDRPromocode', V.KDRPromocode, ['', null, 'PROMO123', '  PROMO123  '], ['PROMO1234']],
    ['KDRPassword2024', V.KDRPassword2024, ['', 'Abcdef1!'], ['Abcdefg1', 'Abcdef1_', 'Abcd.f1!', 'Abcdefghijklmn1!x']],
    ['EmailNotRequired', V.EmailNotRequired, ['', null, 'a.b+c@example.com'], ['ada', 'ada@', 'a b@example.com']],
    [
      'FiscalCodeItaly',
      V.FiscalCodeItaly,
      ['', 'RSSMRA85T10A562S', 'rssmra85t10a562s'],
      ['RSSMRA85T10A562', 'RSSMRA85T99A562S'],
    ],
    [
      'PartitaIvaItaly',
      V.PartitaIvaItaly,
      ['', '01234560017', '01234561219'],
      ['81234560017', '01234562017', '0123456001'],
    ],
    ['RecipientCode', V.RecipientCode, ['', 'ABC1234'], ['ABC123', 'ABC12345']],
    [
      'AlphaWithSpacesBetween',
      V.AlphaWithSpacesBetween,
      ['', 'Reggio Emilia', 'Sant’Elpidio', "L'Aquila", 'Anna-Maria D. Ñuñez', 'ŸVÝ ÿ'],
      ['Reggio  Emilia', ' Roma', 'Roma ', 'Roma!'],
    ],
    ['NumbersOnly', V.NumbersOnly, ['', null, '0012'], ['12a', '1 2']],
    ['PhoneNumber', V.PhoneNumber, ['', '+12345', '0212345678'], ['+1234', '02 1234567', '+123456789012345678901']],
  ])('%s takes the good values and refuses the others', (_name, rule, good, bad) => {
    expect(good.filter((value) => broken(rule, value).length > 0)).toEqual([]);
    expect(bad.filter((value) => broken(rule, value).length === 0)).toEqual([]);
  });

  it('tells a broken pattern as the framework does, and other rules by names of their own', () => {
    expect(V.NumbersOnly(new FormControl('12a'))).toEqual({
      pattern: { requiredPattern: '/^[0-9]*$/', actualValue: '12a' },
    });
    expect(broken(V.PhoneNumber, '1')).toEqual(['phoneNumber']);
    expect(broken(V.KDRPromocode, 'PROMO1234')).toEqual(['PROMOCODE_LENGHT_INVALID']);
  });

  it.each([
    ['François', 'Francois'],
    ['Zoë Łukasz  Žižek', 'Zoë Lukasz Zizek'],
    ['Groß', 'Gross'],
    ['O`Neill', "O'Neill"],
    ['Franc\u0327ois', 'Francois'],
    ['Roma!', undefined],
    ['Мария', undefined],
  ])('proposes for the name "%s" what the operator takes: %s', (name, proposal) => {
    expect(V.AlphaWithSpacesBetween(new FormControl(name))).toMatchObject({ pattern: { proposal } });
  });

  it('judges a long name without a good end at once', () => {
    const start = performance.now();
    expect(broken(V.AlphaWithSpacesBetween, `${'a'.repeat(50_000)}!`)).toEqual(['pattern']);
    expect(performance.now() - start).toBeLessThan(500);
  });

  it.each([
    ['', ['invalidLength']],
    ['abc', ['invalidLength']],
    ['ab.', ['invalidLength', 'forbiddenChars']],
    ['abcdefghijklmno,', ['forbiddenChars']],
    [' abcd ', []],
  ])('KDRPassword finds in "%s" %o', (value, errors) => {
    expect(broken(V.KDRPassword, value)).toEqual(errors);
  });

  it('AreEqualValues compares all fields of a group strictly', () => {
    const check = (...values: unknown[]) =>
      V.AreEqualValues(new FormGroup(Object.fromEntries(values.map((value, i) => [`f${i}`, new FormControl(value)]))));
    expect(check()).toBeNull();
    expect(check('a', 'a', 'a')).toBeNull();
    expect(check('1', 1)).toEqual({ areEqual: true });
    expect(check('a', 'a', 'b')).toEqual({ areEqual: true });
  });

  it('Birthdate counts whole years up to today', () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 5, 12, 0, 30) });
    const adult = V.Birthdate(18);
    expect(broken(adult, new Date(2013, 5, 12, 23, 59))).toEqual([]);
    expect(broken(adult, new Date(2013, 5, 13))).toEqual(['over_18']);
    expect(broken(adult, '')).toEqual(['over_18']);
    expect(broken(V.Birthdate(), null)).toEqual([]);
    expect(broken(V.Birthdate(18, false), new Date(2031, 5, 1))).toEqual([]);
    vi.useRealTimers();
  });
});
