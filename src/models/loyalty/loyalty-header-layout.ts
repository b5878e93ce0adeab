/** How much the header of a loyalty page tells of the customer. */
export enum LoyaltyHeaderLayout {
  /** The card, with the way into the programme. */
  Profile = 'profile',
  SimpleCard = 'card-simple',
  SimpleLevel = 'level-simple',
  SimplePoints = 'points-simple',
  FullLevel = 'level-full',
}
