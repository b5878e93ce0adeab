import { Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { menuController } from '@ionic/core/components';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { TvIcon } from '~/components/ui/tv-icon';
import { GaTrackingMenuEventsDirective } from '~/directives/analytics/ga-tracking-menu-events';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';
import { PageStack } from '~/services/ui/page-stack';
import { moveFocus } from '~/services/ui/page-focus';
import { RootNavigation } from '../root-navigation';
import { mainMenuCfg } from './main-menu-cfg';
import { MenuEntriesComponent } from './menu-entries';
import { MenuLinksComponent } from './menu-links';

/** The app's main menu, beside the pages. */
@Component({
  selector: 'side-menu',
  imports: [
    AdCollapsibleDirective,
    GaTrackingMenuEventsDirective,
    IonContent,
    IonHeader,
    IonMenu,
    IonToolbar,
    LoginNotifierComponent,
    MenuEntriesComponent,
    MenuLinksComponent,
    TranslatePipe,
    TvIcon,
  ],
  templateUrl: './side-menu.html',
  styleUrl: './side-menu.css',
  host: { '(document:focusout)': 'rememberFocus($event)' },
})
export class SideMenuComponent {
  /** The id of the element that makes room for the menu. */
  readonly contentId = input.required<string>();
  /** Whether it can be drawn in from the edge of the screen. */
  readonly isReachable = input(true);

  private readonly nav = inject(PageStack);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly menuContent = viewChild.required(IonContent);

  protected readonly mainMenuCfg = mainMenuCfg;

  private lastFocused: HTMLElement | undefined;

  constructor() {
    inject(RootNavigation).resetMenuScroll = () => void this.menuContent().scrollToTop();
  }

  protected close(): void {
    void menuController.close();
  }

  /** The framework takes the focus away before it tells that the menu opens. */
  protected rememberFocus({ target }: FocusEvent): void {
    if (target instanceof HTMLElement && !this.host.contains(target)) this.lastFocused = target;
  }

  protected takeFocus(): void {
    this.host.querySelector('button')?.focus();
  }

  /** To what opened the menu, or into the page that was chosen. */
  protected giveFocusBack(): void {
    const page = this.nav.active();
    if (!page) return;
    if (this.lastFocused && page.element?.contains(this.lastFocused)) this.lastFocused.focus({ preventScroll: true });
    else void moveFocus(page);
  }
}
