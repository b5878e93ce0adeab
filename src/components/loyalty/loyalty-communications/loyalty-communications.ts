import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, delay, EMPTY, map } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { findNoticeLook } from '~/models/loyalty/loyalty-communication-style';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { inEachLanguage } from '~/services/ui/in-each-language';

const PAUSE_BEFORE_SHOWN_MSEC = 300;

let count = 0;

/** The operator's one notice for all customers of the loyalty programme. Nothing on most days. */
@Component({
  selector: 'loyalty-communications',
  imports: [SafeHtmlPipe, TranslatePipe, TvIcon],
  template: `
    @if (editorialData(); as notice) {
      <section [class]="'wrapper has-content tv-outside ' + look().cssClass">
        <tv-icon [name]="look().iconClass" />
        @if (notice.description) {
          <div [id]="textId" [innerHTML]="notice.description | safeHtml"></div>
        }
        @if (notice.deeplink_type) {
          <button
            type="button"
            [attr.aria-labelledby]="notice.description ? textId : null"
            [attr.aria-label]="notice.description ? null : ('LOYALTY.POINTS.MoreInfo' | translate)"
            (click)="onItemClick(notice)"
          >
            <tv-icon name="chevron-forward" />
          </button>
        }
      </section>
    }
  `,
  styleUrl: './loyalty-communications.css',
})
export class LoyaltyCommunicationsComponent {
  private readonly ctaRule = inject(EditorialCtaRule);
  private readonly cacheSvc = inject(CacheSvc);
  private readonly editorialSvc = inject(EditorialSvc);

  protected readonly editorialData = toSignal(
    inEachLanguage(() =>
      this.cacheSvc.get(CacheKey.LoyaltyCommunication, this.editorialSvc.getLoyaltyCommunication()).pipe(
        delay(PAUSE_BEFORE_SHOWN_MSEC),
        map(({ pages }): EditorialPage | undefined => pages[0]),
        catchError(() => EMPTY),
      ),
    ),
  );
  protected readonly look = computed(() => findNoticeLook(this.editorialData()?.note));
  protected readonly textId = `loyalty-communication-${count++}`;

  onItemClick(notice: EditorialPage): void {
    this.ctaRule.follow(notice);
  }
}
