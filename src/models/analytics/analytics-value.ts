/** What analytics calls the parts of the header that a traveller taps. */
export enum AnalyticsValue {
  HeaderHome = 'Homepage',
  BurgerMenu = 'Burger menu',
  HeaderBack = 'Indietro',
  HeaderMessageArchive = 'Archivio messaggi',
  HeaderProfile = 'Accedi',
  HeaderFilterOpen = 'Filtri',
  HeaderFilterClose = 'Chiudere',
  HeaderFilterRemove = 'Rimuovi',
}

export enum AnalyticsLanguage {
  it = 'ita',
  en = 'eng',
}

/** What a traveller taps on Home. */
export enum AnalyticsHomeAction {
  HomeHero = 'Hero',
  HomeRecentSearches = 'Ricerche recenti',
}

/** What a traveller does with a ticket, beside the operations that ticket screens start. */
export enum AnalyticsTicketAction {
  TicketUpgrade = 'UPGRADE',
  TicketLounge = 'LOUNGE',
  TicketAddToWallet = 'ADD_TO_WALLET',
  TicketSaveCalendar = 'SAVE_CALENDAR',
  TicketSaveTicketPdf = 'SAVE_TICKET_PDF',
  TicketShareTicketPdf = 'SHARE_TICKET_PDF',
  TicketEdit = 'EDIT_JOURNEY',
  TicketEditPaxs = 'EDIT_PAXS',
  TicketBuyFarelock = 'BUY_FARELOCK',
  TicketLeaveNow = 'EDIT_LEAVE_NOW',
  TicketJoinTirvoStar = 'JOIN_TIRVOSTAR',
  TicketCancel = 'CANCEL_JOURNEY',
  TicketSeatChange = 'EDIT_SEATS',
}

/** What a traveller does with an offer of a lounge, an upgrade or another seat. */
export enum AnalyticsAncillaryAction {
  ShowOffer = 0,
  AgreeOffer = 1,
  RefuseOffer = 2,
  Add = 3,
  Remove = 4,
  /** To a seat that costs something. */
  ChangeSeat = 5,
  ChangeSeatFree = 6,
}
