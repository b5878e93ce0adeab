/** Points that were spent or earned. */
export enum LoyaltyTransactionType {
  Debit = 0,
  Credit = 1,
  /** Only the app's filter knows it. */
  All = 9999,
}
