import { Injectable } from '@angular/core';
import { catchError, concatMap, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type {
  ApplyCustomerPromotionBody,
  CustomerWriteAnswer,
  GetCustomerContactsAnswer,
  GetLoyaltyPointsAnswer,
  GetLoyaltyPointsBody,
  RetrieveFopAnswer,
  TrackingCustomerPromotionBody,
  TrackingUpgradeBody,
  UpsertCustomerAnswer,
  UpsertCustomerBody,
  UpsertCustomerContactsBody,
  UpsertFopBody,
} from '~/models/api/customer-messages';
import type { ApiAnswer, ApiEnvelope } from '~/models/api/envelope';
import type { ErrorApi } from '~/models/api/error-api';
import type { AvailablePromotion, PromotionType } from '~/models/customer/agent';
import { Agent } from '~/models/customer/agent';
import { addNewContacts, readContact, sortByName, writeContact } from '~/models/customer/address-book';
import type { CustomerContact } from '~/models/customer/customer-contact';
import type { CustomerUpsertRequest } from '~/models/customer/customer-upsert-request';
import type { FopRequest } from '~/models/customer/fop-request';
import { composeCustomer } from '~/models/customer/compose-customer';
import type { LoyaltyPointsRequest } from '~/models/loyalty/loyalty-points-request';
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

  /** A failure comes as a value. */
  getLoyaltyPoints(
    request: LoyaltyPointsRequest,
    options?: ApiCallOptions,
  ): Observable<GetLoyaltyPointsAnswer | ErrorApi> {
    return this.post<GetLoyaltyPointsBody, GetLoyaltyPointsAnswer>(
      customer.getLoyaltyPoints,
      () => ({ ...this.envelope(), ...request.toPlainObj() }),
      options,
    ).pipe(this.relogin(1), this.failureAsValue());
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

  /** Never fails: tells whether the operator has heard of it. */
  trackingUpgrade(
    tracking: Omit<TrackingUpgradeBody, keyof ApiEnvelope>,
    options: ApiCallOptions = {},
  ): Observable<ApiAnswer | false> {
    return this.post<TrackingUpgradeBody, ApiAnswer>(
      customer.trackingUpgrade,
      () => ({ ...this.envelope(), ...tracking }),
      { timeoutRetries: 1, ...options },
    ).pipe(catchError(() => of(false as const)));
  }

  /**
   * Registers a customer or changes the one who is logged in. With `useMainSession` false the booking that the app's own
   * session holds stays as it is. A failure comes as a value.
   */
  upsertCustomer(
    request: CustomerUpsertRequest,
    { useMainSession = true, ...options }: ApiCallOptions = {},
  ): Observable<UpsertCustomerAnswer | ErrorApi> {
    return this.inSession(useMainSession, (envelope) =>
      this.post<UpsertCustomerBody, UpsertCustomerAnswer>(
        customer.upsertCustomer,
        () => composeCustomer(request, envelope, this.getCustomerInSession()?.CustomerId),
        { timeoutMSec: 60_000, ...options },
      ),
    ).pipe(this.relogin(1, useMainSession), this.failureAsValue());
  }

  // Saved payment methods

  /** A failure comes as a value. */
  upsertFop(request: FopRequest, options?: ApiCallOptions): Observable<CustomerWriteAnswer | ErrorApi> {
    return this.post<UpsertFopBody, CustomerWriteAnswer>(
      customer.upsertFop,
      () => ({ ...this.envelope(), ...request.toPlainObj() }),
      options,
    ).pipe(this.relogin(1), this.failureAsValue());
  }

  /** The customer in the session then has them, too. A failure comes as a value. */
  retrieveFop(options?: ApiCallOptions): Observable<RetrieveFopAnswer | ErrorApi> {
    return this.post<ApiEnvelope, RetrieveFopAnswer>(customer.retrieveFop, () => this.envelope(), options).pipe(
      this.relogin(1),
      concatMap(async (answer) => {
        const agent = this.getCustomerInSession();
        if (agent) await this.auth.updateCustomer(new Agent({ ...agent, FopList: answer.FopList ?? [] }));
        return answer;
      }),
      this.failureAsValue(),
    );
  }

  // The address book

  getCustomerContacts(options?: ApiCallOptions): Observable<CustomerContact[]> {
    return this.post<ApiEnvelope, GetCustomerContactsAnswer>(
      customer.getCustomerContacts,
      () => this.envelope(),
      options,
    ).pipe(map(({ Contacts }) => sortByName((Contacts ?? []).map(readContact))));
  }

  /** Takes the whole book. */
  upsertCustomerContacts(
    contacts: readonly CustomerContact[],
    options?: ApiCallOptions,
  ): Observable<CustomerWriteAnswer> {
    return this.post<UpsertCustomerContactsBody, CustomerWriteAnswer>(
      customer.upsertCustomerContacts,
      () => ({ ...this.envelope(), Contacts: contacts.map(writeContact) }),
      options,
    );
  }

  /** Adds those whose names are not in the book yet. A failure comes as a value. */
  upsertContactsByKey(contacts: readonly CustomerContact[]): Observable<CustomerWriteAnswer | ErrorApi> {
    return this.getCustomerContacts().pipe(
      switchMap((book) => this.upsertCustomerContacts(addNewContacts(book, contacts))),
      this.failureAsValue(),
    );
  }
}
