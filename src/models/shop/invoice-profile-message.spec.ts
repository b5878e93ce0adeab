import type { InvoiceProfileMessage } from '~/models/api/customer-messages';
import { NO_INVOICE_DATA, toInvoiceEntry } from './invoice-entry';
import { readInvoiceProfile } from './invoice-profile-message';

it('A saved invoice profile without an address opens with an empty one', () => {
  const message = { SurnameLegalName: 'Rossi', Address: null } as InvoiceProfileMessage;
  expect(toInvoiceEntry(readInvoiceProfile(message))).toEqual({ ...NO_INVOICE_DATA, surnameLegalName: 'Rossi' });
});
