import { concatMap, defer, lastValueFrom, map, of, switchMap } from 'rxjs';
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
import { TaskQueue } from '~/models/common/task-queue';
import { addNewContacts, readContact, sortByName, writeContact } from '~/models/customer/address-book';
import { Agent } from '~/models/customer/agent';
import type { CustomerContact } from '~/models/customer/customer-contact';
import type { FopRequest } from '~/models/customer/fop-request';
import type { InvoiceProfile } from '~/models/shop/invoice-profile';
import { createUpsertInvoiceProfileApiReq, readInvoiceProfile } from '~/models/shop/invoice-profile-message';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { CustomerCalls } from './customer-calls';

const { customer } = ENV.api;

/** The part of `CustomerSvc` for what customers keep for later purchases: invoice profiles, payment methods, companions. */
export abstract class CustomerLists extends CustomerCalls {
  /** Whoever reads the list during a save would send the old one back with the next change. */
  private readonly invoiceProfileSaves = new TaskQueue();

  // Invoice profiles

  retrieveInvoiceProfile(options?: ApiCallOptions): Observable<InvoiceProfile[]> {
    return defer(() =>
      this.auth.isAnonymousUser()
        ? of<RetrieveInvoiceProfileAnswer>({})
        : defer(() => this.invoiceProfileSaves.add(() => Promise.resolve())).pipe(
            switchMap(() =>
              this.postInSession<ApiEnvelope, RetrieveInvoiceProfileAnswer>(
                customer.retrieveInvoiceProfile,
                () => this.envelope(),
                options,
              ),
            ),
          ),
    ).pipe(map(({ InvoiceProfile }) => (InvoiceProfile ?? []).map(readInvoiceProfile)));
  }

  /** Takes the whole list. Runs to its end, whether or not anybody listens. */
  upsertInvoiceProfile(profiles: readonly InvoiceProfile[], options?: ApiCallOptions): Observable<CustomerWriteAnswer> {
    const save = this.postInSession<UpsertInvoiceProfileBody, CustomerWriteAnswer>(
      customer.upsertInvoiceProfile,
      () => createUpsertInvoiceProfileApiReq(profiles, this.envelope()),
      options,
    );
    return defer(() => this.invoiceProfileSaves.add(() => lastValueFrom(save)));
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
      const isOwn = this.watchCustomer();
      return this.post<ApiEnvelope, RetrieveFopAnswer>(customer.retrieveFop, () => this.envelope(), options).pipe(
        this.relogin(1),
        concatMap(async (answer) => {
          const agent = this.getCustomerInSession();
          if (agent && isOwn()) await this.auth.updateCustomer(new Agent({ ...agent, FopList: answer.FopList ?? [] }));
          return answer;
        }),
        this.failureAsValue(),
      );
    });
  }

  // The address book

  getCustomerContacts(options?: ApiCallOptions): Observable<CustomerContact[]> {
    return this.postInSession<ApiEnvelope, GetCustomerContactsAnswer>(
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
    return this.postInSession<UpsertCustomerContactsBody, CustomerWriteAnswer>(
      customer.upsertCustomerContacts,
      () => ({ ...this.envelope(), Contacts: contacts.map(writeContact) }),
      options,
    );
  }

  /** Adds those whose names are not in the book yet. A failure comes as a value. */
  upsertContactsByKey(contacts: readonly CustomerContact[]): Observable<CustomerWriteAnswer | ErrorApi> {
    return defer(() => {
      const isOwn = this.watchCustomer();
      return this.getCustomerContacts().pipe(
        switchMap((book) =>
          isOwn() ? this.upsertCustomerContacts(addNewContacts(book, contacts)) : of({ AcquiredRequest: false }),
        ),
        this.failureAsValue(),
      );
    });
  }
}
