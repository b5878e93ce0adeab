import { inject, Injectable } from '@angular/core';
import { NavPages } from '~/models/ui/nav-pages';
import { Platform } from '~/services/device/platform';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PageLoader } from '~/services/ui/navigation/page-loader';

const OVERLAYS = ['ion-modal', 'ion-popover', 'ion-alert', 'ion-action-sheet'];
const OPEN_OVERLAYS = OVERLAYS.map((tag) => `${tag}:not(.overlay-hidden)`).join();
/** The framework closes them only once they are open: until then no page, nor the app, must be left in their place. */
const ON_THEIR_WAY = [...OVERLAYS.map((tag) => `${tag}.overlay-hidden`), 'ion-menu.show-menu'].join();

/**
 * The phone's back button. Ionic closes overlays and the menu first, but not an overlay that a tap beside it leaves
 * open, nor one under a toast: those are closed here, except alerts that want an answer. Then the page goes back.
 */
@Injectable({ providedIn: 'root' })
export class HardwareBack {
  private readonly platform = inject(Platform);
  private readonly nav = inject(PageStack);
  private readonly loader = inject(PageLoader);

  listen(leaveApp: () => void): void {
    this.platform.backButton.subscribeWithPriority(0, () => this.goBack(leaveApp));
    // On a keyboard "Escape" closes the same windows, but never a page.
    document.addEventListener('keydown', ({ key }) => {
      if (key === 'Escape' && document.querySelector(OPEN_OVERLAYS)) document.dispatchEvent(new Event('backbutton'));
    });
  }

  /** Gives no promise to Ionic, which would ignore the button until it is settled: a page may ask before it goes. */
  private goBack(leaveApp: () => void): void {
    const overlay = [...document.querySelectorAll<HTMLIonModalElement>(OPEN_OVERLAYS)].at(-1);
    if (overlay) {
      if (overlay.backdropDismiss || overlay.matches('ion-modal')) void overlay.dismiss(undefined, 'backdrop');
      return;
    }
    if (document.querySelector(ON_THEIR_WAY)) return;
    const page = this.nav.active();
    if (!page || this.nav.busy() || this.loader.loading()) return;
    if (this.nav.canGoBack()) {
      if (page.instance?.backButtonHardwareAction) page.instance.backButtonHardwareAction();
      else void this.nav.pop();
    } else if (page.name === NavPages.HOME) {
      leaveApp();
    } else {
      void this.nav.setRoot(NavPages.HOME, {}, { animated: true, direction: 'back' });
    }
  }
}
