/*
 * Builds the body that asks for a customer's points. `compose` sets all three fields anew, so a
 * request can be used again without keeping an earlier filter. Movements are requested whenever a
 * filter is given, even if it holds no condition.
 */
import type { GetLoyaltyPointsBody, LoyaltyTransactionFilter } from '~/models/api/customer-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import { BaseModel } from '~/models/common/base-model';
import { DateHelper } from '~/models/common/date-helper';
import type { LoyaltyHistoryFilter } from './loyalty-history-filter';
import { LoyaltyTransactionType } from './loyalty-transaction-type';

/** Asks what a customer has in the loyalty programme, with the movements of points where a filter is given. */
export class LoyaltyPointsRequest extends BaseModel implements Omit<GetLoyaltyPointsBody, keyof ApiEnvelope> {
  CustomerId = '';
  ShowTransaction = false;
  LoyaltyTransactionFilter: LoyaltyTransactionFilter | null = null;

  constructor(record?: Partial<LoyaltyPointsRequest>) {
    super();
    this.assign(record);
  }

  compose(customerId: string, filter?: LoyaltyHistoryFilter | null): void {
    this.CustomerId = customerId;
    this.ShowTransaction = !!filter;
    const wanted = filter ? writeFilter(filter) : {};
    // A filter with only defaults writes no keys and is sent as null, with `ShowTransaction` still
    // true.
    this.LoyaltyTransactionFilter = Object.keys(wanted).length > 0 ? wanted : null;
  }
}

function writeFilter({ dateRange, transactionType, subType, pnr }: LoyaltyHistoryFilter): LoyaltyTransactionFilter {
  const { Debit, Credit } = LoyaltyTransactionType;
  // Spreading null, false or an empty text adds no key, so unset conditions are absent and not
  // sent as null. The type is checked with `includes` because `Debit` is 0 and a plain truth test
  // would drop it; `All` is thereby left out too.
  return {
    ...(dateRange.from && { TransactionStartDate: DateHelper.DateToJsonItaly(dateRange.from) }),
    ...(dateRange.to && { TransactionEndDate: DateHelper.DateToJsonItaly(dateRange.to) }),
    ...([Debit, Credit].includes(transactionType) && { TransactionsType: transactionType }),
    ...(subType && { TransactionSubtype: subType }),
    ...(pnr && { PNR: pnr }),
  };
}
