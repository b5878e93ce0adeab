import { inject, Injectable } from '@angular/core';
import { PaymentCategory, PaymentType } from '~/models/booking/payment/payment-enums';
import type { Agent } from '~/models/customer/agent';
import type { CustomerPreference, RememberedTicket } from '~/models/customer/customer-preference';
import type { Fop } from '~/models/customer/fop';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { TaskQueue } from '~/models/common/task-queue';

type CustomerId = CustomerPreference['customerId'];

const NO_FOP = -1;

/** What the device remembers about each customer who has used it. */
@Injectable({ providedIn: 'root' })
export class CustomerPrefsSvc {
  private readonly storage = inject(KeyValueStore);
  /** Each save writes the preferences of all customers: one at a time, or it would undo the one before. */
  private readonly saves = new TaskQueue();

  async findByCustomerId(customerId: CustomerId): Promise<CustomerPreference | null> {
    return (await this.readAll()).find((preference) => preference.customerId === customerId) ?? null;
  }

  /** Customers who have a saved card and never chose a category prefer to pay by card. */
  async findPaymentCtgByCustomer(customerId: CustomerId): Promise<PaymentCategory | null> {
    const preference = await this.findByCustomerId(customerId);
    if (!preference) return null;
    return preference.paymentCategory ?? (preference.fopId === NO_FOP ? null : PaymentCategory.CreditCard);
  }

  async findTicketPrefByCustomer(customerId: CustomerId): Promise<RememberedTicket[]> {
    return (await this.findByCustomerId(customerId))?.tickets ?? [];
  }

  /** The remembered payment method, or the first saved one when that is gone. */
  async findFopByCustomer({ CustomerId, FopList }: Agent): Promise<Fop | null> {
    const preference = await this.findByCustomerId(CustomerId);
    return FopList.find((fop) => fop.FopId === preference?.fopId) ?? FopList[0] ?? null;
  }

  /** Remembers the customer's first saved card. */
  async saveFopByCustomer(customer: Agent | null): Promise<void> {
    if (!customer) return;
    const card = customer.FopList.find((fop) => fop.PaymentMethodeType === PaymentType.ExternalAccount);
    await this.saveByCustomer(customer.CustomerId, { fopId: card?.FopId ?? NO_FOP });
  }

  saveTicketsByCustomer(customerId: CustomerId, tickets: RememberedTicket[]): Promise<void> {
    return this.saveByCustomer(customerId, { tickets });
  }

  savePaymentCtgByCustomer(customerId: CustomerId, paymentCategory: PaymentCategory | null): Promise<void> {
    return this.saveByCustomer(customerId, { paymentCategory });
  }

  saveByCustomer(customerId: CustomerId, fields: Partial<CustomerPreference>): Promise<void> {
    return this.saves.add(async () => {
      const all = await this.readAll();
      const isKnown = all.some((preference) => preference.customerId === customerId);
      const saved = isKnown
        ? all.map((preference) => (preference.customerId === customerId ? { ...preference, ...fields } : preference))
        : [...all, { customerId, fopId: NO_FOP, paymentCategory: null, tickets: [], ...fields }];
      await this.storage.set(StorageKey.CustomerPreferences, saved);
    });
  }

  private async readAll(): Promise<CustomerPreference[]> {
    const stored = await this.storage.get<CustomerPreference[]>(StorageKey.CustomerPreferences);
    return Array.isArray(stored) ? stored.filter(Boolean) : [];
  }
}
