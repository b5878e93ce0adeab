import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { Currency } from '~/models/common/currency';
import { UrlHelper } from '~/models/common/url-helper';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { RootWindows } from '~/services/ui/overlays/root-windows';
import { storeIdentity } from '~/store/booking/booking-selectors';
import { PageStack } from './page-stack';
import type { OpeningArgs, ViewName } from './page-table';

/** As the entries of the menu name it. */
interface Destination {
  readonly component: ViewName | null;
  readonly params?: object;
}

/** The pages of a purchase under way: none of them stays under the next page. */
const PURCHASE_PAGES: readonly string[] = [
  NavPages.BOOKING_RESULTS,
  NavPages.BOOKING_PAXS,
  NavPages.BOOKING_PAYMENT,
  NavPages.PRODUCT_SHOP_PAYMENT,
  NavPages.PRODUCT_SHOP_PAXS,
];
const NEW_PURCHASE_PAGES: readonly string[] = [NavPages.BOOKING_SEARCH, NavPages.PRODUCT_SHOP, NavPages.MY_TICKET];

/** What the page is for, as the menu or a link has told it. */
function contextOf(params: unknown): unknown {
  const { ctx, deeplinkParams = [] } = (params ?? {}) as Partial<DeepLinkPageParams> & { readonly ctx?: unknown };
  return ctx ?? UrlHelper.GetValueByType(DeepLinkParam.ViewContext, deeplinkParams);
}

/**
 * The ways to a page that can be taken from anywhere in the app: the menu, headers, links, windows that have closed. It
 * opens the login as a window, and leaves no purchase behind. Within one flow, pages open each other through `PageStack`.
 */
@Injectable({ providedIn: 'root' })
export class RootNavigation {
  private readonly nav = inject(PageStack);
  private readonly windows = inject(RootWindows);
  private readonly storeHelper = inject(StoreHelper);
  private readonly identity = inject(Store).selectSignal(storeIdentity);

  openPage<Name extends ViewName>(
    page: Name,
    ...[params, { cleanHistory = false } = {}]: OpeningArgs<Name, { readonly cleanHistory?: boolean }>
  ): void {
    if (cleanHistory || page === NavPages.LOGIN) {
      this.openPageFromMenu({ component: page, params }, cleanHistory);
    } else if (page !== NavPages.HOME || this.nav.active()?.name !== page) {
      // A link from Home to Home would put a second one over it.
      void this.nav.push<ViewName>(page, params);
    }
  }

  /**
   * The same page for another purpose is another place: ticket and carnet finder are one page, and so are the searches for
   * euro, for points and on a carnet.
   */
  isShown({ component, params }: Destination): boolean {
    const active = this.nav.active();
    const isSearch = component === NavPages.BOOKING_SEARCH;
    return (
      !!active &&
      active.name === component &&
      contextOf(active.params) === contextOf(params) &&
      (!isSearch || this.identity().isSessionBuyTicket(Currency.Euro))
    );
  }

  openPageFromMenu(destination: Destination, cleanHistory = false): void {
    const { component: page, params } = destination;
    if (!page || this.isShown(destination)) return;
    if (page === NavPages.LOGIN) {
      void this.windows.openLoginPage(params);
      return;
    }
    const shown = this.nav.active()?.name ?? '';
    const replacesAll = cleanHistory || PURCHASE_PAGES.includes(shown) || page === NavPages.HOME;
    const isSearch = page === NavPages.BOOKING_SEARCH;
    const beginPurchase = () => NEW_PURCHASE_PAGES.includes(page) && this.storeHelper.resetBookingState();
    if (replacesAll || isSearch) beginPurchase();
    // The form that is shown follows the new purchase.
    if (isSearch && page === shown) return;
    if (replacesAll) void this.nav.setRoot(page, params, { animated: true, direction: 'forward' });
    else if (isSearch) void this.nav.push(page, params);
    // A search that stays below has to remember first what it was for.
    else void this.nav.push(page, params).then((isOpen) => isOpen && beginPurchase());
  }
}
