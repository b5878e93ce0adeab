import { Component, inject, input, signal } from '@angular/core';
import type { Subscription } from 'rxjs';
import { forkJoin, timer } from 'rxjs';
import type { EntryStatus } from '~/components/ui/entry-view/entry-view';
import { EntryView } from '~/components/ui/entry-view/entry-view';
import { ScreenName } from '~/models/analytics/screen-name';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import { UrlHelper } from '~/models/common/url-helper';
import type { Ticket } from '~/models/ticket/ticket';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { NavPages } from '~/models/ui/nav-pages';
import { TicketLookup } from '~/services/ticket/ticket-lookup';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { PageLoader } from '~/services/ui/navigation/page-loader';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    TicketLoaderExtPage: DeepLinkPageParams;
  }
}

interface LinkedTicket {
  readonly pnr: string;
  /** Of somebody who travels. */
  readonly name: string;
  readonly surname: string;
  /** What the ticket page does at once, a `DeepLinkCustomAction`. */
  readonly customAction: string | null;
}

const MINIMUM_WAIT_MSEC = 250;
const RETRY_WAIT_MSEC = 2000;
const NOT_FOUND = 'TICKET.ALERTS.1002.message';
const RETRIEVE_FAILED = 'TICKET.ALERTS.RETRIEVE_FAILED.message';

/** Opens the ticket that a link names. */
@Component({
  selector: 'page-ticket-loader-ext',
  imports: [EntryView],
  template: `
    <entry-view
      loadingKey="TICKET.RETRIEVE_FROM_DLINK"
      [status]="viewStatus()"
      [pnr]="requestData()?.pnr"
      [warningKeys]="warningKeys()"
      [canRetry]="canRetryOnError()"
      (retry)="restartProcedure()"
      (home)="redirectToHome()"
    />
  `,
})
export class TicketLoaderExtPage extends TraceablePage {
  override readonly screenName = ScreenName.TicketLoaderExt;

  readonly params = input<Partial<DeepLinkPageParams>>({});

  private readonly lookup = inject(TicketLookup);
  private readonly navigationHelper = inject(NavigationHelper);

  protected readonly requestData = signal<LinkedTicket | null>(null);
  protected readonly viewStatus = signal<EntryStatus>('loading');
  protected readonly warningKeys = signal<readonly string[]>([]);
  protected readonly canRetryOnError = signal(false);

  private reading: Subscription | undefined;

  constructor() {
    super();
    inject(PageLoader).prepare(NavPages.TICKET);
  }

  ionViewWillEnter(): void {
    const ticket = this.applyDeeplinkParams(this.params().deeplinkParams);
    this.requestData.set(ticket);
    if (ticket) this.retrieveTicket(ticket);
    else this.viewStatus.set('warning');
  }

  /** A ticket that comes too late does not take the place of another page. */
  ionViewWillLeave(): void {
    this.reading?.unsubscribe();
  }

  protected restartProcedure(): void {
    const ticket = this.requestData();
    if (ticket) this.retrieveTicket(ticket, RETRY_WAIT_MSEC);
  }

  protected redirectToHome(): void {
    void this.navigationHelper.resetToHomePage();
  }

  private retrieveTicket(linked: LinkedTicket, minimumWaitMSec = MINIMUM_WAIT_MSEC): void {
    const { pnr, name, surname } = linked;
    this.viewStatus.set('loading');
    this.reading?.unsubscribe();
    this.reading = forkJoin([this.lookup.find(pnr, name, surname), timer(minimumWaitMSec)]).subscribe(([ticket]) => {
      if (ticket instanceof ErrorApi) this.warn(ticket);
      else this.showTicket(ticket, linked);
    });
  }

  /** A ticket without journeys has no page of its own. Either way nobody comes back to this one. */
  private showTicket(ticket: Ticket, { customAction }: LinkedTicket): void {
    void (ticket.isDeleted
      ? this.navigationHelper.resetToMyTickets({ inactiveTickets: [{ ticket }] })
      : this.navigationHelper.resetToTicket({ model: ticket, customAction }));
  }

  private warn({ code, isServerSide }: ErrorApi): void {
    const isFound = code !== ErrorCode.BookingNotFound;
    this.warningKeys.set([isFound ? RETRIEVE_FAILED : NOT_FOUND]);
    // A booking that the app can't show stays one.
    this.canRetryOnError.set(isFound || isServerSide);
    this.viewStatus.set('warning');
  }

  private applyDeeplinkParams(items: DeepLinkPageParams['deeplinkParams'] = []): LinkedTicket | null {
    const pnr = UrlHelper.GetValueByType(DeepLinkParam.Pnr, items);
    const name = UrlHelper.GetValueByType(DeepLinkParam.Firstname, items);
    const surname = UrlHelper.GetValueByType(DeepLinkParam.Lastname, items);
    const customAction = UrlHelper.GetValueByType(DeepLinkParam.CustomAction, items);
    return pnr && name && surname ? { pnr, name, surname, customAction } : null;
  }
}
