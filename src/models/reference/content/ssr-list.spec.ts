import { filterSsrConfigs } from './ssr-list';

describe('filterSsrConfigs', () => {
  const config = (ssrCode: string, ssrFeeCode: string, stationCode: string, isBenefitSsr = false) => ({
    ssrCode,
    ssrFeeCode,
    stationCode,
    isBenefitSsr,
  });
  const configs = [
    config('LSMN', 'LSMN', 'SMN'),
    config('LSMN', 'LNLY', 'SMN'),
    config('LLSM', 'LLSM', 'SMN', true),
    config('LRMT', 'LRMT', 'RMT'),
  ];
  const all = ['lsmn', 'lnly', 'llsm', 'lrmt'];

  it.each([
    ['codes in any letter case', { stationCode: 'smn', ssrCodes: all, feeCodes: all }, [0, 1, 2]],
    ['both codes', { stationCode: 'SMN', ssrCodes: ['LSMN'], feeCodes: ['LNLY'] }, [1]],
    ['benefits', { stationCode: 'SMN', ssrCodes: all, feeCodes: all, benefit: 'benefit' }, [2]],
    ['no benefits', { stationCode: 'SMN', ssrCodes: all, feeCodes: all, benefit: 'standard' }, [0, 1]],
    ['no codes', { stationCode: 'SMN', ssrCodes: [], feeCodes: all }, []],
  ] as const)('filters by %s', (_, filter, expected) => {
    expect(filterSsrConfigs(configs, filter)).toEqual(expected.map((index) => configs[index]));
  });
});
