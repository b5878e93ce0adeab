import { Injectable } from '@angular/core';
import { ENV } from '~/config/env';
import { asList } from '~/models/reference/content-nodes';
import { filterSsrConfigs } from '~/models/reference/content/ssr-list';
import type { SsrConfig, SsrFilter, SsrListDocument } from '~/models/reference/content/ssr-list';
import { SETTINGS_XML, VyxMemorySvc } from './vyx-memory-svc';

type SsrType = 'lounge' | 'fastTrack';

/** Knows which lounges and fast tracks each station has, and under which codes they are sold. */
@Injectable({ providedIn: 'root' })
export class VyxSSRListSvc extends VyxMemorySvc<SsrListDocument> {
  protected readonly contentId = ENV.vyx.ssrList;
  protected override readonly xmlOptions = SETTINGS_XML;

  get ssrLoungeConfigs(): SsrConfig[] {
    return this.ssrConfigs('lounge');
  }

  get ssrFastTrackConfigs(): SsrConfig[] {
    return this.ssrConfigs('fastTrack');
  }

  ssrConfigs(type: SsrType): SsrConfig[] {
    const { SSRLounges, SSRFastTracks } = this.vyxContent?.SSRList ?? {};
    return asList(type === 'lounge' ? SSRLounges?.SSRLounge : SSRFastTracks?.SSRFastTrack);
  }

  /** With `benefit`, only the benefits of the loyalty programme, or only the others. */
  filterByType(
    type: SsrType,
    stationCode: string,
    ssrCodes: readonly string[],
    feeCodes: readonly string[],
    benefit?: SsrFilter['benefit'],
  ): SsrConfig[] {
    return filterSsrConfigs(this.ssrConfigs(type), { stationCode, ssrCodes, feeCodes, benefit });
  }
}
