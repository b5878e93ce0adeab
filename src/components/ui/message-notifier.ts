import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { PushArchiveSvc } from '~/services/analytics/push/push-archive-svc';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { TvIcon } from './tv-icon';

/** The header's way to the archive of push messages, with a mark while some are unread. */
@Component({
  selector: 'message-notifier',
  imports: [TranslatePipe, TvIcon],
  template: `
    <button
      type="button"
      class="tv-icon-button"
      [class.dot-notify]="hasMsgToRead()"
      [attr.aria-label]="(hasMsgToRead() ? 'HEADER.UNREAD_MESSAGES' : 'HEADER.MESSAGES') | translate"
      (click)="onClick()"
    >
      <tv-icon name="bell" />
    </button>
  `,
})
export class MessageNotifierComponent {
  readonly cleanHistory = input(false);

  private readonly pushArchiveSvc = inject(PushArchiveSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly navigation = inject(RootNavigation);

  private readonly archive = toSignal(this.pushArchiveSvc.notifier);
  protected readonly hasMsgToRead = computed(() => (this.archive()?.unread ?? 0) > 0);

  protected onClick(): void {
    void this.analyticsSvc.trackHeaderMenuInteraction(AnalyticsValue.HeaderMessageArchive);
    this.navigation.openPage(NavPages.PUSH_ARCHIVE, undefined, { cleanHistory: this.cleanHistory() });
  }
}
