import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  TemplateRef,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';
import { TvIcon } from './tv-icon';

/**
 * The first items of a list, and a button for the others:
 *
 *     <show-all [items]="faqs()">
 *       <ng-template let-faq>…</ng-template>
 *     </show-all>
 */
@Component({
  selector: 'show-all',
  imports: [IonButton, NgTemplateOutlet, TranslatePipe, TvIcon],
  template: `
    <ul>
      @for (item of shown(); track $index) {
        <li tabindex="-1">
          <ng-container [ngTemplateOutlet]="row()" [ngTemplateOutletContext]="{ $implicit: item }" />
        </li>
      }
    </ul>
    @if (shown().length < items().length) {
      <ion-button expand="block" fill="clear" (click)="showAll()">
        {{ label() | translate }} ({{ items().length }})<tv-icon slot="end" name="chevron-down" />
      </ion-button>
    }
  `,
  styleUrl: './show-all.css',
})
export class ShowAll<Item> {
  readonly items = input.required<readonly Item[]>();
  readonly first = input(3);
  readonly label = input('ACTIONS.SHOW_ALL');

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly overlayWatch = inject(OverlayWatch);

  protected readonly row = contentChild.required<TemplateRef<{ $implicit: Item }>>(TemplateRef);
  /** For good: pages read their lists again each time that their reader comes back. */
  private readonly isOpen = signal(false);
  protected readonly shown = computed(() => (this.isOpen() ? this.items() : this.items().slice(0, this.first())));

  /**
   * The new items take the button's place: keyboard and screen reader go on with the first of them, and the second half
   * of a double tap does not reach it.
   */
  protected showAll(): void {
    this.overlayWatch.ignoreTaps();
    this.isOpen.set(true);
    afterNextRender(() => this.host.querySelectorAll<HTMLElement>('li')[this.first()]?.focus({ preventScroll: true }), {
      injector: this.injector,
    });
  }
}
