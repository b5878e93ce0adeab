/*
 * Draws a ProgrammePage that is passed in whole: the view reads its signals and sends taps back to
 * its methods, and keeps no content of its own. The first section becomes the welcome part and, if
 * it has contents, a list; the later ones become folds. Projected content stands between them and
 * appears once loaderStatus has a value.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialFolds } from '~/components/editorial/sections/editorial-folds';
import { EditorialList } from '~/components/editorial/sections/editorial-list';
import { EditorialWelcome } from '~/components/editorial/sections/editorial-welcome';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import type { ProgrammePage } from './programme-page';

/** What the pages about the programmes look like. What stands inside comes with them, above the questions. */
@Component({
  selector: 'programme-view',
  imports: [EditorialFolds, EditorialFrame, EditorialList, EditorialWelcome, SentenceCasePipe, TranslatePipe],
  template: `
    <editorial-frame
      [heading]="page().pageTitleKey | translate | sentenceCase"
      [status]="page().loaderStatus()"
      [isEmpty]="isEmpty()"
    >
      @if (page().sections()[0]; as section) {
        <editorial-welcome
          [heading]="page().welcomeKey | translate | sentenceCase"
          [page]="section"
          [actionHidden]="!page().ruleCTAVisibility(section)"
          (follow)="page().onContentClick(section)"
        />
        @if (section.contents.length > 0) {
          <editorial-list
            [heading]="section.title"
            [items]="section.contents"
            (choose)="page().goToDetailPage($event)"
          />
        }
      }
      @if (page().loaderStatus()) {
        <ng-content />
      }
      @for (section of page().sections().slice(1); track $index) {
        @if (section) {
          <editorial-folds [page]="section" (follow)="page().onContentClick($event)" />
        }
      }
    </editorial-frame>
  `,
  styles: ':host { display: contents; }',
})
export class ProgrammeView {
  readonly page = input.required<ProgrammePage>();

  /**
   * One section is enough: an undefined first and a loaded second count as not empty, while an
   * empty list, as before the first reading, counts as empty.
   */
  protected readonly isEmpty = computed(() => !this.page().sections().some(Boolean));
}
