import type { RefundOption } from './refund-option';
import { exposeUntilMin, parseRefundOptionLabels } from './refund-option';

const offer = (changes: Partial<RefundOption>) => [
  { data: { Selected: false, Percentage: 80, Amount: 4.5, UntilMin: 1440, ...changes } },
];

describe('The refund option', () => {
  it.each([
    [47, 47, 'Min'],
    [48, 1, 'Hours'],
    [90, 2, 'Hours'],
    [4319, 72, 'Hours'],
    [4320, 3, 'Days'],
    [5040, 4, 'Days'],
  ])('ends %i minutes before departure: %i %s', (minutes, value, unit) =>
    expect(exposeUntilMin(minutes)).toEqual({ value, unit }),
  );

  it.each([
    ['one way', { outbound: offer({ Amount: 4.99 }) }, 'oneWayOrEqual', 5, ''],
    ['for two journeys alike', { outbound: offer({}), inbound: offer({ Amount: 5 }) }, 'oneWayOrEqual', 4.8, ''],
    ['with another refund', { outbound: offer({}), inbound: offer({ Percentage: 50 }) }, 'roundTripNotEqual', 4.5, 50],
    ['with another end', { outbound: offer({}), inbound: offer({ UntilMin: 60 }) }, 'roundTripNotEqual', 4.5, 80],
  ])('%s says what holds for each journey', (_, solutions, text, amount_avg, percentage_in) =>
    expect(parseRefundOptionLabels(solutions, 'StepPassengers')).toMatchObject({
      mainTextKey: `BOOKING.ANCILLARY.RefundOption.StepPassengers.${text}.mainText`,
      amount_avg,
      percentage_out: 80,
      percentage_in,
    }),
  );
});
