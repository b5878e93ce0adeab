import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationResetDirective } from '~/directives/ui/navigation-reset';

/** The operator's logo in a header, which leads to Home. */
@Component({
  selector: 'home-logo',
  imports: [NavigationResetDirective, TranslatePipe],
  template: `
    <button type="button" navigation-reset [attr.aria-label]="'HEADER.HOME' | translate">
      <img src="./assets/img/tirvo-logo.svg" alt="" />
    </button>
  `,
  styles: `
    button {
      display: block;
      min-block-size: var(--tv-target);
      padding: 0 var(--tv-3);
      border: 0;
      background: none;
      cursor: pointer;
    }
    img {
      display: block;
      block-size: var(--tv-6);
    }
  `,
})
export class HomeLogo {}
