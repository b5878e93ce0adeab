import { afterNextRender, Component, computed, ElementRef, inject, input, output, viewChildren } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { from, of } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvNotice } from '~/components/ui/tv-notice';
import { ConnectionType } from '~/models/reference/content/sea-connections';
import { Currency } from '~/models/common/currency';
import { DateHelper } from '~/models/common/date-helper';
import { Ticket } from '~/models/ticket/ticket';
import type { TicketActionPayload } from '~/models/ticket/ticket-action';
import type { TicketDisplayConfig } from '~/models/ticket/ticket-display-config';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { isCardRefunded, readCarnetRecap } from '~/models/ticket/ticket-recap';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AvailabilityReducer } from '~/services/booking/search/availability-reducer';
import { PlatformInfo } from '~/services/device/platform-info';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { VyxSeaConnectionsSvc } from '~/services/reference/content/vyx-sea-connections-svc';
import { VyxStationAccessFeeSvc } from '~/services/reference/content/vyx-station-access-fee-svc';
import { StandaloneSvc } from '~/services/ticket/standalone/standalone-svc';
import { WalletSvc } from '~/services/ticket/wallet-svc';
import { bringIntoView } from '~/services/ui/bring-into-view';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { Windows } from '~/services/ui/overlays/windows';
import { TicketAncillariesStandaloneComponent } from './ticket-ancillaries-standalone';
import { TicketJourneyView } from './ticket-journey';
import { TicketTotals } from './ticket-totals';

const { EditJourney, ChangeTime } = TicketOperation;

/**
 * A ticket in full, with a way to all that can still be done with it. The page does it: the body only asks first what
 * must be asked. What stands inside comes before the address to which the ticket was sent. With a newer reading of the
 * ticket all follows, and what the traveller has opened stays open.
 */
@Component({
  selector: 'ticket-body',
  imports: [
    IonButton,
    PriceTextPipe,
    SafeHtmlPipe,
    SentenceCasePipe,
    TicketAncillariesStandaloneComponent,
    TicketJourneyView,
    TicketTotals,
    TranslatePipe,
    TvIcon,
    TvNotice,
  ],
  templateUrl: './ticket-body.html',
  styleUrl: './ticket-body.css',
})
export class TicketBodyComponent {
  readonly model = input<Ticket | null>(null);
  /** Laid over those of a ticket that can be changed. */
  readonly configs = input<Partial<TicketDisplayConfig>>({});
  /** One window lists the passes of both journeys. */
  readonly opensPassSelector = input(false);
  readonly action = output<{ readonly payload: TicketActionPayload }>();

  private readonly availabilityReducer = inject(AvailabilityReducer);
  private readonly seaConnections = inject(VyxSeaConnectionsSvc);
  private readonly accessFees = inject(VyxStationAccessFeeSvc);
  private readonly settings = inject(SettingsSvc);
  private readonly standaloneSvc = inject(StandaloneSvc);
  private readonly navigationHelper = inject(NavigationHelper);
  private readonly windows = inject(Windows);
  private readonly platformInfo = inject(PlatformInfo);
  private readonly walletSvc = inject(WalletSvc);

  protected readonly actionType = TicketOperation;
  protected readonly euro = Currency.Euro;

  protected readonly config = computed(() => ({ ...Ticket.CONFIG_FOR_EDIT_INTENT, ...this.configs() }));
  protected readonly paymentRecap = computed(() => {
    const ticket = this.model();
    return ticket ? readCarnetRecap(ticket, this.config()) : [];
  });
  protected readonly isCardRefunded = computed(() => isCardRefunded(this.model() ?? new Ticket()));
  /** Where no journey shows its code, the ticket does. */
  protected readonly isCodeApart = computed(() => {
    const [ticket, { bigTotalOnTop, showAsTotalDeleted }] = [this.model(), this.config()];
    return !bigTotalOnTop && (showAsTotalDeleted || !!ticket?.isDeleted || !!ticket?.isTicketWithFareLock);
  });

