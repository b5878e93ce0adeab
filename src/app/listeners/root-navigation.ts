import { inject, Injectable } from '@angular/core';
import { UrlHelper } from '~/models/common/url-helper';
import { AppEvent } from '~/models/ui/app-event';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';
import type { MenuItem } from '~/models/ui/menu-item';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { RootWindows } from '../root-windows';

type Destination = Pick<MenuItem, 'component' | 'params'>;

/** The pages of a purchase under way: none of them stays under the next page. */
const PURCHASE_PAGES: readonly string[] = [
  NavPages.BOOKING_RESULTS,
  NavPages.BOOKING_PAXS,
  NavPages.BOOKING_PAYMENT,
  NavPages.PRODUCT_SHOP_PAYMENT,
  NavPages.PRODUCT_SHOP_PAXS,
];
const NEW_PURCHASE_PAGES: readonly (PageName | null)[] = [
  NavPages.BOOKING_SEARCH,
  NavPages.PRODUCT_SHOP,
  NavPages.MY_TICKET,
];

/** What the page is for, as the menu or a link has told it. */
function contextOf(params: unknown): unknown {
  const { ctx, deeplinkParams = [] } = (params ?? {}) as Partial<DeepLinkPageParams> & { readonly ctx?: unknown };
  return ctx ?? UrlHelper.GetValueByType(DeepLinkParam.ViewContext, deeplinkParams);
}

/** How the menu, and every part of the app that asks for a page over the event bus, changes the page. */
@Injectable({ providedIn: 'root' })
export class RootNavigation {
  private readonly nav = inject(PageStack);
  private readonly windows = inject(RootWindows);
  private readonly eventsMng = inject(EventsMng);
  private readonly stateHelper = inject(StoreHelper);

  listen(): void {
    this.eventsMng.subscribe(AppEvent.SlideToPage, ({ data: page, params }) => {
      if (!page) return;
      const { navParams, cleanHistory = false } = params ?? {};
      const pageParams = navParams ?? undefined;
      if (cleanHistory || page === NavPages.LOGIN) {
        this.openPageFromMenu({ component: page, params: pageParams }, cleanHistory);
      } else if (page !== NavPages.HOME || this.nav.active()?.name !== page) {
        // A link from Home to Home would put a second one over it.
        void this.nav.push(page, pageParams);
      }
    });
  }

  /** The same page for another purpose is another place: ticket and carnet finder are one page. */
  isShown({ component, params }: Destination): boolean {
    const active = this.nav.active();
    return !!active && active.name === component && contextOf(active.params) === contextOf(params);
  }

  openPageFromMenu(destination: Destination, cleanHistory = false): void {
    const { component: page, params } = destination;
    if (!page || this.isShown(destination)) return;
    if (page === NavPages.LOGIN) {
      void this.windows.openLoginPage(params);
      return;
    }
    const leavesPurchase = PURCHASE_PAGES.includes(this.nav.active()?.name ?? '');
    if (NEW_PURCHASE_PAGES.includes(page)) this.stateHelper.resetBookingState();
    if (cleanHistory || leavesPurchase || page === NavPages.HOME) {
      void this.nav.setRoot(page, params, { animated: true, direction: 'forward' });
    } else {
      void this.nav.push(page, params);
    }
  }
}
