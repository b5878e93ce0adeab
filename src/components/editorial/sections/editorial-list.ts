/*
 * Draws a card with an optional heading, whatever the parent projects into it, and below that one
 * button per item. A tap hands the item itself to the parent through the output, and nothing is
 * navigated or remembered here. Rows are tracked by their index, so items need no key and may
 * occur twice.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** The operator's items, each of which opens. What stands inside comes above them, as a picture. */
@Component({
  selector: 'editorial-list',
  imports: [SafeHtmlPipe, TvIcon],
  template: `
    @if (heading()) {
      <h2 class="tv-section-title">{{ heading() }}</h2>
    }
    <section class="tv-card tv-list">
      <ng-content />
      <ul class="tv-list">
        @for (item of items(); track $index) {
          <li>
            <button type="button" class="tv-row" (click)="choose.emit(item)">
              <span>
                <b>{{ item.title }}</b>
                @if (!titlesOnly() && item.note) {
                  <small class="tv-outside" [innerHTML]="item.note | safeHtml"></small>
                }
              </span>
              <tv-icon name="chevron-forward" />
            </button>
          </li>
        }
      </ul>
    </section>
  `,
  styles: `
    ul {
      margin: 0;
    }
    span {
      min-inline-size: 0;
      overflow-wrap: anywhere;
    }
    b {
      font-weight: 600;
    }
  `,
})
export class EditorialList {
  readonly heading = input<string>();
  readonly items = input.required<readonly EditorialContent[]>();
  /**
   * Leaves out the notes under the titles. The transform lets the bare attribute in a template
   * count as true.
   */
  readonly titlesOnly = input(false, { transform: booleanAttribute });
  readonly choose = output<EditorialContent>();
}
