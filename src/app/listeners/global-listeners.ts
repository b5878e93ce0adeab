/*
 * Starts, in one call, the listeners that stay for as long as the app runs, and supplies the few
 * reactions that join services with each other. Back presses, pushes, logins and pauses go on to
 * the services that handle them, while the way out of the app is chosen here. The call must come
 * once: handlers are added and never taken off, so a second one would, for instance, make Escape
 * send two backbutton events.
 */
import { inject, Injectable, injectAsync } from '@angular/core';
import { AppEvent } from '~/models/ui/app-event';
import { PushOnPhone } from '~/services/analytics/push/push-on-phone';
import { AuthSvc } from '~/services/customer/auth-svc';
import { NativeShell } from '~/services/device/native-shell';
import { PlatformInfo } from '~/services/device/platform-info';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { RootWindows } from '~/services/ui/overlays/root-windows';
import { BrowserBack } from './browser-back';
import { HardwareBack } from './hardware-back';
import { hideLostPictures } from './lost-pictures';
import { keepPagesAccessible } from './page-access';
import { PauseAndResume } from './pause-and-resume';

/** What the app listens to for as long as it lives. */
@Injectable({ providedIn: 'root' })
export class GlobalListeners {
  private readonly eventsMng = inject(EventsMng);
  private readonly auth = inject(AuthSvc);
  private readonly pushOnPhone = inject(PushOnPhone);
  private readonly nativeShell = inject(NativeShell);
  private readonly platformInfo = inject(PlatformInfo);
  private readonly nav = inject(PageStack);
  private readonly hardwareBack = inject(HardwareBack);
  private readonly browserBack = inject(BrowserBack);
  private readonly windows = inject(RootWindows);
  /**
   * The push code is loaded at the first message, not when the app starts.
   */
  private readonly pushOpener = injectAsync(() => import('./push-opener').then((file) => file.PushOpener));
  private readonly pauseAndResume = inject(PauseAndResume);

  globalListeners(): void {
    // HardwareBack calls this back on Home when no page lies below it.
    this.hardwareBack.listen(() => this.leaveApp());
    if (!this.platformInfo.isDevice) this.browserBack.listen();
    this.eventsMng.instanceId = 'main';
    this.auth.notifier.subscribe(() => void this.pushOnPhone.run((push) => push.onEventChange('customer')));
    this.auth.passwordRefused.subscribe(() => void this.windows.openLoginPage({}, false));
    // Without data the opener gets an empty list and opens nothing.
    this.eventsMng.subscribe(AppEvent.PushMessage, ({ data = [], params }) => {
      void this.pushOpener().then((opener) => opener.open(data, params?.appStatus));
    });
    this.pauseAndResume.listen();
    keepPagesAccessible(this.nav);
    hideLostPictures();
  }

  private leaveApp(): void {
    if (this.platformInfo.isDevice) void this.nativeShell.exitApp();
    else this.browserBack.leave();
  }
}
