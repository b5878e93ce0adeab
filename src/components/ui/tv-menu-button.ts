import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { openMainMenu } from '~/services/ui/overlays/main-menu';
import { TvIcon } from './tv-icon';

/** Opens the main menu, from a header. The framework's own button keeps the name that it began with in every language. */
@Component({
  selector: 'tv-menu-button',
  imports: [TranslatePipe, TvIcon],
  template: `
    <button type="button" class="tv-icon-button" [attr.aria-label]="'HEADER.MENU' | translate" (click)="openMenu()">
      <tv-icon name="hamburger" />
    </button>
  `,
  styles: `
    button {
      font-size: var(--tv-6);
    }
  `,
})
export class TvMenuButton {
  protected readonly openMenu = openMainMenu;
}
