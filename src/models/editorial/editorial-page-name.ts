/** The pages that the app asks the content server for. */
export enum EditorialPageName {
  CARNET_BUSINESS_SHOP = 'carnet-business-slideshow',
  CARNET_SHOP = 'carnet-shop-slideshow',
  FIDELITY_PROGRAM_A = 'programma-fedelta-a',
  FIDELITY_PROGRAM_C = 'programma-fedelta-c',
  /** A name for the loyalty notice, which has an address of its own. */
  LOYALTY_COMMUNICATIONS = 'loyalty-communications',
  LOYALTY_REWARDS = 'loyalty-rewards',
  MASSIVE_COMMUNICATION_BANNER = 'massive-communication-banner',
  PROMO_PARTNERS = 'partners-slideshow',
  RULES_UPDATE = 'rules-update',
}
