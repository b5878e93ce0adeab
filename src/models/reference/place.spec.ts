import type { Place } from './place';
import { nameOf, searchPlaces } from './place';
import { StationClass } from './station';

const station = (code: string, name: string): Place => ({ code, name, stationClass: StationClass.TRAIN });

describe('searchPlaces', () => {
  const places = {
    tirvo: [station('VRN', 'Verona'), station('FRL', 'Forlì'), station('ROV', 'Rovigo'), station('RMT', 'Termini')],
    whitelabel: [station('RO1', 'Siena'), station('LCC', 'Crotone')],
  };
  const cities = { tirvo: [{ stationCode: 'VSL', cityName: 'Venezia' }], whitelabel: [] };

  it.each([
    ['ro', places, ['Rovigo', 'Verona', 'Crotone', 'Siena']],
    ['RMT', places, ['Termini']],
    ['forli', places, []],
    ['', places, ['Forlì', 'Rovigo', 'Termini', 'Verona', 'Crotone', 'Siena']],
    ['vsl', cities, ['Venezia']],
    ['ENE', cities, ['Venezia']],
  ])('finds "%s" by code or name, the operator’s own places first', (text, groups, names) => {
    expect(searchPlaces(groups, text).map(nameOf)).toEqual(names);
  });
});
