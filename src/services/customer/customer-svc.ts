import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { ApplyCustomerPromotionBody, TrackingCustomerPromotionBody } from '~/models/api/customer-messages';
import type { ApiAnswer, ApiEnvelope } from '~/models/api/envelope';
import type { ErrorApi } from '~/models/api/error-api';
import type { Agent, AvailablePromotion, PromotionType } from '~/models/customer/agent';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SessionApiBase } from '~/services/api/session-api-base';

const { customer } = ENV.api;

/** The client of the customer manager. */
@Injectable({ providedIn: 'root' })
export class CustomerSvc extends SessionApiBase {
  getCustomerInSession(): Agent | null {
    return this.auth.currentInfo.Agent;
  }

  /** The promotions made for the customer, of all types unless some are given. */
  getAvailablePromotions(types: readonly PromotionType[] | null = null): AvailablePromotion[] {
    const promotions = this.getCustomerInSession()?.AvailablePromotions ?? [];
    return types?.length ? promotions.filter(({ PromotionType }) => types.includes(PromotionType)) : promotions;
  }

  /** Any answer means that the booking in the session has the promotion. A failure comes as a value. */
  applyCustomerPromotion(promotionId: string): Observable<ApiAnswer | ErrorApi> {
    return this.post<ApplyCustomerPromotionBody, ApiAnswer>(
      customer.applyCustomerPromotion,
      () => ({ PromotionId: promotionId, ...this.envelope() }),
      { timeoutRetries: 1 },
    ).pipe(this.failureAsValue());
  }

  trackingCustomerPromotion(
    tracking: Omit<TrackingCustomerPromotionBody, keyof ApiEnvelope>,
    options: ApiCallOptions = {},
  ): Observable<ApiAnswer> {
    return this.post<TrackingCustomerPromotionBody, ApiAnswer>(
      customer.trackingCustomerPromotion,
      () => ({ ...this.envelope(), ...tracking }),
      { timeoutRetries: 1, ...options },
    );
  }
}
