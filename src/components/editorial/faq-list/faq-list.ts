/*
 * Draws the outcome of a search that the host has run: a status line with the keyword, then the
 * questions as cards that fold open. The whole list goes to show-all together with 5 as the first
 * portion, and each question and answer passes through the markup helpers.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorialFold } from '~/components/editorial/sections/editorial-fold';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { ShowAll } from '~/components/ui/show-all';
import type { FaqItem } from '~/models/api/content-server-messages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** What a search for questions has found: nothing is shown before the first one. */
@Component({
  selector: 'faq-list',
  imports: [EditorialFold, EditorialMarkup, SafeHtmlPipe, ShowAll, TranslatePipe],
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
              <editorial-markup [html]="faq.answer" />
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
  /**
   * Null draws nothing, while an empty array counts as an answer and draws the no-results line.
   */
  readonly faqs = input<readonly FaqItem[] | null>([]);
  /**
   * Printed in quotes after the status text; it filters nothing here.
   */
  readonly keyword = input('');
}
