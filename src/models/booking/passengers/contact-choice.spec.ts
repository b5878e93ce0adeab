import type { BookContact } from './contact-choice';
import { countPlaces, findChosen } from './contact-choice';
import type { Passenger } from './passengers';
import { PaxType } from './pax-type';

const { Adult, Infant } = PaxType;
const person = (paxType = Adult, changes: Partial<Passenger> = {}) => ({ paxType, ...changes }) as Passenger;
const named = (name: string, source?: Passenger['source']) => person(Adult, { name, surname: 'Rossi', source });

describe('Contacts as passengers', () => {
  it.each<[string, Passenger[], boolean, number]>([
    ['all but the customer', [person(), person(), person()], false, 2],
    ['everybody on a staff offer', [person(), person(), person()], true, 3],
    ['not those who are to be saved', [person(), person(Adult, { addToContacts: true }), person()], false, 1],
    ['no infants', [person(), person(), person(Infant)], false, 1],
    ['nobody before the page has said who travels', [], false, 0],
  ])('can be %s', (_, passengers, hasOffer, places) => expect(countPlaces(passengers, hasOffer)).toBe(places));

  it('count as chosen by name, in the order of the book, when they came from it', () => {
    const book = ['Anna', 'Ugo', 'Leo'].map((name) => ({ name, surname: 'Rossi' }) as BookContact);
    const passengers = [named('Ugo'), named('LEO', 'byBook'), named('anna', 'byBook'), named('Eva', 'byBook')];
    expect(findChosen(passengers, book)).toEqual([0, 2]);
  });
});
