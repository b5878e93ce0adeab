/** The means of payment of a session, as the back end's currency codes. */
export enum Currency {
  Euro = 'EUR',
  LoyaltyPoint = 'LYP',
  Carnet = 'CRN',
  SeasonTicket = 'ABN',
}
