import { Component, inject, input } from '@angular/core';
import { menuController } from '@ionic/core/components';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { MenuItem } from '~/models/ui/menu-item';
import { ApiBase } from '~/services/api/api-base';
import { RootNavigation } from '../root-navigation';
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
          (click)="open(item)"
        >
          @if (item.icon) {
            <tv-icon [name]="item.icon" />
          }
          <span>{{ item.title | translate }}</span>
        </button>
      </li>
    }
  `,
})
export class MenuEntriesComponent {
  readonly menuEntries = input.required<readonly MenuItem[]>();

  protected readonly navigation = inject(RootNavigation);
  protected readonly isTirvoContext = ApiBase.IsTirvoCtx();

  protected open(item: MenuItem): void {
    void menuController.close();
    this.navigation.openPageFromMenu(item);
  }
}
