/*
 * Gathers diagnostic values in signals for the template. Two streams are opened in the constructor
 * and end with the page: one keeps the latest answer about trains or the login, the other collects
 * push notifications. The device data is read again on each entry to the page.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { Store } from '@ngrx/store';
import { distinctUntilChanged, filter, map, merge } from 'rxjs';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { AppGlobals } from '~/config/app-globals';
import { PushManager } from '~/services/analytics/push/push-manager';
import { AuthSvc } from '~/services/customer/auth-svc';
import { DeviceInfo } from '~/services/device/device-info';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { storeBooking } from '~/store/booking/booking-selectors';

/** For developers: who is logged in, on which device, and what the back end and the push service have sent last. */
@Component({
  selector: 'page-test',
  imports: [IonContent, TvMenuButton, LoginNotifierComponent, TvPageHeader],
  templateUrl: './test.html',
  styleUrl: './test.css',
})
export class TestPage {
  private readonly auth = inject(AuthSvc);
  private readonly deviceInfo = inject(DeviceInfo);
  private readonly settings = inject(SettingsSvc);

  /**
   * Null until the notifier emits for the first time.
   */
  protected readonly customer = toSignal(this.auth.notifier, { initialValue: null });
  protected readonly uuid = signal('');
  protected readonly serialNumber = signal('');
  protected readonly wifiSSID = signal('');
  protected readonly ip = AppGlobals.HTTP.IP_ADDRESS.ip;
  /** The latest first. */
  protected readonly pushLog = signal<readonly string[]>([]);
  /**
   * Shared by both sources of `merge`: whichever emits last replaces the text, and an empty answer
   * clears it.
   */
  protected readonly response = signal('');

  constructor() {
    // The booking state also changes for other reasons. Without `distinctUntilChanged`, each such
    // change would send the old train answer again and overwrite a newer one from the login.
    const trains = inject(Store<object>)
      .select(storeBooking)
      .pipe(
        map(({ searchResp }) => searchResp),
        distinctUntilChanged(),
      );
    merge(trains, this.auth.notifier)
      .pipe(takeUntilDestroyed())
      .subscribe((answer) => this.response.set(answer ? JSON.stringify(answer, null, 2) : ''));

    // A notification without token and push is dropped; one of the two is enough to be logged.
    // Each entry goes to the front of a new array, so the signal sees a change.
    inject(PushManager)
      .notifier.pipe(
        filter(({ token, lastPush }) => token !== '' || lastPush !== null),
        takeUntilDestroyed(),
      )
      .subscribe((notification) => this.pushLog.update((log) => [JSON.stringify(notification), ...log]));
  }

  /**
   * Runs on each entry, so values that have changed in the meantime are picked up.
   */
  ionViewWillEnter(): void {
    const { uuid, serial } = this.deviceInfo;
    // The case of the letters does not matter, so `Unknown` is hidden as well. Without settings
    // only the serial itself decides.
    const isHidden = serial.toLowerCase() === 'unknown' || this.settings.currentData?.os === 'ios';
    this.uuid.set(uuid);
    this.serialNumber.set(isHidden ? '/* blank */' : serial);
    this.wifiSSID.set('deactivated');
  }
}
