import type { Fare } from '~/models/api/booking-records';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { ProductClass } from './product-catalogue';
import { createFareForTwo, createFareGrid } from '~/testing/train-fixtures';
import { FareBasisFlag } from './fare-basis-flag';
import type { ElectionRules } from './fare-election';
import { electFare, filterFares } from './fare-election';

const { Kelvra, Ombrisk, Faldeno, Brenvik, Brenvik2 } = ProductClass;
const flexOnly = { fareBasisFlagRules: [{ flag: FareBasisFlag.Flex, equalTo: true, value: 'Y' }] };
const grid = createFareGrid({
  FLEX: [FareBasisFlag.Flex],
  FLEX2: [FareBasisFlag.Flex],
  HIDDEN: [FareBasisFlag.HideBestFare],
  JOINT: [FareBasisFlag.Congiunti],
});

type Offer = [code: string, price: number, productClass: ProductClass];
const createFares = (offers: Offer[]): Fare[] =>
  offers.map(([code, price, productClass]) => createFareForTwo(code, price, { ProductClass: productClass }));

describe('The fare at which a train is shown', () => {
  it.each<[string, Offer[], Partial<ElectionRules>, string | undefined, string]>([
    [
      'is the cheapest',
      [
        ['A', 40, Kelvra],
        ['B', 30, Kelvra],
      ],
      {},
      'B',
      'A B',
    ],
    [
      'is of the higher class where both cost the same',
      [
        ['A', 30, Ombrisk],
        ['B', 30, Kelvra],
      ],
      {},
      'A',
      'A B',
    ],
    [
      'is a joint fare where the class is the same',
      [
        ['A', 30, Kelvra],
        ['JOINT', 30, Kelvra],
      ],
      {},
      'JOINT',
      'A JOINT',
    ],
    [
      'stays a joint fare',
      [
        ['JOINT', 30, Kelvra],
        ['A', 30, Kelvra],
      ],
      {},
      'JOINT',
      'JOINT A',
    ],
    [
      'is the first of equals',
      [
        ['A', 30, Kelvra],
        ['B', 30, Kelvra],
      ],
      {},
      'A',
      'A B',
    ],
    [
      'is known to the grid',
      [
        ['UNKNOWN', 10, Kelvra],
        ['B', 30, Kelvra],
      ],
      {},
      'B',
      'B',
    ],
    [
      'may be hidden as a price, yet on sale',
      [
        ['HIDDEN', 10, Kelvra],
        ['B', 30, Kelvra],
      ],
      {},
      'B',
      'HIDDEN B',
    ],
    [
      'is of a class asked for',
      [
        ['A', 30, Kelvra],
        ['B', 50, Faldeno],
      ],
      { productClasses: [Faldeno] },
      'B',
      'B',
    ],
    ['is none in other classes', [['A', 30, Kelvra]], { productClasses: [Faldeno] }, undefined, ''],
    [
      'is the larger compartment',
      [
        ['S2', 90, Brenvik2],
        ['S1', 90, Brenvik],
      ],
      {},
      'S1',
      'S1',
    ],
    [
      'is the cheaper compartment',
      [
        ['S1', 90, Brenvik],
        ['S2', 80, Brenvik2],
        ['A', 99, Kelvra],
      ],
      {},
      'S2',
      'A S2',
    ],
    [
      'is flexible when that is asked',
      [
        ['A', 30, Kelvra],
        ['FLEX', 60, Kelvra],
      ],
      flexOnly,
      'FLEX',
      'FLEX',
    ],
    [
      'is no compartment when only the dearer one is flexible',
      [
        ['S1', 80, Brenvik],
        ['FLEX2', 90, Brenvik2],
        ['FLEX', 99, Kelvra],
      ],
      flexOnly,
      'FLEX',
      'FLEX',
    ],
    [
      'is in a group that goes with the other side',
      [
        ['A', 30, Kelvra],
        ['B', 50, Kelvra],
      ],
      { fareBasisRestrictions: { rule: { FareBasisGroups: [{ FareBasis: ['B'] }] }, equalTo: true } },
      'B',
      'B',
    ],
    [
      "is the ticket's own",
      [
        ['A', 30, Kelvra],
        ['B', 50, Kelvra],
      ],
      { ticketFareBasis: 'B' },
      'B',
      'A B',
    ],
    [
      "is the ticket's own, even when hidden",
      [
        ['A', 9, Kelvra],
        ['HIDDEN', 50, Kelvra],
      ],
      { ticketFareBasis: 'HIDDEN' },
      'HIDDEN',
      'A HIDDEN',
    ],
    [
      "is the cheapest without the ticket's",
      [
        ['A', 30, Kelvra],
        ['B', 50, Kelvra],
      ],
      { ticketFareBasis: 'C' },
      'A',
      'A B',
    ],
  ])('%s', (_, offers, rules, elected, onSale) => {
    const allRules = { productClasses: [], ...rules };
    const fares = filterFares(createFares(offers), PaxType.Adult, allRules, grid);
    expect(fares.map(({ FareSellKey }) => FareSellKey).join(' ')).toBe(onSale);
    expect(electFare(fares, allRules, grid)?.FareSellKey).toBe(elected);
  });

  it('has a price for the type of passenger whose prices are shown', () => {
    const fares = [createFareForTwo('A', 10, { PaxFares: [] }), createFareForTwo('B', 30)];
    expect(filterFares(fares, PaxType.Adult, { productClasses: [] }, grid)).toEqual([fares[1]]);
  });
});
