import { Injectable } from '@angular/core';
import { concatMap, defer, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type {
  CustomerWriteAnswer,
  GetCustomerContactsAnswer,
  RetrieveFopAnswer,
  RetrieveInvoiceProfileAnswer,
  UpsertCustomerContactsBody,
  UpsertFopBody,
  UpsertInvoiceProfileBody,
} from '~/models/api/customer-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import type { ErrorApi } from '~/models/api/error-api';
import { addNewContacts, readContact, sortByName, writeContact } from '~/models/customer/address-book';
import { Agent } from '~/models/customer/agent';
import type { CustomerContact } from '~/models/customer/customer-contact';
import type { FopRequest } from '~/models/customer/fop-request';
import type { InvoiceProfile } from '~/models/shop/invoice-profile';
import { createUpsertInvoiceProfileApiReq, readInvoiceProfile } from '~/models/shop/invoice-profile-message';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { CustomerApiBase } from './customer-api-base';

const { customer } = ENV.api;

/** The client for what customers keep for later purchases: invoice profiles, payment methods, companions. */
@Injectable({ providedIn: 'root' })
export class CustomerLists extends CustomerApiBase {
  // Invoice profiles

  retrieveInvoiceProfile(options?: ApiCallOptions): Observable<InvoiceProfile[]> {
    return defer(() =>
      this.auth.isAnonymousUser()
        ? of<RetrieveInvoiceProfileAnswer>({})
        : this.calls.readWhole(
            this.postInSession<ApiEnvelope, RetrieveInvoiceProfileAnswer>(
              customer.retrieveInvoiceProfile,
              () => this.envelope(),
              options,
            ),
            options,
          ),
    ).pipe(map(({ InvoiceProfile }) => (InvoiceProfile ?? []).map(readInvoiceProfile)));
  }

  /** Takes the whole list. */
  upsertInvoiceProfile(profiles: readonly InvoiceProfile[], options?: ApiCallOptions): Observable<CustomerWriteAnswer> {
    const save = this.postInSession<UpsertInvoiceProfileBody, CustomerWriteAnswer>(
      customer.upsertInvoiceProfile,
      () => createUpsertInvoiceProfileApiReq(profiles, this.envelope()),
      options,
    );
    return this.calls.saveWhole(save, options);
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
    return defer(() => {
      const isOwn = this.calls.watchCustomer();
      return this.post<ApiEnvelope, RetrieveFopAnswer>(customer.retrieveFop, () => this.envelope(), options).pipe(
        this.relogin(1),
        concatMap(async (answer) => {
          const agent = this.auth.currentInfo.Agent;
          if (agent && isOwn()) await this.auth.updateCustomer(new Agent({ ...agent, FopList: answer.FopList ?? [] }));
          return answer;
        }),
        this.failureAsValue(),
      );
    });
  }

  // The address book

  getCustomerContacts(options?: ApiCallOptions): Observable<CustomerContact[]> {
    const book = this.postInSession<ApiEnvelope, GetCustomerContactsAnswer>(
      customer.getCustomerContacts,
      () => this.envelope(),
      options,
    );
    return this.calls
      .readWhole(book, options)
      .pipe(map(({ Contacts }) => sortByName((Contacts ?? []).map(readContact))));
  }

  /** Takes the whole book. */
  upsertCustomerContacts(
    contacts: readonly CustomerContact[],
    options?: ApiCallOptions,
  ): Observable<CustomerWriteAnswer> {
    const save = this.postInSession<UpsertCustomerContactsBody, CustomerWriteAnswer>(
      customer.upsertCustomerContacts,
      () => ({ ...this.envelope(), Contacts: contacts.map(writeContact) }),
      options,
    );
    return this.calls.saveWhole(save, options);
  }

  /** Adds those whose names are not in the book yet. A failure comes as a value. */
  upsertContactsByKey(contacts: readonly CustomerContact[]): Observable<CustomerWriteAnswer | ErrorApi> {
    return defer(() => {
      const isOwn = this.calls.watchCustomer();
      return this.getCustomerContacts().pipe(
        switchMap((book) =>
          isOwn() ? this.upsertCustomerContacts(addNewContacts(book, contacts)) : of({ AcquiredRequest: false }),
        ),
        this.failureAsValue(),
      );
    });
  }
}
