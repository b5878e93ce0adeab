/** The fixed words that events tell. */
export enum AnalyticsValue {
  Yes = 'si',
  No = 'no',
  YesCapitalized = 'Si',
  NoCapitalized = 'No',
  OrderByPrice = 'prezzo',
  OrderByDepTime = 'orario',
  OrderByDuration = 'durata',
  FilterFaresFlex = 'flex',
  FilterRangeMorning = 'mattino',
  FilterRangeAfternoon = 'pomeriggio',
  FilterRangeEvening = 'sera',
  FilterRangeCustom = 'barra',
  // eslint-disable-next-line @typescript-eslint/no-duplicate-enum-values
  FilterRangeAllDay = 'no',
  HeaderHome = 'Homepage',
  BurgerMenu = 'Burger menu',
  HeaderBack = 'Indietro',
  HeaderMessageArchive = 'Archivio messaggi',
  HeaderProfile = 'Accedi',
  HeaderFilterOpen = 'Filtri',
  HeaderFilterClose = 'Chiudere',
  HeaderFilterRemove = 'Rimuovi',
  RedirectToExternalURL = 'Redirect esterno - {{TARGET}}',
  TicketEdit = 'Modifica data/ora',
  TicketEditPaxs = 'Cambia nome',
  TicketFareLock = "Paga ora l'intero biglietto",
  TicketLeaveNow = 'Parti ora',
  TicketJoin = 'Associa Tirvo star',
  TicketCancel = 'Cancella biglietto',
  TicketUpgrade = 'Upgrade',
  TicketLounge = 'Lounge',
  TicketSavePdf = 'Scarica biglietto',
  TicketShareTicket = 'Condividi',
  TicketAddToWallet = 'Aggiungi al wallet',
  TicketAddToCalendar = 'Salva sul calendario',
  TicketSeatChange = 'Modifica posti',
  TicketForOnlyOut = ' andata',
  TicketForOnlyIn = ' ritorno',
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
