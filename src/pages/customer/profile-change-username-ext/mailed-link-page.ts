import { Directive, inject, input, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { forkJoin, Subscription, timer } from 'rxjs';
import type { EntryStatus } from '~/components/ui/entry-view/entry-view';
import { UrlHelper } from '~/models/common/url-helper';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

const MINIMUM_WAIT_MSEC = 1000;

/**
 * A page that a link in a mail to a customer opens. The link holds a token, and the back end knows what the customer has
 * asked for with it. Good news takes a moment, so that it can be seen what happens; a failure shows at once.
 */
@Directive()
export abstract class MailedLinkPage<Answer> extends TraceablePage {
  override readonly analyticsCfg = { disableScreenAutoTracking: true };

  readonly params = input<Partial<DeepLinkPageParams>>({});

  protected readonly customerSvc = inject(CustomerSvc);
  protected readonly navigationHelper = inject(NavigationHelper);

  protected readonly viewStatus = signal<EntryStatus>('loading');
  /** Ends when the page is left, with all that runs in it. */
  protected visit = new Subscription();

  protected abstract readToken(token: string): Observable<Answer>;
  protected abstract goOn(answer: Answer, token: string): void;

  ionViewWillEnter(): void {
    this.ionViewWillLeave();
    this.visit = new Subscription();
    const token = this.applyDeeplinkParams();
    if (token) this.retrieveDecrypted(token, MINIMUM_WAIT_MSEC);
    else this.setWarningState();
  }

  ionViewWillLeave(): void {
    this.visit.unsubscribe();
  }

  protected setWarningState(): void {
    this.viewStatus.set('warning');
  }

  protected redirectToHome(): void {
    void this.navigationHelper.resetToHomePage();
  }

  private applyDeeplinkParams(): string | null {
    return UrlHelper.GetValueByType(DeepLinkParam.Token, this.params().deeplinkParams ?? []);
  }

  private retrieveDecrypted(token: string, minimumWaitMSec: number): void {
    this.viewStatus.set('loading');
    this.visit.add(
      forkJoin([this.readToken(token), timer(minimumWaitMSec)]).subscribe({
        next: ([answer]) => this.goOn(answer, token),
        error: () => this.setWarningState(),
      }),
    );
  }
}