  protected readonly seaSSRVModel = computed(() => {
    const ticket = this.model();
    const port = ticket?.seaConnSSRInfo;
    if (!port) return null;
    const isHydrofoil = port.connectionType === ConnectionType.Hydrofoil;
    return {
      isHydrofoil,
      imageEditTicket: this.seaConnections.parseTimetableImgUrl(port, this.settings.language()),
      amounts: ticket.getSeaConnSSRAmountTotalBySide(),
      extPartnerUrl: ticket.bookingRecord?.ExternalPartnerUrl ?? '',
      priceLabelKey: isHydrofoil ? 'BANNER_PRICE_HYDROFOIL' : 'BANNER_PRICE_FERRY',
    };
  });
  /** Towns that ask their visitors for a fee. */
  protected readonly accessFeeClaims = computed(
    () =>
      this.model()
        ?.getJourneys()
        .flatMap(({ arr }) => this.accessFees.getMessage(arr.code, this.settings.language()) ?? []) ?? [],
  );

  protected readonly isWalletSvcAvailable = toSignal(
    this.platformInfo.isDevice
      ? from(this.walletSvc.isAvailable(this.platformInfo.isIos).catch(() => false))
      : of(true),
    { initialValue: false },
  );

  private readonly dataForItineraries = computed(() =>
    this.availabilityReducer.createTicketView(this.model() ?? new Ticket()),
  );

  private readonly journeyViews = viewChildren<TicketJourneyView, ElementRef<HTMLElement>>(TicketJourneyView, {
    read: ElementRef,
  });

  constructor() {
    afterNextRender({ read: () => this.showNextCode() });
  }

  async dispatchAction(type: TicketOperation, journey: TicketJourney | null = null): Promise<void> {
    const checked = type === EditJourney && journey ? await this.checkEdit(journey) : type;
    if (checked) this.action.emit({ payload: { type: checked, journey } });
  }

  dispatchActionStandalone({ payload }: { readonly payload: { readonly type: TicketOperation } }): void {
    const ticket = this.model();
    if (!ticket) return;
    this.standaloneSvc.startFlow(payload.type, ticket, (result) => {
      if (result) this.action.emit({ payload: result });
    });
  }

  showItinerary({ key }: TicketJourney): void {
    const data = this.dataForItineraries().find(({ journeySellKey }) => journeySellKey === key);
    if (data) void this.windows.open('ItineraryModal', { data }, { cssClass: 'tv-modal-fit itinerary-modal' });
  }

  openHydrofoilModal(): void {
    const redirectUrl = this.seaSSRVModel()?.extPartnerUrl;
    const options = { backdropDismiss: false, cssClass: 'sea-connection-redirect-modal' };
    void this.windows.open('SeaConnectionRedirectContent', { redirectUrl }, options);
  }

  resetToHome(): void {
    void this.navigationHelper.resetToHomePage({}, { animated: true, direction: 'forward' });
  }

  /** On the way back, the code of the way back is the one to show at the gate. */
  private showNextCode(): void {
    const [, back] = this.journeyViews();
    const arrival = this.model()?.journeyOut?.arrTime;
    if (back && arrival && arrival < DateHelper.NowInItaly()) bringIntoView(back.nativeElement, back.nativeElement);
  }

  /** Whether only the time is to change, and what a boat asks for. Nothing when the traveller thinks better of it. */
  private async checkEdit({ key }: TicketJourney): Promise<TicketOperation | null> {
    const ticket = this.model();
    const side = ticket?.getJourneySideByKey(key);
    const type = side && ticket?.isChangeTimeEditEligible([side]) ? await this.chooseEdit() : EditJourney;
    const sea = this.seaSSRVModel();
    if (!type || !sea) return type;
    const window = await this.windows.open(
      'SeaConnectionRedirectContent',
      { isModify: true, hydrofoil: sea.isHydrofoil, imageEditTicket: sea.imageEditTicket },
      { backdropDismiss: false, cssClass: 'sea-connection-redirect-modal' },
    );
    return (await window.closed) === true ? type : null;
  }

  private async chooseEdit(): Promise<TicketOperation | null> {
    const options = { backdropDismiss: false, cssClass: 'tv-modal-fit edit-or-change-time-modal' };
    const window = await this.windows.open('EditOrChangeTimeModal', {}, options);
    const choice: unknown = await window.closed;
    return choice === EditJourney || choice === ChangeTime ? choice : null;
  }
}
