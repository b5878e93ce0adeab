import { Component, computed, inject } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { AssetFinderContext } from '~/models/ticket/asset-finder-context';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { AuthSvc } from '~/services/customer/auth-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { openMainMenu } from '~/services/ui/overlays/main-menu';

interface Shortcut {
  readonly icon: string;
  readonly label: string;
  readonly page: PageName;
  readonly params?: object;
}

const REAL_TIME: Shortcut = { icon: 'icon-kdr-clock', label: 'HOME.REAL_TIME', page: NavPages.TIRVO_IN_VIAGGIO };

const FOR_GUESTS: readonly Shortcut[] = [
  {
    icon: 'icon-kdr-search',
    label: 'HOME.FIND_TICKET',
    page: NavPages.ASSET_FINDER,
    params: { ctx: AssetFinderContext.Ticket },
  },
  { icon: 'icon-kdr-tirvostar', label: 'HOME.LOYALTY', page: NavPages.FIDELITY_PROGRAM },
  REAL_TIME,
];

const FOR_CUSTOMERS: readonly Shortcut[] = [
  { icon: 'icon-kdr-ticket', label: 'HOME.MY_TICKET', page: NavPages.MY_TICKET },
  { icon: 'icon-kdr-tirvostar', label: 'HOME.LOYALTY', page: NavPages.LOYALTY_MENU },
  REAL_TIME,
];

/** The bar at the foot of Home: what travellers need most, one tap away. */
@Component({
  selector: 'home-shortcuts',
  imports: [IonFooter, TranslatePipe, TvIcon],
  template: `
    <ion-footer>
      <ul>
        <li>
          <span class="shortcut" aria-current="page">
            <tv-icon name="icon-kdr-home" />{{ 'HOME.HOME' | translate }}
          </span>
        </li>
        @for (shortcut of shortcuts(); track shortcut.page) {
          <li>
            <button type="button" class="shortcut" (click)="nav.push(shortcut.page, shortcut.params)">
              <tv-icon [name]="shortcut.icon" />{{ shortcut.label | translate }}
            </button>
          </li>
        }
        <li>
          <button type="button" class="shortcut" (click)="openMenu()">
            <tv-icon name="icon-kdr-hamburger" />{{ 'HOME.MAIN_MENU' | translate }}
          </button>
        </li>
      </ul>
    </ion-footer>
  `,
  styleUrl: './home-shortcuts.css',
})
export class HomeShortcuts {
  protected readonly nav = inject(PageStack);
  protected readonly openMenu = openMainMenu;
  private readonly auth = inject(AuthSvc);

  protected readonly shortcuts = computed(() => (this.auth.isCustomerLogged() ? FOR_CUSTOMERS : FOR_GUESTS));
}
