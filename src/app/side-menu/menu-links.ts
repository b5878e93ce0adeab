import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ByLanguage } from '~/config/language';
import type { MenuItem } from '~/models/ui/menu-item';
import { ApiBase } from '~/services/api/api-base';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { MenuRulesDirective } from './menu-rules';

/** The menu's ways to the operator's web site, which opens beside the app. */
@Component({
  selector: 'menu-links',
  imports: [MenuRulesDirective, TranslatePipe],
  template: `
    @for (item of items(); track item) {
      @if (item.globalUrlRef; as addresses) {
        <a
          *menuRules="item; ctx: isTirvoContext"
          [href]="addresses[settings.language()]"
          (click)="openExternalUrl(addresses, $event)"
          >{{ item.title | translate }}</a
        >
      }
    }
  `,
  styles: `
    a {
      display: inline-flex;
      align-items: center;
      justify-content: center;
      min-block-size: var(--tv-target);
      padding-inline: var(--tv-1);
      color: var(--ion-color-primary);
      text-align: center;
    }
  `,
})
export class MenuLinksComponent {
  readonly items = input.required<readonly MenuItem[]>();

  protected readonly settings = inject(SettingsSvc);
  private readonly iabSvc = inject(IabSvc);
  protected readonly isTirvoContext = ApiBase.IsTirvoCtx();

  protected openExternalUrl(addresses: ByLanguage, event: Event): void {
    event.preventDefault();
    this.iabSvc.createBrowserTab(addresses[this.settings.language()]);
  }
}
