/**
 * The names under which pages and windows are opened and found again on the page stack.
 * The page table gives each its code.
 */
export const NavPages = {
  HOME: 'HomePage',
  BOOKING_SEARCH: 'SearchPage',
  BOOKING_RESULTS: 'BookingResultsPage',
  BOOKING_PAXS: 'PassengersPage',
  BOOKING_PAYMENT: 'BookingPaymentPage',
  BOOKING_SEATMAP: 'BookingSeatMapPage',
  BOOKING_TICKET: 'BookingThankYouPage',
  PASSENGER_DETAILS: 'PassengerDetailsPage',
  STATION_FINDER: 'StationFinderPage',
  ASSET_FINDER: 'AssetFinderPage',
  AUTH_FLOW: 'AuthFlowPage',
  BOARDING: 'BoardingPage',
  LOGIN: 'LoginPage',
  PROFILE: 'ProfilePage',
  PROFILE_CUSTOMER_UPSERT: 'ProfileCustomerUpsertPage',
  PROFILE_CUSTOMER_CHANGE_USERNAME: 'ProfileCustomerChangeUsernamePage',
  PROFILE_CHANGE_USERNAME_CONFIRM_EXT: 'ProfileCustomerChangeUsernameExtPage',
  PROFILE_CORPORATE_ASSOCIATION_CONFIRM_EXT: 'ProfileCorporateAssociationExtPage',
  PROFILE_ADDRESSBOOK: 'ProfileAddressBookPage',
  PROFILE_ADDRESSBOOK_UPSERT: 'ProfileAddressBookUpsertPage',
  PROFILE_INVOICE_PROFILES: 'ProfileInvoiceProfilesPage',
  PROFILE_INVOICE_PROFILES_UPSERT: 'ProfileInvoiceProfilesUpsertPage',
  SETTINGS_PAYMENT: 'SettingsPaymentPage',
  MY_TICKET: 'MyTicketPage',
  TICKET: 'TicketDetailPage',
  TICKET_LOADER_EXT: 'TicketLoaderExtPage',
  TICKET_UPGRADE_EXT: 'TicketUpgradeExtPage',
  TICKET_LOUNGE_EXT: 'TicketLoungeExtPage',
  MY_CARNET: 'MyCarnetPage',
  PRODUCT_SHOP: 'ProductShopSearchPage',
  PRODUCT_SHOP_PAXS: 'ProductShopPassengersPage',
  PRODUCT_SHOP_PAYMENT: 'ProductShopPaymentPage',
  PRODUCT_SHOP_THANKYOU: 'ProductShopThankYouPage',
  LOYALTY_MENU: 'LoyaltyMenuPage',
  LOYALTY_MY_PROGRAM: 'LoyaltyMyProgramPage',
  LOYALTY_LEVELS: 'LoyaltyLevelsPage',
  LOYALTY_REWARDS: 'LoyaltyRewardsPage',
  LOYALTY_HISTORY: 'LoyaltyHistoryPage',
  LOYALTY_PARTNER: 'PartnerPage',
  TIRVO_IN_VIAGGIO: 'TirvoInViaggioPage',
  PUSH_ARCHIVE: 'PushMessageArchivePage',
  PUSH_DETAIL: 'PushMessageDetailPage',
  SETTINGS: 'SettingsPage',
  SUPPORT: 'SupportPage',
  FAQ: 'FaqPage',
  EDITORIAL_CONTENT_DETAILS: 'EditorialContentDetailPage',
  OFFERS: 'OffersPage',
  OFFERS_VUSKO: 'OffersVuskoPage',
  AMEX: 'AmexPage',
  DESTINATIONS: 'TirvoDestinationsPage',
  CONNECTIONS: 'TirvoConnectionsPage',
  FIDELITY_PROGRAM: 'FidelityProgramPage',
  TIRVOSTAR_CORPORATE: 'TirvostarCorporatePage',
  VIAGGIARE_TIRVO: 'TravellingTirvoPage',
  ORVANTIS: 'OrvantisPage',
  TIRVO_GO: 'TirvoGoPage',
  TIRVO_LIVE: 'TirvoLivePage',
  TRAVEL_SAFELY: 'TravelSafelyPage',

  /** Targets of links that become one page or another, by who is logged in; never opened themselves. */
  FIND_TICKET_DLINK: 'findTicket__deeplink',
  FIND_CARNET_DLINK: 'findCarnet__deeplink',
  BOOKING_SEARCH_LYP_DLINK: 'bookingSearchLyp__deeplink',
  BUY_CARNET_DLINK: 'buyCarnet__deeplink',
  ADD_PNR_PASS_TO_WALLET_DLINK: 'addPnrPassToWallet__deeplink',
  OFFERS_PLUS_DLINK: 'offersPlus__deeplink',

  /** Contents of windows that report themselves under a name of their own. */
  BOOKING_SEARCH_HISTORY_MODAL: 'SearchHistoryModal',
  BOOKING_PAX_SELECTOR_MODAL: 'PaxSelectorModal',
  BOOKING_INVOICE_MODAL: 'InvoiceModal',
  BOOKING_PASSBOOK_MODAL: 'PassbookModal',
} as const;

type AnyName = (typeof NavPages)[keyof typeof NavPages];

/** A target of links that becomes one page or another. */
export type LinkTarget = Extract<AnyName, `${string}__deeplink`>;

/** What can be opened. */
export type PageName = Exclude<AnyName, LinkTarget | 'InvoiceModal' | 'PassbookModal'>;

/** The page of this name, where there is one: for names that come from outside. */
export function findPageName(text: string | null): PageName | null {
  const isPage = (name: AnyName): name is PageName =>
    name === text && !/__deeplink$|^(Invoice|Passbook)Modal$/.test(name);
  return Object.values(NavPages).find(isPage) ?? null;
}
