/** What the back end says about a booking as a whole. Letter case does not count. */
export enum TicketSpecialType {
  /** With a connection of another carrier. */
  WhiteLabel = 'whitelabel',
  /** Passengers change seats along the way. */
  MultiLegSeat = 'multilegseat',
  /** Bought for somebody else, who is the first passenger. */
  LoyaltyGiftBooking = 'LoyaltyGiftBooking',
  /** Paid in loyalty points. */
  LoyaltyBooking = 'loyaltybooking',
}

/** What can be done with a ticket after the purchase. */
export enum TicketOperation {
  EditJourney = 'EDIT_JOURNEY',
  ChangeTime = 'CHANGE_TIME_JOURNEY',
  EditPassengers = 'EDIT_PAXS',
  /** The whole ticket when no journey is given. */
  CancelTicketOrJourney = 'CANCEL_JOURNEY',
  BuyFareLock = 'BUY_FARELOCK',
  JoinTirvoStar = 'JOIN_TIRVOSTAR',
  EditSeats = 'EDIT_SEATS',
  EditLeaveNow = 'EDIT_LEAVE_NOW',
  EditUpgrade = 'EDIT_UPGRADE',
  EditLounge = 'EDIT_LOUNGE',
}
