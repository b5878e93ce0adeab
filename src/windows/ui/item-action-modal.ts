/*
 * Shows a small menu with remove and edit for one entry of a list, and hands the choice back
 * through `Popovers`.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { Popovers } from '~/services/ui/overlays/popovers';

/**
 * The entry travels with the action, so the opener needn't remember which one the menu was for.
 * `Item` is unknown by default, and the reader has to narrow it.
 */
export interface ItemAction<Item = unknown> {
  readonly item: Item;
  readonly action: 'REMOVE' | 'EDIT';
}

/** What can be done with an entry of a list. Closes with an `ItemAction`. */
@Component({
  selector: 'item-action-modal',
  imports: [SentenceCasePipe, TranslatePipe, TvIcon],
  template: `
    <ul class="station-menu-ctx pax tv-list">
      <li>
        <button type="button" class="tv-row" (click)="close('REMOVE')">
          <tv-icon name="icon-kdr-trash" />
          {{ 'ACTIONS.REMOVE' | translate }}
        </button>
      </li>
      <li>
        <button type="button" class="tv-row" (click)="close('EDIT')">
          <tv-icon name="icon-kdr-modifica" />
          {{ 'ACTIONS.EDIT' | translate | sentenceCase }}
        </button>
      </li>
    </ul>
  `,
})
export class ItemActionModalComponent {
  readonly params = input.required<{ readonly item: unknown }>();

  private readonly popovers = inject(Popovers);

  /**
   * Returns the very `item` from the params, not a copy, so it can be compared by identity.
   */
  protected close(action: ItemAction['action']): void {
    const result: ItemAction = { item: this.params().item, action };
    void this.popovers.close(result);
  }
}
