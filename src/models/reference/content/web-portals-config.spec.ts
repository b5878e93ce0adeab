import { isFeatureOn, isRefundedToCreditCard } from './web-portals-config';

describe('isFeatureOn', () => {
  const now = new Date(2026, 5, 10, 23, 59);

  it.each([
    [{ enabled: true, Date: '09/06/2026' }, true],
    [{ enabled: true, Date: '10/06/2026' }, false],
    [{ enabled: true }, true],
    [{ enabled: true, Date: '2026-06-11' }, true],
    [{ enabled: false, Date: '09/06/2026' }, false],
    [{}, false],
  ])('of %j is %s on 10 June', (feature, expected) => {
    expect(isFeatureOn({ id: 'snake', ...feature }, now)).toBe(expected);
  });
});

describe('isRefundedToCreditCard', () => {
  it.each([
    [new Date(2026, 5, 10, 23, 59), '20260610', false],
    [new Date(2026, 5, 11), '20260610', true],
    [new Date(2025, 11, 31), '20260610', false],
    [new Date(2025, 11, 31), '10/06/2026', true],
    [null, '20260610', true],
  ])('for a ticket made on %s, with %s as the last day without: %s', (created, lastDayWithout, expected) => {
    expect(isRefundedToCreditCard(created, lastDayWithout)).toBe(expected);
  });
});
