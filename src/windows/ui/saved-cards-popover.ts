import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Fop } from '~/models/customer/fop';
import { Popovers } from '~/services/ui/overlays/popovers';

/** No card stands for a new one. */
export interface SavedCardChoice {
  readonly card?: Fop;
}

/** The customer's saved cards. Closes with a `SavedCardChoice`. */
@Component({
  selector: 'saved-cards-popover',
  imports: [TranslatePipe, TvIcon],
  template: `
    <ul class="card-menu-ctx tv-list">
      @for (card of params().cards; track card.FopId) {
        @let isPreferred = card.FopId === params().preferred;
        <li>
          <button
            type="button"
            class="tv-row tv-num"
            [class.preferred]="isPreferred"
            [attr.aria-current]="isPreferred || null"
            (click)="close(card)"
          >
            {{ card.AccountNumber }}
            @if (isPreferred) {
              <tv-icon name="star" />
            }
          </button>
        </li>
      }
      <li>
        <button type="button" class="tv-row" (click)="close()">
          {{ 'BOOKING.PAYMENT.OTHER_CREDIT_CARD' | translate }}
        </button>
      </li>
    </ul>
  `,
  styles: `
    .preferred {
      background: var(--tv-selected);
    }
  `,
})
export class SavedCardsPopover {
  /** `preferred` is the `FopId` of the preferred card. */
  readonly params = input.required<{ readonly cards: readonly Fop[]; readonly preferred?: number }>();

  private readonly popovers = inject(Popovers);

  protected close(card?: Fop): void {
    const result: SavedCardChoice = { card };
    void this.popovers.close(result);
  }
}
