import { inject, Injectable } from '@angular/core';
import { PushManager } from '~/services/analytics/push-manager';
import { AuthSvc } from '~/services/customer/auth-svc';
import { NativeShell } from '~/services/device/native-shell';
import { PlatformInfo } from '~/services/device/platform-info';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { BrowserBack } from './browser-back';
import { HardwareBack } from './hardware-back';
import { keepPagesAccessible } from './page-access';
import { PauseAndResume } from './pause-and-resume';
import { PushOpener } from './push-opener';
import { RootNavigation } from './root-navigation';

/** What the app listens to for as long as it lives. */
@Injectable({ providedIn: 'root' })
export class GlobalListeners {
  private readonly eventsMng = inject(EventsMng);
  private readonly auth = inject(AuthSvc);
  private readonly pushManager = inject(PushManager);
  private readonly nativeShell = inject(NativeShell);
  private readonly platformInfo = inject(PlatformInfo);
  private readonly nav = inject(PageStack);
  private readonly hardwareBack = inject(HardwareBack);
  private readonly browserBack = inject(BrowserBack);
  private readonly navigation = inject(RootNavigation);
  private readonly pushOpener = inject(PushOpener);
  private readonly pauseAndResume = inject(PauseAndResume);

  globalListeners(): void {
    this.hardwareBack.listen(() => this.leaveApp());
    if (!this.platformInfo.isDevice) this.browserBack.listen();
    this.eventsMng.instanceId = 'main';
    this.auth.notifier.subscribe(() => this.pushManager.onEventChange('customer'));
    this.navigation.listen();
    this.pushOpener.listen();
    this.pauseAndResume.listen();
    keepPagesAccessible(this.nav);
  }

  private leaveApp(): void {
    if (this.platformInfo.isDevice) void this.nativeShell.exitApp();
    else this.browserBack.leave();
  }
}
