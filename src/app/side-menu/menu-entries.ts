import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { MenuItem } from '~/models/ui/menu-item';
import { ApiBase } from '~/services/api/api-base';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { MenuRulesDirective } from './menu-rules';

/** The pages of one group of the menu, as the rows of a list: `<ul class="tv-list" [menuEntries]="items">`. */
@Component({
  selector: 'ul[menuEntries]',
  imports: [MenuRulesDirective, TranslatePipe, TvIcon],
  template: `
    @for (item of menuEntries(); track item) {
      <li *menuRules="item; ctx: isTirvoContext">
        <button
          type="button"
          class="tv-row"
          [attr.aria-current]="navigation.isShown(item) ? 'page' : null"
          (click)="chosen.emit(); navigation.openPageFromMenu(item)"
        >
          @if (item.icon) {
            <tv-icon [name]="item.icon" />
          }
          <span>{{ item.title | translate }}</span>
        </button>
      </li>
    }
  `,
  styles: `
    :host {
      margin: 0;
    }
    li + li {
      border: 0;
    }
    span {
      min-inline-size: 0;
      overflow-wrap: anywhere;
    }
    [aria-current] {
      background: var(--tv-selected);
      color: var(--ion-color-primary);
      font-weight: 600;
    }
  `,
})
export class MenuEntriesComponent {
  readonly menuEntries = input.required<readonly MenuItem[]>();
  /** The way to another page, or to the one that is shown, has been tapped. */
  readonly chosen = output();

  protected readonly navigation = inject(RootNavigation);
  protected readonly isTirvoContext = ApiBase.IsTirvoCtx();
}
