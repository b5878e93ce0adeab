import { PaxType } from './pax-type';
import { completePassengers, findTyped, forgetMadeUpNames, refill } from './passenger-list';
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

  it('keep only what was typed: what the cards say by themselves may be another by then', () => {
    const form = passenger('Ada', Adult, { email: 'ada@example.com', phone: '333 123', passengerNumber: 0 });
    const cards = [
      { ...form, phone: '333123' },
      { ...form, phone: '333999', source: 'typed' as const },
    ];
    const corrected = { ...form, email: 'ada@example.net', phone: '333456' };
    const [untouched, typed] = cards.map((card) => refill([corrected], findTyped([card], [form]))[0]);
    expect(untouched).toEqual(corrected);
    expect(typed).toMatchObject({ email: 'ada@example.net', phone: '333999' });
  });
});
