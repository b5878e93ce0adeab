import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { LoyaltyHeaderComponent } from '~/components/loyalty/loyalty-header/loyalty-header';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { LoyaltyPage } from './loyalty-page';

const menuItems = [
  { title: 'LOYALTY.MENU.MyProgram.title', component: NavPages.LOYALTY_MY_PROGRAM, icon: 'tirvostar' },
  { title: 'LOYALTY.MENU.Levels.title', component: NavPages.LOYALTY_LEVELS, icon: 'livelli' },
  { title: 'LOYALTY.MENU.Rewards.title', component: NavPages.LOYALTY_REWARDS, icon: 'premi' },
  { title: 'LOYALTY.MENU.History.title', component: NavPages.LOYALTY_HISTORY, icon: 'storico-punti' },
  { title: 'LOYALTY.MENU.Partner.title', component: NavPages.LOYALTY_PARTNER, icon: 'bag' },
] as const;

type LoyaltyMenuItem = (typeof menuItems)[number];

/** The customer's card, and the ways into the loyalty programme. */
@Component({
  selector: 'page-loyalty-menu',
  imports: [
    IonContent,
    LoginNotifierComponent,
    LoyaltyHeaderComponent,
    MessageNotifierComponent,
    SentenceCasePipe,
    TranslatePipe,
    TvIcon,
    TvMenuButton,
    TvPageHeader,
  ],
  template: `
    <tv-page-header [heading]="'PAGE_TITLE.LOYALTY-MENU' | translate | sentenceCase">
      <tv-menu-button start />
      <message-notifier end />
      <login-notifier end [redirectLocked]="false" />
    </tv-page-header>
    <ion-content>
      <loyalty-header [customer]="customer" [layout]="layoutHeaderType.SimpleCard" />
      <ul class="tv-card tv-list">
        @for (item of menuItems; track item.component) {
          <li>
            <button type="button" class="tv-row" (click)="open(item)">
              <tv-icon [name]="item.icon" />
              {{ item.title | translate | sentenceCase }}
              <tv-icon name="chevron-forward" />
            </button>
          </li>
        }
      </ul>
    </ion-content>
  `,
})
export class LoyaltyMenuPage extends LoyaltyPage {
  override readonly screenName = ScreenName.LoyaltyMenu;

  private readonly nav = inject(PageStack);

  protected readonly menuItems = menuItems;

  protected open({ component }: LoyaltyMenuItem): void {
    void this.nav.push(component);
  }
}
