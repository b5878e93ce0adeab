import { Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';

/** A card of the operator's content that opens at a tap on its title; several may be open. */
@Component({
  selector: 'editorial-fold',
  imports: [AdCollapsibleDirective, TvIcon],
  template: `
    <section class="tv-card" ad-collapsible [config]="{ tag: tag() }">
      <h2>
        <button type="button" class="tv-row" ad-collapse-toggle>
          <ng-content select="[heading]" />{{ heading() }}<tv-icon ad-collapse-icon name="chevron-down" />
        </button>
      </h2>
      <div class="body" content__wrap><ng-content /></div>
    </section>
  `,
  styleUrl: './editorial-fold.css',
})
export class EditorialFold {
  readonly heading = input('');
  /** Tells the cards of a page apart from other blocks that open. */
  readonly tag = input('generic');

  readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly collapsible = viewChild.required(AdCollapsibleDirective);

  open(): void {
    this.collapsible().setState(true);
  }
}
