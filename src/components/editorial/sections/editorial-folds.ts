import { Component, input, output } from '@angular/core';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { EditorialFold } from './editorial-fold';
import { EditorialText } from './editorial-text';

/** The items of one of the operator's pages as cards that open, each with a button of its own. */
@Component({
  selector: 'editorial-folds',
  imports: [EditorialFold, EditorialText],
  template: `
    <h2 class="tv-section-title">{{ page().title }}</h2>
    @for (item of page().contents; track $index) {
      <editorial-fold [heading]="item.title">
        <editorial-text [of]="item" (follow)="follow.emit(item)" />
      </editorial-fold>
    }
  `,
})
export class EditorialFolds {
  readonly page = input.required<EditorialPage>();
  readonly follow = output<EditorialContent>();
}
