/*
 * Tells a customer's remaining loyalty benefits and, on request, the movements of points that pass
 * a filter.
 */
import type {
  GetLoyaltyPointsAnswer,
  GetLoyaltyPointsBody,
  LoyaltyTransaction,
  LoyaltyTransactionFilter,
} from '../../../src/models/api/customer-messages';
import { ErrorCode } from '../../../src/models/api/error-code';
import { BackEndFailure } from '../../frame/back-end-failure';
import { readWireDate } from '../../frame/clock';
import type { Context, Manager } from '../../frame/operations';
import { findBenefits } from '../booking/loyalty-benefits';
import { accountOf } from './logged-in';

/**
 * All criteria that are given must hold, and one that is left out lets every movement pass.
 */
const isWanted = (movement: LoyaltyTransaction, filter: LoyaltyTransactionFilter): boolean => {
  const { TransactionStartDate: from, TransactionEndDate: to, TransactionsType: type } = filter;
  const moment = readWireDate(movement.TransactionDate);
  // Both limits are inclusive. The type is compared with undefined so that a type of 0 would still
  // filter, while an empty subtype or PNR counts as not given.
  return (
    (!from || moment >= readWireDate(from)) &&
    (!to || moment <= readWireDate(to)) &&
    (type === undefined || movement.TransactionType === type) &&
    (!filter.TransactionSubtype || movement.RewardProduct === filter.TransactionSubtype) &&
    (!filter.PNR || movement.PNR === filter.PNR)
  );
};

/** Of the customer manager. */
export const points = {
  /** The free lounges and upgrades that the customer has left and, where they are asked for, the movements of points. */
  GetLoyaltyPoints: (body: GetLoyaltyPointsBody, context: Context): GetLoyaltyPointsAnswer => {
    const { agent, file } = accountOf(context);
    // Being logged in isn't enough: the id asked for must be the customer's own.
    if (agent.CustomerId !== body.CustomerId) throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
    const filter = body.LoyaltyTransactionFilter ?? {};
    // Unless movements are asked for, the field is missing altogether rather than an empty list.
    return {
      LoyaltyBenefits: findBenefits(context),
      ...(body.ShowTransaction && { LoyaltyTransactions: file.movements.filter((one) => isWanted(one, filter)) }),
    };
  },
} satisfies Manager;
