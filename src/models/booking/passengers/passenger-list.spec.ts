import { PaxType } from './pax-type';
import { completePassengers, forgetMadeUpNames, placeContacts, refill } from './passenger-list';
import type { Passenger } from './passengers';

const { Adult, Child, Infant } = PaxType;

const passenger = (name: string, paxType = Adult, more: Partial<Passenger> = {}): Passenger => ({
  ...{ name, surname: name && 'Rossi', email: '', phone: '', usercode: '', passengerNumber: 0 },
  paxType,
  ...more,
});
const ada = passenger('Ada', Adult, { email: 'ada@example.com', phone: '333123' });
const infant = passenger('', Infant, { passengerNumber: -1 });
const names = (passengers: readonly Passenger[]) => passengers.map(({ name, surname }) => `${name} ${surname}`.trim());

describe('the passengers of a booking', () => {
  it('are held under the name of the contact while the price is locked, which is forgotten afterwards', () => {
    const held = completePassengers([ada, passenger(''), passenger('Ugo'), passenger('', Child), infant], null);
    expect(names(held)).toEqual(['Ada Rossi', 'Ada Rossi A', 'Ugo Rossi', 'Ada Rossi B', '']);
    expect(held.map(({ email }) => email)).toEqual([...Array<string>(4).fill(ada.email), '']);
    expect(names(forgetMadeUpNames(held))).toEqual(['Ada Rossi', '', 'Ugo Rossi', '', '']);
  });

  it('on a staff offer all write to the employee, and get no made-up names', () => {
    const held = completePassengers([ada, passenger('')], 'staff@example.com');
    expect(held.map(({ name, email }) => [name, email])).toEqual([
      ['Ada', 'staff@example.com'],
      ['', 'staff@example.com'],
    ]);
  });

  it('keep what was typed when other people travel now', () => {
    const forms = [Adult, Adult, Child, Child].map((type, passengerNumber) => passenger('', type, { passengerNumber }));
    const next = refill(forms, [ada, passenger('Leo', Child), passenger('Ugo'), passenger('Eva')]);
    expect(names(next)).toEqual(['Ada Rossi', 'Ugo Rossi', 'Leo Rossi', '']);
    expect(next.map(({ passengerNumber }) => passengerNumber)).toEqual([0, 1, 2, 3]);
    expect(refill(forms, [])).toEqual(forms);
  });

  it.each([
    ['the contact stays, and so do those to be saved', true, ['Ada', 'Pia', 'Eva', '']],
    ['everybody gives way to the people of a staff offer', false, ['Pia', 'Eva', '', '']],
  ])('come from the address book: %s; no infant takes a place', (_, keepsContact, expected) => {
    const eva = passenger('Eva', Adult, { addToContacts: true });
    const places = [ada, passenger('Ugo'), passenger('', Child), infant].with(2, { ...eva, paxType: Child });
    const empty = [Adult, Adult, Child, Infant].map((type) => passenger('', type));
    const pia = { name: 'Pia', surname: 'Neri', email: '', phone: '', usercode: '7' };
    const placed = placeContacts(places, [pia], empty, keepsContact);
    expect(placed.map(({ name }) => name)).toEqual(expected);
    expect(placed.map(({ paxType }) => paxType)).toEqual([Adult, Adult, Child, Infant]);
  });

  it('bring no customer code to the place of a child, whose card could not correct it', () => {
    const ivo = { name: 'Ivo', surname: 'Neri', email: '', phone: '', usercode: '7' };
    const [, adult, child] = placeContacts([ada, passenger(''), passenger('', Child)], [ivo, ivo], [], true);
    expect([adult, child]).toMatchObject([{ usercode: '7' }, { name: 'Ivo', usercode: '' }]);
  });
});
