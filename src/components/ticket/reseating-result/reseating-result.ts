import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvNotice } from '~/components/ui/tv-notice';
import { SeatChangeResult } from '~/models/api/operation-messages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** Tells a group whether it sits side by side. */
@Component({
  selector: 'reseating-result',
  imports: [SafeHtmlPipe, TranslatePipe, TvNotice],
  template: `
    @if (result(); as key) {
      <tv-notice [kind]="key === 'TICKET.SEATS_NOTCONFIRMED' ? 'warning' : 'success'">
        <h2 class="tv-label" [innerHTML]="key + '.title' | translate | safeHtml"></h2>
        <p [innerHTML]="key + '.body' | translate | safeHtml"></p>
      </tv-notice>
    }
  `,
  styles: `
    tv-notice {
      margin: var(--tv-3) var(--tv-4);
    }
    h2,
    p {
      margin: 0;
    }
    p {
      margin-block-start: var(--tv-1);
    }
  `,
})
export class ReseatingResultComponent {
  /** One for each journey. */
  readonly resultStatus = input<readonly SeatChangeResult[]>([]);

  /** The key of its texts; none where nobody was to be moved. */
  protected readonly result = computed(() => {
    const results = this.resultStatus().filter((status) => status !== SeatChangeResult.NotEligible);
    const { Changed, Failed } = SeatChangeResult;
    if (results.length === 0) return null;
    if (results.every((status) => status === Changed)) return 'TICKET.SEATS_CONFIRMED';
    if (results.every((status) => status === Failed)) return 'TICKET.SEATS_NOTCONFIRMED';
    return results.includes(Changed) && results.includes(Failed) ? 'TICKET.SEATS_CONFIRMED_NOTCONFIRMED' : null;
  });
}
