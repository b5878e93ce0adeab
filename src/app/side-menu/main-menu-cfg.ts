import { AppGlobals } from '~/config/app-globals';
import { Language } from '~/config/language';
import { SessionIntent } from '~/models/booking/booking-identity';
import { AssetFinderContext } from '~/models/ticket/asset-finder-context';
import type { MenuItem } from '~/models/ui/menu-item';
import { NavPages } from '~/models/ui/nav-pages';

type MenuGroup =
  | 'pages_TOP'
  | 'pages_CARNET'
  | 'pages_LOYALTY'
  | 'pages_REALTIME'
  | 'pages_TIRVO'
  | 'page_TIRVOLIVE'
  | 'page_SETTINGS'
  | 'extLink_PRIVACY_POLICY'
  | 'extLink_TERMS_AND_CONDITION'
  | 'extLink_LEGAL_NOTES'
  | 'extLink_ACCESSIBILITY';

const { URL } = AppGlobals;

/** The entries of the side menu, in their order. */
export const mainMenuCfg: Readonly<Record<MenuGroup, readonly MenuItem[]>> = {
  pages_TOP: [
    { title: 'MAIN_MENU.Home.title', component: NavPages.HOME, icon: 'icon-kdr-home' },
    { title: 'MAIN_MENU.Search.title', component: NavPages.BOOKING_SEARCH, icon: 'icon-kdr-ticket' },
    {
      title: 'MAIN_MENU.FindTicket.title',
      component: NavPages.ASSET_FINDER,
      params: { ctx: AssetFinderContext.Ticket },
      icon: 'icon-kdr-search',
    },
    { title: 'MAIN_MENU.MyTicket.title', component: NavPages.MY_TICKET, icon: 'icon-kdr-ticket', asCustomer: true },
    {
      title: 'MAIN_MENU.LeaveNow.title',
      component: NavPages.ASSET_FINDER,
      params: { ctx: AssetFinderContext.TicketLeaveNow },
      icon: 'icon-kdr-fast-track',
      asCustomer: false,
    },
    {
      title: 'MAIN_MENU.LeaveNow.title',
      component: NavPages.MY_TICKET,
      params: { ctx: AssetFinderContext.TicketLeaveNow },
      icon: 'icon-kdr-fast-track',
      asCustomer: true,
    },
  ],
  pages_CARNET: [
    {
      title: 'MAIN_MENU.ProductShopCrn.title',
      component: NavPages.PRODUCT_SHOP,
      params: { ctx: AssetFinderContext.Carnet, productIntent: SessionIntent.BuyProductCarnetTirvo },
    },
    {
      title: 'MAIN_MENU.FindCarnet.title',
      component: NavPages.ASSET_FINDER,
      params: { ctx: AssetFinderContext.Carnet },
      asCustomer: false,
    },
    { title: 'MAIN_MENU.MyCarnet.title', component: NavPages.MY_CARNET, asCustomer: true },
  ],
  pages_LOYALTY: [
    {
      title: 'MAIN_MENU.MyLoyalty.title',
      component: NavPages.LOYALTY_MENU,
      icon: 'icon-kdr-tirvostar',
      asCustomer: true,
      excludeEmployee: true,
      loyaltyInfoRequired: true,
    },
  ],
  pages_REALTIME: [{ title: 'MAIN_MENU.RealTime.title', component: NavPages.TIRVO_IN_VIAGGIO, icon: 'icon-kdr-clock' }],
  pages_TIRVO: [
    { title: 'MAIN_MENU.Offers.title', component: NavPages.OFFERS, icon: 'icon-kdr-sale' },
    { title: 'MAIN_MENU.OffersVusko.title', component: NavPages.OFFERS_VUSKO, icon: 'icon-kdr-tirvo-vusko' },
    { title: 'MAIN_MENU.Destinations.title', component: NavPages.DESTINATIONS, icon: 'icon-kdr-pointer' },
    { title: 'MAIN_MENU.Connections.title', component: NavPages.CONNECTIONS, icon: 'icon-kdr-tirvo-connections' },
    { title: 'MAIN_MENU.FidelityProgram.title', component: NavPages.FIDELITY_PROGRAM, icon: 'icon-kdr-tirvostar' },
    {
      title: 'MAIN_MENU.TirvostarCorporate.title',
      component: NavPages.TIRVOSTAR_CORPORATE,
      icon: 'icon-kdr-tirvostar-corporate',
      languages: [Language.IT],
    },
    { title: 'MAIN_MENU.TravellingTirvo.title', component: NavPages.VIAGGIARE_TIRVO, icon: 'icon-kdr-train-side-a' },
    {
      title: 'MAIN_MENU.Orvantis.title',
      component: NavPages.ORVANTIS,
      icon: 'icon-kdr-orvantis-logo',
      languages: [Language.IT],
    },
    { title: 'MAIN_MENU.TirvoGo.title', component: NavPages.TIRVO_GO, icon: 'icon-kdr-tirvo-go' },
    { title: 'MAIN_MENU.Support.title', component: NavPages.SUPPORT, icon: 'icon-kdr-help' },
  ],
  page_TIRVOLIVE: [{ title: 'MAIN_MENU.TirvoLive.title', component: NavPages.TIRVO_LIVE, icon: 'icon-kdr-live-two' }],
  page_SETTINGS: [{ title: 'MAIN_MENU.Settings.title', component: NavPages.SETTINGS, icon: 'icon-kdr-settings' }],
  extLink_PRIVACY_POLICY: [{ title: 'MAIN_MENU.Privacy', component: null, globalUrlRef: URL.PRIVACY_POLICY }],
  extLink_TERMS_AND_CONDITION: [
    { title: 'MAIN_MENU.Conditions', component: null, globalUrlRef: URL.TERMS_AND_CONDITION },
  ],
  extLink_LEGAL_NOTES: [{ title: 'MAIN_MENU.LegalNotes', component: null, globalUrlRef: URL.LEGAL_NOTES }],
  extLink_ACCESSIBILITY: [
    {
      title: 'MAIN_MENU.Accessibility',
      component: null,
      globalUrlRef: URL.ACCESSIBILITY,
      languages: [Language.IT],
    },
  ],
};
