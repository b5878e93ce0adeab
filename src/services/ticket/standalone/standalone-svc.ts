import { inject, Injectable, signal } from '@angular/core';
import { catchError, defer, map, of } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import type { AuthInfo } from '~/models/customer/auth-info';
import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import { LoyaltyBenefitParser } from '~/models/loyalty/loyalty-benefit-parser';
import { LoyaltyPointsRequest } from '~/models/loyalty/loyalty-points-request';
import type { StandaloneAction } from '~/models/ticket/standalone/standalone-offers';
import type { StandaloneResponse } from '~/models/ticket/standalone/standalone-response';
import type { Ticket } from '~/models/ticket/ticket';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { AuthSvc } from '~/services/customer/auth-svc';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { Windows } from '~/services/ui/overlays/windows';

/** Gets nothing when the traveller has left without a choice. */
type Callback = (response: StandaloneResponse | undefined) => void;

/** What can be bought or changed on a ticket without a new search: who asks gets back what the traveller wants. */
@Injectable({ providedIn: 'root' })
export class StandaloneSvc {
  private readonly auth = inject(AuthSvc);
  private readonly customerSvc = inject(CustomerSvc);
  private readonly windows = inject(Windows);

  /** The customer's first benefit. What a ticket can use stands in its journeys. */
  readonly loyaltyBenefitData = signal<LoyaltyBenefit | null>(null);
  private loading?: Subscription;

  /** For each ticket that is shown. */
  initSession(): void {
    this.loading?.unsubscribe();
    this.loyaltyBenefitData.set(null);
    if (this.auth.isAnonymousUser()) return;
    this.loading = this.getAvailableBenefit().subscribe((benefit) => this.loyaltyBenefitData.set(benefit));
  }

  startFlow(operation: TicketOperation, ticket: Ticket, callback?: Callback): void {
    const journeys = ticket.getJourneys();
    switch (operation) {
      case TicketOperation.EditLounge:
      case TicketOperation.EditUpgrade:
        void this.showModal(operation, ticket, callback);
        break;
      case TicketOperation.EditSeats:
        callback?.({ type: operation, journey: journeys.find(({ allowChangeSeats }) => allowChangeSeats) });
        break;
      case TicketOperation.EditLeaveNow:
        callback?.({ type: operation, journey: journeys.find(({ allowLeaveNow }) => allowLeaveNow) });
        break;
    }
  }

  async showModal(action: StandaloneAction, ticket: Ticket, callback?: Callback): Promise<void> {
    const window = await this.windows.open(
      'AncillaryStandaloneModal',
      { action, ticket },
      { backdropDismiss: false, cssClass: 'tv-modal-fit ancillary-standalone-modal' },
    );
    callback?.(await window.closed);
  }

  /** Brings the customer's points up to date. When that fails, those known before count. */
  refreshAuthInfo(): Observable<AuthInfo> {
    return defer(() => (this.auth.isCustomerLogged() ? this.auth.login(null, false) : of(null))).pipe(
      map(() => this.auth.currentInfo),
    );
  }

  /** Never fails. */
  getAvailableBenefit(): Observable<LoyaltyBenefit | null> {
    return defer(() => {
      const customer = this.customerSvc.getCustomerInSession();
      if (!customer) return of(null);
      const request = new LoyaltyPointsRequest();
      request.compose(customer.CustomerId);
      return this.customerSvc.getLoyaltyPoints(request);
    }).pipe(
      map((answer) =>
        !answer || answer instanceof ErrorApi
          ? null
          : (LoyaltyBenefitParser.ParseData(answer.LoyaltyBenefits).at(0) ?? null),
      ),
      catchError(() => of(null)),
    );
  }
}
