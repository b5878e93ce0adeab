import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import type {
  DeepLinkInfo,
  DeepLinkPageParams,
  DeepLinkParamItem,
  DeepLinkParamValues,
  DeferredDeepLink,
} from '~/models/ui/deep-link';
import { readDeepLinkParams, splitDeepLink } from '~/models/ui/deep-link-params';
import { findRoute, pageOfRoute } from '~/models/ui/deep-link-routes';
import { AuthSvc } from '~/services/customer/auth-svc';
import { StationsStorage } from '~/services/reference/stations-storage';
import { RootNavigation } from './root-navigation';

/** Follows links into the app. One that comes before the app is ready waits; a later one takes its place. */
@Injectable({ providedIn: 'root' })
export class DeepLinker {
  private readonly stationsStorage = inject(StationsStorage);
  private readonly auth = inject(AuthSvc);
  private readonly navigation = inject(RootNavigation);

  private deferred: DeferredDeepLink | null = null;
  /** Tells that a link has come that waits. */
  readonly arrivals = new Subject<void>();

  set manualDeferredDLink(link: DeferredDeepLink | null) {
    this.deferred = link;
  }

  /** Whether a link waits, or one that leads to this place. Developers can pretend the former. */
  hasDeferredDLink(dlink?: string): boolean {
    if (dlink !== undefined) return this.deferred?.dlink.toLowerCase() === dlink.toLowerCase();
    const { enabled, options } = AppGlobals.debug;
    return this.deferred !== null || (enabled && options['deeplinkInjection']);
  }

  consumeDeferredLink(delayMSec = 0): void {
    const link = this.deferred;
    this.deferred = null;
    if (link) setTimeout(() => this.jumpTo(link.dlink, link.param), delayMSec);
  }

  jumpToByDeeplinkUrl(info: DeepLinkInfo, deferred = true): void {
    const link = splitDeepLink(info);
    if (!deferred) return this.jumpTo(link.dlink, link.param);
    this.deferred = link;
    this.arrivals.next();
  }

  /** Opens the place of that name, for example "booking-search" with "adt=2&chd=1". A name without a place does nothing. */
  jumpTo(dlink: string | null | undefined, params: string | null = ''): void {
    const route = findRoute(dlink ?? '');
    const page = route && pageOfRoute(route, this.auth.isCustomerLogged());
    if (!page) return;
    const pageParams: DeepLinkPageParams = { deeplinkParams: this.parseParams(params ?? '', route.params) };
    this.navigation.openPage(page, pageParams);
  }

  /** The fixed ones come first: pages take the first of a type, so that no link can replace what its route says. */
  parseParams(params: string, fixed: Partial<DeepLinkParamValues> = {}): DeepLinkParamItem[] {
    const fixedItems = Object.entries(fixed).map(([type, value]) => ({ type, value }) as DeepLinkParamItem);
    return [...fixedItems, ...readDeepLinkParams(params, (code) => this.stationsStorage.findStationByCode(code))];
  }
}
