import { Component, input, output } from '@angular/core';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { ShowAll } from '~/components/ui/show-all';
import { TvIcon } from '~/components/ui/tv-icon';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { EditorialEntry } from './editorial-entry';

/** What pages with many items begin with: a picture, a title and the list, of which three are seen at first. */
@Component({
  selector: 'editorial-top',
  imports: [EditorialEntry, EditorialPicture, ShowAll, TvIcon],
  template: `
    <editorial-picture class="tv-top-picture" [of]="page()" />
    <h2 class="tv-section-title"><tv-icon name="quotidiani" />{{ page().title }}</h2>
    @if (page().contents.length > 0) {
      <show-all class="tv-card" [items]="page().contents">
        <ng-template let-item><editorial-entry [of]="item" (follow)="follow.emit(item)" /></ng-template>
      </show-all>
    }
  `,
})
export class EditorialTop {
  readonly page = input.required<EditorialPage>();
  readonly follow = output<EditorialContent>();
}
