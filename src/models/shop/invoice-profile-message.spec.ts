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

it('A saved invoice profile whose address has no country keeps the rest of it', () => {
  const Address = { Nation: null, City: 'Roma', StreetName: 'Appia', ZipCode: '00179' };
  const profile = readInvoiceProfile({ SurnameLegalName: 'Rossi', Address } as unknown as InvoiceProfileMessage);
  const saved = createUpsertInvoiceProfileApiReq([profile], { Signature: '', SourceSystem: 3 });
  expect(saved.InvoiceProfile).toMatchObject([{ Address }]);
});
