import { DateHelper } from '~/models/common/date-helper';
import { describeInEveryZone } from '~/testing/device-zone';
import { birthDays, findBirthDate, hasOtherConsents, readCustomer, withChanges, writeCustomer } from './customer-entry';
import { CustomerProfile, Gender } from './customer-profile';

describeInEveryZone('the entry of a customer', () => {
  // In Italy neither of the first two days began at midnight.
  it.each(['1970-05-31', '1975-06-01', '1980-03-05', '1999-12-31'])('keeps the birthday %s', (day) => {
    const DOB = DateHelper.DateToJsonItaly(DateHelper.FormatToDate(day, 'YYYY-MM-DD')!);
    const profile = new CustomerProfile({ DOB });
    const entry = readCustomer(profile, false);
    expect(entry.birthDate?.toISOString()).toBe(`${day}T00:00:00.000Z`);
    expect(DateHelper.DateToJsonItaly(writeCustomer(entry, profile).birthDate!)).toBe(DOB);
  });

  it('knows who is old enough today in Italy', () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2028-02-28T23:30:00Z') });
    expect(birthDays()).toEqual({ first: new Date('1918-02-28'), last: new Date('2010-02-28') });
    vi.useRealTimers();
  });
});

describe('the entry of a customer', () => {
  const [noAddress] = new CustomerProfile().Address;

  it('gives back what it was made from, zeros too', () => {
    const address = { ...noAddress, Province: 0, Nation: 0, StreetType: 0, City: 'Torino' };
    const profile = new CustomerProfile({ Gender: Gender.Male, Address: [address] });
    const entry = readCustomer(profile, false);
    expect(entry).toMatchObject({ gender: '0', province: '0', nation: '0', streetType: '0' });
    expect(writeCustomer(entry, profile)).toMatchObject({
      ...{ gender: Gender.Male, province: 0, nation: 0, streetType: 0, city: 'Torino' },
      ...{ streetName: '-', houseNumber: '-', zipCode: '-', consensus_program: true },
    });
  });

  it('becomes the record once it is saved', () => {
    const profile = new CustomerProfile({ Name: 'Ada', Address: [noAddress] });
    const entry = {
      ...readCustomer(profile, false),
      ...{ gender: '1', birthDate: new Date('1980-03-05'), phone_mobile: '+39333123456' },
      ...{ streetType: '3', streetName: 'Manzoni', city: 'Torino', zipCode: '10121', nation: '1', province: '0' },
      ...{ consensus_kdr: true, consensus_partner: true },
    };
    expect(readCustomer(withChanges(profile, writeCustomer(entry, profile)), false)).toEqual(entry);
  });

  it('tells the operator what there is not', () => {
    // The operator's way to say that there is no date.
    const profile = new CustomerProfile({ Address: [], DOB: '/Date(-62135596800000+0000)/' });
    const entry = readCustomer(profile, true);
    expect([findBirthDate(profile), entry.streetName, entry.zipCode]).toEqual([null, '', '']);
    expect(writeCustomer(entry, profile)).toMatchObject({
      ...{ gender: null, birthDate: null, province: -1, nation: 0, streetType: 0, city: '-' },
    });
  });

  it.each(['consensus_kdr', 'consensus_partner', 'consensus_profiling'])('notices another %s', (consent) => {
    const profile = new CustomerProfile();
    const sent = writeCustomer(readCustomer(profile, false), profile);
    expect([hasOtherConsents(sent, profile), hasOtherConsents({ ...sent, [consent]: true }, profile)]).toEqual([
      false,
      true,
    ]);
  });
});
