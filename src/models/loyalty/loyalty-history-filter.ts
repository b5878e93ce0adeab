/*
 * Holds the choices that narrow a customer's movements of points, and compares two sets of them.
 * The defaults restrict nothing. Equality rests on a list of differing fields that looks at the
 * date range and the transaction type, so filters that differ just in `pnr` or `subType` count as
 * equal.
 */
import { BaseModel } from '~/models/common/base-model';
import type { LocalDateTime } from '~/models/common/date-helper';
import { LoyaltyTransactionType } from './loyalty-transaction-type';

export interface LoyaltyHistoryPeriod {
  from: LocalDateTime | null;
  to: LocalDateTime | null;
}

/** Which movements of points the customer wants to see. */
export class LoyaltyHistoryFilter extends BaseModel {
  dateRange: LoyaltyHistoryPeriod = { from: null, to: null };
  transactionType = LoyaltyTransactionType.All;
  subType: string | null = null;
  pnr: string | null = null;

  constructor(record?: Partial<LoyaltyHistoryFilter>) {
    super();
    // Must follow `super()`: the field defaults above are set when it returns, and would overwrite
    // values assigned earlier.
    this.assign(record);
  }

  /** Whether both show the same movements: only what the customer can choose counts. */
  static AreEqual(a?: LoyaltyHistoryFilter | null, b?: LoyaltyHistoryFilter | null): boolean {
    // Two missing filters are equal, but a missing one differs even from a filter with nothing but
    // defaults.
    if (!a || !b) return !a && !b;
    return LoyaltyHistoryFilter.getDifferences(a, b).length === 0;
  }

  static getDifferences(a: LoyaltyHistoryFilter, b: LoyaltyHistoryFilter): (keyof LoyaltyHistoryFilter)[] {
    // Written out as an ordered pair, so separate date objects for the same instant match and the
    // order of the object's keys is irrelevant.
    const instants = ({ dateRange: { from, to } }: LoyaltyHistoryFilter) => JSON.stringify([from, to]);
    return [
      ...(instants(a) === instants(b) ? [] : (['dateRange'] as const)),
      ...(a.transactionType === b.transactionType ? [] : (['transactionType'] as const)),
    ];
  }
}
