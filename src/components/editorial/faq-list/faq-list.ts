import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorialFold } from '~/components/editorial/frame/editorial-fold';
import { ShowAll } from '~/components/editorial/frame/show-all';
import type { FaqItem } from '~/models/api/content-server-messages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** What a search for questions has found: nothing is shown before the first one. */
@Component({
  selector: 'faq-list',
  imports: [EditorialFold, SafeHtmlPipe, ShowAll, TranslatePipe],
  template: `
    @if (faqs(); as faqs) {
      <p role="status">
        {{ (faqs.length ? 'SUPPORT.KEYWORD_RESULTS' : 'SUPPORT.NO_RESULTS') | translate }} “{{ keyword() }}”
      </p>
      @if (faqs.length) {
        <show-all label="SUPPORT.SHOW_ALL" [items]="faqs" [first]="5">
          <ng-template let-faq>
            <editorial-fold>
              <span heading [innerHTML]="faq.question | safeHtml"></span>
              <div [innerHTML]="faq.answer | safeHtml"></div>
            </editorial-fold>
          </ng-template>
        </show-all>
      }
    }
  `,
  styles: `
    p {
      margin: var(--tv-4);
    }
  `,
})
export class FaqListComponent {
  readonly faqs = input<readonly FaqItem[] | null>([]);
  readonly keyword = input('');
}
