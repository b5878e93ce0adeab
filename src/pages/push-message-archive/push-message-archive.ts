import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { TvCta } from '~/components/ui/tv-cta';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvMessage } from '~/components/ui/tv-message';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import type { PushArchiveItem } from '~/models/analytics/push-message';
import { ScreenName } from '~/models/analytics/screen-name';
import { NavPages } from '~/models/ui/nav-pages';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { PushArchiveSvc } from '~/services/analytics/push/push-archive-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

/** The messages that the operator has sent to this phone. Where none can come, it says how to let them. */
@Component({
  selector: 'page-push-message-archive',
  imports: [
    DateFormatPipe,
    IonContent,
    LoginNotifierComponent,
    SafeHtmlPipe,
    SentenceCasePipe,
    TranslatePipe,
    TvCta,
    TvIcon,
    TvMenuButton,
    TvMessage,
    TvPageHeader,
  ],
  templateUrl: './push-message-archive.html',
  styleUrl: './push-message-archive.css',
})
export class PushMessageArchivePage extends TraceablePage {
  override readonly screenName = ScreenName.PushMsgArchive;

  private readonly pushArchive = inject(PushArchiveSvc);
  private readonly settings = inject(SettingsSvc);
  private readonly nav = inject(PageStack);

  /** Null until the archive has been read. */
  protected readonly messages = signal<readonly PushArchiveItem[] | null>(null);
  protected readonly isPushEnabled = computed(() => {
    const flags = this.settings.current()?.push_flags;
    return !!flags?.operative && flags.commercial;
  });
  protected readonly steps = [
    { icon: 'bell', text: 'PUSH_ARCHIVE.ACTIVATE_NOTIFICATIONS.FIRST_STEP' },
    { icon: 'hamburger', text: 'PUSH_ARCHIVE.ACTIVATE_NOTIFICATIONS.SECOND_STEP' },
    { icon: 'settings', text: 'PUSH_ARCHIVE.ACTIVATE_NOTIFICATIONS.THIRD_STEP' },
    { icon: 'toggle', text: 'PUSH_ARCHIVE.ACTIVATE_NOTIFICATIONS.FOURTH_STEP' },
  ];

  ionViewWillEnter(): void {
    this.pushArchive.getArchive('timestamp').then(
      (messages) => this.messages.set(messages),
      () => undefined,
    );
  }

  protected showDetail(push: PushArchiveItem): void {
    void this.nav.push(NavPages.PUSH_DETAIL, { push });
  }

  protected showSettings(): void {
    void this.nav.push(NavPages.SETTINGS);
  }
}
