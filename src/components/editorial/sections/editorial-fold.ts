import { Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';
import { DomHelper } from '~/services/ui/dom-helper';
import { isInUse } from '~/services/ui/navigation/page-focus';
import { StackView } from '~/services/ui/navigation/stack-view';

/** Between a card that is scrolled to and the header. */
const ABOVE_PX = 50;

/** A card of the operator's content that opens at a tap on its title; several may be open. */
@Component({
  selector: 'editorial-fold',
  imports: [AdCollapsibleDirective, TvIcon],
  template: `
    <section class="tv-card" ad-collapsible>
      <h2 class="tv-outside" tabindex="-1">
        <button type="button" class="tv-row" ad-collapse-toggle>
          <span><ng-content select="[heading]" />{{ heading() }}</span>
          <tv-icon ad-collapse-icon name="chevron-down" />
        </button>
      </h2>
      <div class="body" content__wrap><ng-content /></div>
    </section>
  `,
  styleUrl: './editorial-fold.css',
})
export class EditorialFold {
  readonly heading = input<string>();

  private readonly view = inject(StackView);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly collapsible = viewChild.required(AdCollapsibleDirective);

  /** Opens the card and scrolls to it. Keyboard and screen reader come along, unless they are in use elsewhere. */
  show(): void {
    this.collapsible().setState(true);
    const content = this.host.closest('ion-content');
    if (content) DomHelper.ScrollContent(this.host.offsetTop - ABOVE_PX, content);
    if (!isInUse(this.view)) this.host.querySelector('h2')?.focus({ preventScroll: true });
  }
}
