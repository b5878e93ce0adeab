import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { RoutePnlComponent } from '~/components/booking/route-panel/route-panel';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { MassiveCommunicationBannerComponent } from '~/components/editorial/massive-communication-banner';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvIcon } from '~/components/ui/tv-icon';
import { ScreenName } from '~/models/analytics/screen-name';
import { BookingIdentity, Currency, SessionIntent } from '~/models/booking/booking-identity';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { StoreHelper } from '~/services/booking/store-helper';
import { PageStack } from '~/services/ui/page-stack';
import { TraceablePage } from '~/services/ui/traceable-page';
import { ResetSearchPanelData } from '~/store/booking/booking-actions';
import { HomeShortcuts } from './home-shortcuts';

/** Where the app starts, and where every way back ends: one step from here a journey can be searched. */
@Component({
  selector: 'page-home',
  imports: [
    HomeShortcuts,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    LoginNotifierComponent,
    MassiveCommunicationBannerComponent,
    MessageNotifierComponent,
    RoutePnlComponent,
    SentenceCasePipe,
    TranslatePipe,
    TvIcon,
  ],
  templateUrl: './home.html',
  styleUrl: './home.css',
})
export class HomePage extends TraceablePage {
  override readonly screenName = ScreenName.Home;

  protected readonly navPages = NavPages;
  protected readonly nav = inject(PageStack);
  private readonly stateHelper = inject(StoreHelper);

  /** Whoever comes here begins anew, whatever was being searched or bought. */
  ionViewWillEnter(): void {
    const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });
    this.stateHelper.setBookingIdentity(identity, false, [ResetSearchPanelData()]);
  }
}
