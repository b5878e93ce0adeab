/*
 * Covers how a filter becomes the request for movements of points, and when two filters count as
 * the same.
 */
import { LoyaltyHistoryFilter } from './loyalty-history-filter';
import { LoyaltyPointsRequest } from './loyalty-points-request';
import { LoyaltyTransactionType } from './loyalty-transaction-type';

const { Debit, Credit, All } = LoyaltyTransactionType;
/**
 * Months count from 0, so this is 1 March, when Rome is one hour ahead of UTC: 10:30 becomes 9:30.
 * The 59 seconds are there to show that they are dropped.
 */
const from = new Date(2026, 2, 1, 10, 30, 59);

// An empty filter still asks for movements, but sends no conditions. `Debit` is 0 and must
// survive, while the unknown type 7 is left out like `All`.
it.each([
  [undefined, false, null],
  [{}, true, null],
  [{ transactionType: Debit }, true, { TransactionsType: 0 }],
  [{ transactionType: Credit, pnr: 'ABC123' }, true, { TransactionsType: 1, PNR: 'ABC123' }],
  [{ transactionType: 7 as LoyaltyTransactionType }, true, null],
  // Tests run in Rome: 10:30 there, without the seconds.
  [{ dateRange: { from, to: null } }, true, { TransactionStartDate: `/Date(${Date.UTC(2026, 2, 1, 9, 30)}+0000)/` }],
])('asks for movements (%#)', (filter, ShowTransaction, LoyaltyTransactionFilter) => {
  const request = new LoyaltyPointsRequest();
  request.compose('12', filter && new LoyaltyHistoryFilter(filter));
  expect(request).toEqual({ CustomerId: '12', ShowTransaction, LoyaltyTransactionFilter });
});

// Differences in `pnr` and `subType` are ignored, as is the order of the range's keys; the same
// date moved from start to end is not.
it.each([
  [{}, {}, true],
  [{ pnr: 'A' }, { subType: 'B' }, true],
  [{ dateRange: { from, to: null } }, { dateRange: { to: null, from: new Date(from) } }, true],
  [{ dateRange: { from, to: null } }, { dateRange: { from: null, to: from } }, false],
  [{ transactionType: Debit }, { transactionType: All }, false],
  [null, null, true],
  [null, {}, false],
])('compares filters (%#)', (a, b, areEqual) => {
  const [first, second] = [a, b].map((record) => record && new LoyaltyHistoryFilter(record));
  expect(LoyaltyHistoryFilter.AreEqual(first, second)).toBe(areEqual);
});
