import type { InvoiceProfileMessage } from '~/models/api/customer-messages';
import { NO_INVOICE_DATA, toInvoiceEntry } from './invoice-entry';
import { createUpsertInvoiceProfileApiReq, readInvoiceProfile } from './invoice-profile-message';

it('A saved invoice profile without an address opens with an empty one, and is saved again as it was', () => {
  const message = { SurnameLegalName: 'Rossi', Address: null } as InvoiceProfileMessage;
  const profile = readInvoiceProfile(message);
  expect(toInvoiceEntry(profile)).toEqual({ ...NO_INVOICE_DATA, surnameLegalName: 'Rossi' });
  const saved = createUpsertInvoiceProfileApiReq([profile], { Signature: '', SourceSystem: 3 });
  expect(saved.InvoiceProfile).toMatchObject([message]);
});
