import { AppGlobals } from '~/config/app-globals';
import { Agent } from '~/models/customer/agent';
import { AssetSearchRequest, AssetStatus } from './asset-search-request';

const agent = new Agent({ CustomerId: 'C7', CorporateInfo: { IdPartner: 'P3', VatNumber: '01' } });
const logged = { currentInfo: { Agent: agent }, isCustomerLogged: () => true };
const guest = { currentInfo: { Agent: null }, isCustomerLogged: () => false };
const asCustomer = (id: string) => ({ CustomerIdBuyer: id, CustomerIdHolder: id });
const asPartner = (id: string) => ({ PartnerIdHolder: id, PartnerIdBuyer: id });

const find = (...args: Parameters<AssetSearchRequest['createForSingleAsset']>) => {
  const request = new AssetSearchRequest();
  request.createForSingleAsset(...args);
  return request.toPlainObj();
};

describe('AssetSearchRequest', () => {
  it.each<[string, Parameters<AssetSearchRequest['createForSingleAsset']>, object | null, object | null]>([
    ['the customer', [logged, 'A1'], asCustomer('C7'), null],
    ['an e-mail address', [logged, 'A1', 'a@b.it'], { Email: 'a@b.it' }, null],
    ['a business', [logged, 'A1', 'a@b.it', null, 'P9'], {}, { PartnerIdHolder: 'P9' }],
    ['a VAT number', [logged, 'A1', null, 12345], asCustomer(''), { PartitaIva: '12345' }],
    ['its number alone', [guest, 'A1'], {}, null],
  ])('finds one pack by %s', (_, args, Customer, Partner) => {
    expect(find(...args)).toEqual({ Customer, Partner, Asset: { AssetID: 'A1', Type: 0 }, PagingControl: null });
  });

  it('finds the packs of a customer or, in the corporate edition, of the business', () => {
    expect(new AssetSearchRequest().create(agent, AssetStatus.Inactive)).toMatchObject({
      Customer: asCustomer('C7'),
      Asset: { Type: 0, Status: 1 },
    });
    expect(new AssetSearchRequest().create(null)).toMatchObject({ Customer: asCustomer(''), Asset: { Type: 0 } });
    const { DOMAIN } = AppGlobals;
    Object.assign(AppGlobals, { DOMAIN: 'EXT' });
    try {
      expect(new AssetSearchRequest().create(agent)).toMatchObject({ Customer: null, Partner: asPartner('P3') });
      expect(find(guest, 'A1', 'a@b.it')).toMatchObject({ Customer: null, Partner: asPartner('') });
    } finally {
      Object.assign(AppGlobals, { DOMAIN });
    }
  });
});
