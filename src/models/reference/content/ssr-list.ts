import type { SsrNode } from '~/models/api/content-records-messages';
import type { OneOrMore } from '~/models/api/stations-messages';
import { isSameCode } from '~/models/common/is-same-code';

/** The codes under which a station's lounge or fast track is sold. */
export type SsrConfig = SsrNode;

export interface SsrListDocument {
  SSRList?: {
    SSRLounges?: { SSRLounge?: OneOrMore<SsrConfig> };
    SSRFastTracks?: { SSRFastTrack?: OneOrMore<SsrConfig> };
  };
}

export interface SsrFilter {
  readonly stationCode: string;
  readonly ssrCodes: readonly string[];
  readonly feeCodes: readonly string[];
  /** Only benefits of the loyalty programme, or only the others; both when left out. */
  readonly benefit?: 'benefit' | 'standard';
}

export function filterSsrConfigs(
  configs: readonly SsrConfig[],
  { stationCode, ssrCodes, feeCodes, benefit }: SsrFilter,
): SsrConfig[] {
  return configs.filter(
    (config) =>
      isSameCode(config.stationCode, stationCode) &&
      ssrCodes.some((code) => isSameCode(code, config.ssrCode)) &&
      feeCodes.some((code) => isSameCode(code, config.ssrFeeCode)) &&
      (!benefit || config.isBenefitSsr === (benefit === 'benefit')),
  );
}
