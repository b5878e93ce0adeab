import { Component, computed, inject, input, signal, ViewEncapsulation } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslateService } from '@ngx-translate/core';
import english from '~/assets/i18n/en/boot-warning.json';
import italian from '~/assets/i18n/it/boot-warning.json';
import { MassiveCommunicationBannerComponent } from '~/components/editorial/massive-communication-banner';
import { KeptTicket } from '~/components/ticket/kept-ticket/kept-ticket';
import { TvIcon } from '~/components/ui/tv-icon';
import { AppGlobals } from '~/config/app-globals';
import type { ByLanguage } from '~/config/language';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { deviceLanguage } from '../boot/setup-translation';

/** Part of this file, since the dictionary may be what could not be loaded. */
const TEXTS: ByLanguage<typeof english.BOOT_WARNING> = { it: italian.BOOT_WARNING, en: english.BOOT_WARNING };

/** A report must not keep the traveller from starting again: the network is probably down. */
const PATIENCE_MSEC = 1_000;

/** Covers the app while it starts, and tells when it could not. */
@Component({
  selector: 'app-loader',
  imports: [KeptTicket, IonButton, MassiveCommunicationBannerComponent, TvIcon],
  templateUrl: './app-loader.html',
  styleUrl: './app-loader.css',
  // the message brings markup of its own
  encapsulation: ViewEncapsulation.None,
})
export class AppLoaderComponent {
  /** The start is under way. */
  readonly isActive = input(false);
  readonly showMassiveMessageOnWarning = input(false);
  readonly loaderView = input<'loading' | 'warning'>('loading');

  private readonly appStatusSvc = inject(AppStatusSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly iabSvc = inject(IabSvc);
  private readonly translate = inject(TranslateService);

  protected readonly status = toSignal(this.appStatusSvc.stateNotifier, { requireSync: true });
  protected readonly showMassiveMsg = computed(
    () => this.loaderView() === 'warning' && this.showMassiveMessageOnWarning(),
  );
  protected readonly language = computed(() => (this.translate.currentLang() ?? deviceLanguage()) as keyof ByLanguage);
  protected readonly texts = computed(() => TEXTS[this.language()]);
  protected readonly isRestarting = signal(false);

  constructor() {
    this.appStatusSvc.stateNotifier.pipe(takeUntilDestroyed()).subscribe(({ akamaiLockedRef }) => {
      if (akamaiLockedRef) this.analyticsSvc.trackEventBootFailedBannedIP().catch(() => undefined);
    });
  }

  protected async rebootApp(): Promise<void> {
    if (this.isRestarting()) return;
    this.isRestarting.set(true);
    const reported = this.analyticsSvc.trackEventAppRebootClick().catch(() => undefined);
    await Promise.race([reported, new Promise((resolve) => setTimeout(resolve, PATIENCE_MSEC))]);
    this.isRestarting.set(false);
    this.appStatusSvc.rebootCommand.next();
  }

  protected redirectToPortal(): void {
    this.iabSvc.createBrowserTab(AppGlobals.URL.MOBILE_SITE[this.language()]);
  }
}
