import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import type { DeepLinkParamValues } from './deep-link';
import { DeepLinkCustomAction } from './deep-link';
import type { SitePageEntry } from './deep-link-urls';
import { DeepLinkUrls } from './deep-link-urls';
import type { LinkTarget, PageName } from './nav-pages';
import { NavPages } from './nav-pages';

export interface DeepLinkRoute {
  /** The name by which links call it, in any letter case. */
  readonly dlink: string;
  readonly page: PageName | LinkTarget;
  /** Opened in place of `page`, as `pageOfRoute` says. */
  readonly pageBase: PageName;
  /** What the page is told whatever the link says. */
  readonly params: Partial<DeepLinkParamValues>;
  /** Pages of the operator's sites that stand for this route. */
  readonly externalUrls: readonly string[];
}

type RouteDetails = Partial<Pick<DeepLinkRoute, 'pageBase' | 'params' | 'externalUrls'>>;

const route = (dlink: string, page: PageName, details: RouteDetails = {}): DeepLinkRoute =>
  routeTo(dlink, page, { pageBase: page, ...details });

const routeTo = (
  dlink: string,
  page: PageName | LinkTarget,
  details: RouteDetails & Pick<DeepLinkRoute, 'pageBase'>,
): DeepLinkRoute => ({ dlink, page, params: {}, externalUrls: [], ...details });

const forCustomers = (page: PageName): RouteDetails => ({
  pageBase: NavPages.LOGIN,
  params: { redirectToPage: page },
});

const urlsOf = (entries: readonly SitePageEntry[]): string[] => entries.map(({ url }) => url);

const { promoPages, accountPages, operativePages } = DeepLinkUrls;
const buyWithPoints = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.LoyaltyPoint });

/** Every place in the app that a link can lead to. */
export const DeepLinkRoutes: readonly DeepLinkRoute[] = [
  route('home', NavPages.HOME),
  route('booking-search', NavPages.BOOKING_SEARCH),
  routeTo('booking-search-lyp', NavPages.BOOKING_SEARCH_LYP_DLINK, {
    pageBase: NavPages.BOOKING_SEARCH,
    params: { identity: buyWithPoints, adt: 1 },
  }),
  routeTo('find-ticket', NavPages.FIND_TICKET_DLINK, { pageBase: NavPages.ASSET_FINDER, params: { ctx: 'ticket' } }),
  route('ticket-loader-ext', NavPages.TICKET_LOADER_EXT, { externalUrls: urlsOf(operativePages.ticketLoaderExt) }),
  routeTo('add-pnr-pass-to-wallet', NavPages.ADD_PNR_PASS_TO_WALLET_DLINK, {
    pageBase: NavPages.TICKET_LOADER_EXT,
    params: { customAction: DeepLinkCustomAction.ShowPnrPassSelector },
    externalUrls: urlsOf(operativePages.savePnrPassOnWalletExt),
  }),
  route('my-tickets', NavPages.MY_TICKET, forCustomers(NavPages.MY_TICKET)),
  route('manage-upgrade-ext', NavPages.TICKET_UPGRADE_EXT, { externalUrls: urlsOf(operativePages.manageUpdateExt) }),
  routeTo('buy-carnet', NavPages.BUY_CARNET_DLINK, { pageBase: NavPages.PRODUCT_SHOP, params: { ctx: 'carnet' } }),
  route('my-profile', NavPages.PROFILE, {
    ...forCustomers(NavPages.PROFILE),
    externalUrls: urlsOf(accountPages.myProfile),
  }),
  route('customer-upsert', NavPages.PROFILE_CUSTOMER_UPSERT),
  route('change-username-confirm-ext', NavPages.PROFILE_CHANGE_USERNAME_CONFIRM_EXT, {
    externalUrls: urlsOf(operativePages.changeUsernameConfirmExt),
  }),
  route('corporate-association-confirm-ext', NavPages.PROFILE_CORPORATE_ASSOCIATION_CONFIRM_EXT, {
    externalUrls: urlsOf(operativePages.changeUsernameCorporateConfirmExt),
  }),
  route('my-loyalty-program', NavPages.LOYALTY_MY_PROGRAM, forCustomers(NavPages.LOYALTY_MY_PROGRAM)),
  routeTo('book-carnet', NavPages.FIND_CARNET_DLINK, { pageBase: NavPages.ASSET_FINDER, params: { ctx: 'carnet' } }),
  route('tirvo-live', NavPages.TIRVO_LIVE),
  route('settings', NavPages.SETTINGS),
  route('tirvo-offers', NavPages.OFFERS, { externalUrls: promoPages.promoVadoETorno }),
  route('amex', NavPages.AMEX),
  routeTo('offers-plus', NavPages.OFFERS_PLUS_DLINK, { pageBase: NavPages.OFFERS, params: { ctx: 'loyalty' } }),
  route('offers-vusko', NavPages.OFFERS_VUSKO),
  route('tirvo-go', NavPages.TIRVO_GO),
  route('travel-safely', NavPages.TRAVEL_SAFELY),
  route('tirvo-destinations', NavPages.DESTINATIONS),
  route('tirvo-connections', NavPages.CONNECTIONS),
  route('fidelity-program', NavPages.FIDELITY_PROGRAM),
  route('orvantis', NavPages.ORVANTIS, { externalUrls: promoPages.orvantis }),
  route('tirvo-services', NavPages.VIAGGIARE_TIRVO),
  route('tirvo-support', NavPages.SUPPORT),
  route('tirvo-partner', NavPages.LOYALTY_PARTNER, forCustomers(NavPages.LOYALTY_PARTNER)),
];

export function findRoute(dlink: string): DeepLinkRoute | undefined {
  const wanted = dlink.trim().toLowerCase();
  return DeepLinkRoutes.find((candidate) => candidate.dlink === wanted);
}

/** The page that a route opens for a customer or for a guest; null when it has none for a guest. */
export function pageOfRoute({ page, pageBase }: DeepLinkRoute, isCustomer: boolean): PageName | null {
  switch (page) {
    case NavPages.FIND_TICKET_DLINK:
      return isCustomer ? NavPages.MY_TICKET : pageBase;
    case NavPages.FIND_CARNET_DLINK:
      return isCustomer ? NavPages.MY_CARNET : pageBase;
    case NavPages.OFFERS_PLUS_DLINK:
      return isCustomer ? pageBase : null;
    case NavPages.BOOKING_SEARCH_LYP_DLINK:
    case NavPages.BUY_CARNET_DLINK:
    case NavPages.ADD_PNR_PASS_TO_WALLET_DLINK:
      return pageBase;
    default:
      return isCustomer && pageBase === NavPages.LOGIN ? page : pageBase;
  }
}
