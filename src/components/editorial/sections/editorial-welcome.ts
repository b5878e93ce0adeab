/*
 * Puts a heading above a card that holds the picture of a page and its text. The same page goes to
 * both children, and the tap on the button comes back up through the output. A text element
 * without content is hidden by the :empty style, as its padding would otherwise leave a gap.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { EditorialText } from './editorial-text';

/** What one of the operator's pages begins with: its picture, what it is about, and what to do about it. */
@Component({
  selector: 'editorial-welcome',
  imports: [EditorialPicture, EditorialText],
  template: `
    <h2 class="tv-section-title">{{ heading() }}</h2>
    <section class="tv-card">
      <editorial-picture [of]="page()" />
      <editorial-text [of]="page()" [note]="note()" [actionHidden]="actionHidden()" (follow)="follow.emit()" />
    </section>
  `,
  styles: `
    section {
      padding: 0;
      overflow: clip;
    }
    editorial-text {
      padding: var(--tv-4);
    }
    editorial-text:empty {
      display: none;
    }
  `,
})
export class EditorialWelcome {
  /**
   * Must be bound, though the value may still be undefined.
   */
  readonly heading = input.required<string | undefined>();
  readonly page = input.required<EditorialPage>();
  readonly note = input<string>();
  readonly actionHidden = input(false, { transform: booleanAttribute });
  readonly follow = output();
}
