import { PersonType } from './invoice-profile';
import { InvoiceRequest } from './invoice-request';

it('asks for an invoice with what the profile has, and nothing else', () => {
  const request = new InvoiceRequest();
  request.compose({
    personType: PersonType.Legal,
    surnameLegalName: 'Rossi S.r.l.',
    partitaIva: '01234567890',
    fiscalCode: '',
    recipientCode: 'ab12cd3',
    email: 'a@example.com',
    nation: 1,
    city: 'Roma',
    province: '58',
    streetType: '2',
    streetName: 'Appia',
    houseNumber: '7/b',
    zipCode: 184 as unknown as string,
    flagOnlus: false,
  });
  expect(JSON.parse(JSON.stringify(request))).toEqual({
    CustomerId: '',
    SurnameLegalName: 'Rossi S.r.l.',
    PartitaIva: '01234567890',
    FiscalCode: null,
    RecipientCode: 'AB12CD3',
    Email: 'a@example.com',
    Address: {
      Nation: 1,
      City: 'Roma',
      Province: '58',
      StreetType: '2',
      StreetName: 'Appia',
      HouseNumber: '7/b',
      ZipCode: '184',
    },
    PersonType: PersonType.Legal,
    FlagOnlus: false,
  });
});
