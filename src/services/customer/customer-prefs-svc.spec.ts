import { TestBed } from '@angular/core/testing';
import { PaymentCategory } from '~/models/booking/payment/payment-enums';
import { Agent } from '~/models/customer/agent';
import type { Fop } from '~/models/customer/fop';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { CustomerPrefsSvc } from './customer-prefs-svc';

describe('CustomerPrefsSvc', () => {
  const fop = (FopId: number, PaymentMethodeType = 'ExternalAccount') => ({ FopId, PaymentMethodeType }) as Fop;
  const ticket = { pnr: 'ABC123', name: 'Ada', surname: 'Rossi' };

  it('loses no change when several are saved at once', async () => {
    const prefs = TestBed.inject(CustomerPrefsSvc);
    const customer = new Agent({ CustomerId: '12', FopList: [fop(3, 'PrePaid'), fop(7), fop(9)] });
    await Promise.all([
      prefs.saveFopByCustomer(customer),
      prefs.saveTicketsByCustomer('guest', [ticket]),
      prefs.saveTicketsByCustomer('12', [ticket]),
      prefs.savePaymentCtgByCustomer('guest', PaymentCategory.Paypal),
    ]);

    expect(await prefs.findByCustomerId('12')).toEqual({
      customerId: '12',
      fopId: 7,
      paymentCategory: null,
      tickets: [ticket],
    });
    expect(await prefs.findByCustomerId('guest')).toMatchObject({ paymentCategory: 'Paypal', tickets: [ticket] });
    expect(await prefs.findByCustomerId(12)).toBeNull();

    expect(await prefs.findPaymentCtgByCustomer('12')).toBe(PaymentCategory.CreditCard);
    expect((await prefs.findFopByCustomer(customer))?.FopId).toBe(7);
    const withoutThatCard = new Agent({ CustomerId: '12', FopList: [fop(3), fop(9)] });
    expect((await prefs.findFopByCustomer(withoutThatCard))?.FopId).toBe(3);
  });

  it('begins anew where the device holds something else', async () => {
    await TestBed.inject(KeyValueStore).set(StorageKey.CustomerPreferences, { '12': [ticket] });
    const prefs = TestBed.inject(CustomerPrefsSvc);
    await prefs.saveTicketsByCustomer('12', [ticket]);
    expect(await prefs.findTicketPrefByCustomer('12')).toEqual([ticket]);
  });
});
