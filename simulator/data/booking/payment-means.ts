/** Card numbers with a story. Any other valid number pays after the issuer's 3-D Secure page. */
export const SPECIAL_CARDS = {
  paysAtOnce: '4242424242424242',
  isRefused: '4000000000000002',
  /** Accepted at first, but not authorised when the booking is finished. */
  failsLater: '4000000000000341',
} as const;

/** Prepaid vouchers by their 17 digits, in cents. Each is spent at once, even when only a part is needed. */
export const VOUCHERS: Readonly<Record<string, number>> = {
  '11111111111111111': 1000,
  '22222222222222222': 2500,
  '55555555555555555': 50_000,
  '99999999999999999': 0,
};

/** Credit from earlier bookings by their codes, in cents. */
export const CREDIT_FILES: Readonly<Record<string, number>> = { CREDIT: 6000, SMALL1: 450, EMPTY1: 0 };

/** Points that pay a part of a price in euro: a cent for each. */
export const CASH_AND_POINTS = { centsPerPoint: 1, least: 200, step: 50 };

/** The check digit of card numbers. */
export function isCardNumber(number: string): boolean {
  if (!/^\d{13,19}$/.test(number)) return false;
  const digits = [...number].reverse().map(Number);
  const sum = digits.reduce((total, digit, index) => {
    const doubled = digit * 2;
    return total + (index % 2 === 0 ? digit : doubled > 9 ? doubled - 9 : doubled);
  }, 0);
  return sum % 10 === 0;
}
