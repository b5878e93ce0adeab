import { afterRenderEffect, Component, DestroyRef, ElementRef, inject, input, model, viewChild } from '@angular/core';
import { followIntoView } from '~/services/ui/bring-into-view';
import { TvIcon } from './tv-icon';

let count = 0;

/**
 * A card that unfolds, as each means of payment does. The page binds `open`, one panel at a time, and puts the filled
 * button and "Cancel" inside. What has the attribute `picture` stands in the icon's place; what has `brands` stands at
 * the end of the heading, and in place of it while the panel is closed.
 */
@Component({
  selector: 'tv-panel',
  imports: [TvIcon],
  template: `
    <section class="tv-card" [class.open]="open()" [attr.aria-labelledby]="id">
      <header>
        @if (icon()) {
          <tv-icon [name]="icon()" />
        }
        <ng-content select="[picture]" />
        <h2 #title tabindex="-1" [id]="id">
          {{ heading() }}
          @if (text()) {
            <small>{{ text() }}</small>
          }
        </h2>
        <ng-content select="[brands]" />
        @if (!open()) {
          <tv-icon name="chevron-down" />
          <button #button type="button" aria-expanded="false" [attr.aria-label]="heading()" (click)="unfold()"></button>
        }
      </header>
      @if (open()) {
        <ng-content />
      }
    </section>
  `,
  styleUrl: './tv-panel.css',
})
export class TvPanel {
  readonly heading = input.required<string>();
  readonly icon = input('');
  readonly text = input('');
  readonly open = model(false);

  protected readonly id = `tv-panel-${++count}`;
  private isAsked = false;
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');
  private readonly button = viewChild<ElementRef<HTMLElement>>('button');

  /** View and focus go with the traveller: to what was asked to unfold, and back to the button. */
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let wasOpen: boolean | undefined;
    let leave: (() => void) | undefined;
    inject(DestroyRef).onDestroy(() => leave?.());
    afterRenderEffect(() => {
      const [isOpen, button] = [this.open(), this.button()?.nativeElement];
      if (isOpen && this.isAsked) {
        this.isAsked = false;
        this.title().nativeElement.focus({ preventScroll: true });
        leave = followIntoView(host);
      } else if (wasOpen && !isOpen && [document.body, null].includes(document.activeElement as HTMLElement | null)) {
        // Another panel that has opened keeps it.
        button?.focus({ preventScroll: true });
      }
      if (!isOpen) leave?.();
      wasOpen = isOpen;
    });
  }

  protected unfold(): void {
    this.isAsked = true;
    this.open.set(true);
  }
}
