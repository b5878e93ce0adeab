import type { OnInit } from '@angular/core';
import { Component, computed, inject, input, signal, ViewEncapsulation } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, map, of } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import { AppGlobals } from '~/config/app-globals';
import type { ErrorCode } from '~/models/api/error-code';
import type { ReleaseWarningTexts } from '~/models/ui/release-warning';
import { releaseWarningTexts } from '~/models/ui/release-warning';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { MarketSvc } from '~/services/device/market-svc';
import { NativeShell } from '~/services/device/native-shell';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface ReleaseMessageParams {
  readonly errorCode: ErrorCode.CheckVersionWarning | ErrorCode.CheckVersionError;
  readonly isDismissible: boolean;
  /** Only for a message that can be dismissed. */
  readonly autoDismiss?: boolean;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ReleaseMessageContent: ReleaseMessageParams;
  }
  interface WindowResults {
    ReleaseMessageContent: boolean;
  }
}

const READING_TIME_MSEC = 10_000;
const TIME_TO_LEAVE_MSEC = 300;

/**
 * Tells that this release is out of date, and leads to the new one. One that still works can go on: the window closes
 * with true when the traveller has gone to the store, else with false. One that is refused ends the app.
 */
@Component({
  selector: 'release-message-content',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  template: `
    <div class="tv-modal-body">
      @if (params().isDismissible) {
        <button
          type="button"
          class="tv-icon-button"
          [attr.aria-label]="'DIALOG.CLOSE' | translate"
          (click)="dismiss(false)"
        >
          <tv-icon name="icon-kdr-close icon-negative" />
        </button>
      }
      <tv-icon class="sign" name="refresh" />
      <h1 class="tv-title">{{ 'RELEASE_WARNING.TITLE' | translate }}</h1>
      <div class="message tv-outside" [innerHTML]="texts().body || (messageKey() | translate) | safeHtml"></div>
      @if (address()) {
        <ion-button expand="block" (click)="actionClick()">
          {{ texts().actionLabel || ('RELEASE_WARNING.ACTION' | translate | sentenceCase) }}
        </ion-button>
      }
    </div>
  `,
  styleUrl: './release-message-content.css',
  // The message comes with paragraphs of its own.
  encapsulation: ViewEncapsulation.None,
})
export class ReleaseMessageContent implements OnInit {
  readonly params = input.required<ReleaseMessageParams>();

  private readonly editorialSvc = inject(EditorialSvc);
  private readonly settings = inject(SettingsSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly marketSvc = inject(MarketSvc);
  private readonly iabSvc = inject(IabSvc);
  private readonly nativeShell = inject(NativeShell);
  private readonly window = inject(OpenWindow);

  private readonly system = AppGlobals.platform.isAndroid ? 'android' : 'ios';
  protected readonly texts = signal<ReleaseWarningTexts>({});
  protected readonly messageKey = computed(() => `RELEASE_WARNING.${this.params().errorCode}.message`);
  protected readonly address = computed(() => this.texts().address || AppGlobals.URL.APP_STORE_URL[this.system]);

  ngOnInit(): void {
    const { errorCode, isDismissible, autoDismiss } = this.params();
    this.editorialSvc
      .getReleaseWarningConfig()
      .pipe(
        map((config) => releaseWarningTexts(config, errorCode, this.settings.language(), this.system)),
        // The app's own texts say enough.
        catchError(() => of({})),
      )
      .subscribe((texts) => {
        this.texts.set(texts);
        if (isDismissible && autoDismiss) setTimeout(() => this.dismiss(false), READING_TIME_MSEC);
      });
  }

  protected dismiss(isUpdating: boolean): void {
    void this.window.close(isUpdating);
  }

  protected async actionClick(): Promise<void> {
    this.analyticsSvc.trackEventReleaseObsoleteClick().catch(() => undefined);
    const isHandedOver = this.openStore(this.address());
    if (!this.params().isDismissible) await isHandedOver;
    setTimeout(() => this.leave(), TIME_TO_LEAVE_MSEC);
  }

  private leave(): void {
    if (this.params().isDismissible) this.dismiss(true);
    else void this.nativeShell.exitApp();
  }

  /** The app's own page is best shown by the store itself. */
  private async openStore(address: string): Promise<void> {
    const ownPage = AppGlobals.URL.APP_STORE_URL.android.toLowerCase();
    if (this.system === 'android' && ownPage.includes(address.toLowerCase())) {
      try {
        await this.marketSvc.open();
        return;
      } catch {
        // This phone has no such store: its browser can show the page.
      }
    }
    this.iabSvc.createBrowserTab(address);
  }
}
