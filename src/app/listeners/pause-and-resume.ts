import { inject, Injectable } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import { isExpired } from '~/models/common/is-expired';
import { StorageKey } from '~/models/device/storage-key';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { Platform } from '~/services/device/platform';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';

const PAUSE_BEFORE_LINK_MSEC = 300;
/** So long after a traveller has come by a link, the phone may still be finding out which one. */
const LINK_ON_ITS_WAY_MSEC = 10_000;

/** What happens when the app goes to the background and when it comes back. */
@Injectable({ providedIn: 'root' })
export class PauseAndResume {
  private readonly platform = inject(Platform);
  private readonly storage = inject(KeyValueStore);
  private readonly nav = inject(PageStack);
  private readonly windows = inject(Windows);
  private readonly deepLinker = inject(DeepLinker);
  private readonly navigationHelper = inject(NavigationHelper);
  private readonly storeHelper = inject(StoreHelper);
  private readonly appStatusSvc = inject(AppStatusSvc);
  private shownSince = 0;

  listen(): void {
    this.deepLinker.arrivals.subscribe(() => this.onLinkArrival());
    this.appStatusSvc.stateNotifier.subscribe(() => this.onStart());
    this.platform.pause.subscribe(() => this.onPlatformPause());
    this.platform.resume.subscribe(() => void this.onPlatformResume());
  }

  onPlatformPause(): void {
    AppGlobals.platform.isPlatformInPause = true;
    this.storage.set(StorageKey.SessionPauseTimestamp, Date.now()).catch(() => undefined);
  }

  async onPlatformResume(): Promise<void> {
    AppGlobals.platform.isPlatformInPause = false;
    this.shownSince = Date.now();
    const view = this.windows.top() ?? this.nav.active();
    setTimeout(() => void this.followWaitingLink(view?.name), PAUSE_BEFORE_LINK_MSEC);

    const pausedAt = await this.storage.get<number>(StorageKey.SessionPauseTimestamp).catch(() => null);
    // Without a stamp, or with one from a clock that ran ahead, nobody knows how long it was: it counts as long.
    view?.instance?.onPlatformResume?.(!pausedAt || isExpired(pausedAt, AppGlobals.HTTP.backgroundWarningMsec));
    // A pause that has come in the meantime keeps its stamp.
    if (AppGlobals.platform.isPlatformInPause) return;
    await this.storage.remove(StorageKey.SessionPauseTimestamp).catch(() => undefined);
  }

  /** The boot looks for a link before its end: one that has come since is still there. */
  private onStart(): void {
    if (!this.appStatusSvc.isBootCompletedSuccess) return;
    this.shownSince = Date.now();
    this.onLinkArrival();
  }

  /** One that comes later than that waits: by now the traveller is busy with something else. */
  private onLinkArrival(): void {
    const isExpected = !isExpired(this.shownSince, LINK_ON_ITS_WAY_MSEC) && this.appStatusSvc.isBootCompletedSuccess;
    if (isExpected && !AppGlobals.platform.isPlatformInPause) void this.followWaitingLink(this.nav.active()?.name);
  }

  /** While the app still starts there is no page: the boot follows the link itself, over Home. */
  private async followWaitingLink(shownPage: string | undefined): Promise<void> {
    if (!this.nav.active() || !this.deepLinker.hasDeferredDLink()) return;
    this.storeHelper.resetBookingState();
    if (shownPage !== NavPages.HOME) await this.navigationHelper.resetToHomePage({}, { animated: false });
    if (this.deepLinker.hasDeferredDLink('home')) this.deepLinker.manualDeferredDLink = null;
    else this.deepLinker.consumeDeferredLink();
  }
}
