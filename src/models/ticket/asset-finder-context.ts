/** What a traveller looks for: the `ctx` that the asset finder, my tickets and the product shop are opened with. */
export enum AssetFinderContext {
  Ticket = 'ticket',
  TicketLeaveNow = 'ticketLeaveNow',
  Carnet = 'carnet',
  CarnetBusiness = 'carnetBusiness',
}
