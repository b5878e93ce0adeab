import { Component, input, ViewEncapsulation } from '@angular/core';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** The operator's markup, made safe: its paragraphs, lists and pictures look like the app's own. */
@Component({
  selector: 'editorial-markup',
  imports: [SafeHtmlPipe],
  template: `<div class="tv-outside" [innerHTML]="html() | safeHtml"></div>`,
  styleUrl: './editorial-markup.css',
  encapsulation: ViewEncapsulation.None,
})
export class EditorialMarkup {
  readonly html = input<string>();
}
