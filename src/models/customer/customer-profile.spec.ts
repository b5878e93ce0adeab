import { CustomerProfile } from './customer-profile';

describe('CustomerProfile', () => {
  it('has one empty address unless the record brings its own', () => {
    expect(new CustomerProfile({ Name: 'Ada' })).toMatchObject({ Name: 'Ada', Gender: 0, Address: [{ Province: -1 }] });
  });

  it('has a text where the operator knows no name', () => {
    const record = { Name: null, SurnameLegalName: null, Email: null } as unknown as Partial<CustomerProfile>;
    expect(new CustomerProfile(record)).toMatchObject({ Name: '', SurnameLegalName: '', Email: '' });
  });

  it('loses exactly the dashes that stand for nothing, and leaves the given profile as it is', () => {
    const [address] = new CustomerProfile().Address;
    const profile = new CustomerProfile({ Address: [{ ...address, City: '-', StreetName: '--', ZipCode: ' - ' }] });
    const clean = CustomerProfile.CleanAddressData(profile);
    expect(clean?.Address).toEqual([{ ...address, City: '', StreetName: '--', ZipCode: ' - ' }]);
    expect(profile.Address[0].City).toBe('-');
    expect(CustomerProfile.CleanAddressData(null)).toBeNull();
  });
});
