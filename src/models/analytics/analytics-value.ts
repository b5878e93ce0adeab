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
