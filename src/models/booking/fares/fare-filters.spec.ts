import { createFareForTwo, createFareGrid } from '~/testing/train-fixtures';
import { FareBasisFlag } from './fare-basis-flag';
import { ApplyClassOfSvcRules, ApplyFareBasisRestrictions, ApplyFareBasisRules } from './fare-filters';

const { DayReturn, Flex } = FareBasisFlag;
const grid = createFareGrid({ DAY: [DayReturn], FLEX: [Flex], BOTH: [DayReturn, Flex] });
const fares = ['PLAIN', 'FLEX', 'DAY', 'BOTH'].map((code) => createFareForTwo(code, 40));
const keysOf = (list: readonly { FareSellKey: string }[]) => list.map(({ FareSellKey }) => FareSellKey).join(' ');

describe('Rules on fares', () => {
  it.each<[string, [FareBasisFlag, boolean][], string]>([
    ['no rule', [], 'PLAIN FLEX DAY BOTH'],
    ['a flag', [[DayReturn, true]], 'DAY BOTH'],
    ['a missing flag', [[DayReturn, false]], 'PLAIN FLEX'],
    [
      'either of two rules',
      [
        [DayReturn, true],
        [DayReturn, false],
      ],
      'PLAIN FLEX DAY BOTH',
    ],
    [
      'flexible fares after other rules',
      [
        [DayReturn, true],
        [Flex, true],
      ],
      'FLEX BOTH',
    ],
    [
      'flexible fares before other rules',
      [
        [Flex, true],
        [DayReturn, true],
      ],
      'FLEX DAY BOTH',
    ],
  ])('let pass by %s', (_, rules, expected) => {
    const flagRules = rules.map(([flag, equalTo]) => ({ flag, equalTo, value: 'Y' }));
    expect(keysOf(ApplyFareBasisRules(fares, flagRules, grid))).toBe(expected);
  });

  it('offer a fare once, and never one that the grid lacks', () => {
    const offered = [createFareForTwo('UNKNOWN', 10), fares[0], createFareForTwo('PLAIN', 50)];
    expect(ApplyFareBasisRules(offered, [{ flag: Flex, equalTo: false, value: 'Y' }], grid)).toEqual([fares[0]]);
  });

  it('take classes of service in the order asked', () => {
    const classes = {
      getFareInfoByFareBasisCode: (code: string) =>
        ({ id: code, fareBasis: {}, classOfService: { id: code === 'DAY' ? 'Low' : code } }) as never,
    };
    expect(keysOf(ApplyClassOfSvcRules(fares, ['low', 'Flex'], classes))).toBe('DAY FLEX');
    expect(ApplyClassOfSvcRules(fares, [], classes)).toBe(fares);
  });

  it.each([
    [true, 'PLAIN DAY'],
    [false, 'FLEX BOTH'],
  ])('keep to groups: %s', (equalTo, expected) => {
    const rule = { FareBasisGroups: [{ FareBasis: ['DAY'] }, { FareBasis: ['PLAIN'] }] };
    expect(keysOf(ApplyFareBasisRestrictions(fares, { rule, equalTo }))).toBe(expected);
    expect(ApplyFareBasisRestrictions(fares, { rule: {}, equalTo })).toBe(fares);
  });
});
