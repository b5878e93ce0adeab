import { Injectable } from '@angular/core';
import { ENV } from '~/config/env';
import { Language } from '~/config/language';
import { isSameCode } from '~/models/common/is-same-code';
import type { PortNode, SeaConnectionInfo, SeaConnectionsDocument } from '~/models/reference/content/sea-connections';
import { VyxMemorySvc } from './vyx-memory-svc';

/** Knows the ports that boats serve. */
@Injectable({ providedIn: 'root' })
export class VyxSeaConnectionsSvc extends VyxMemorySvc<SeaConnectionsDocument> {
  protected readonly contentId = ENV.vyx.seaConnections_IT_EN;
  protected override readonly xmlOptions = { alwaysLists: true };

  getConnectionContent(): PortNode[] {
    return this.vyxContent?.Boats?.Stations?.[0]?.Station ?? [];
  }

  getConnectionByStation(code: string): SeaConnectionInfo | undefined {
    return this.ports.find((port) => isSameCode(port.code, code));
  }

  /** The port whose boat is sold under the code. */
  getInfoBySSR(ssrCode: string): SeaConnectionInfo | undefined {
    return this.getSeaConnectionInfoByFee([ssrCode]);
  }

  getSSRCodes(): string[] {
    return this.ports.map(({ ssrToSell }) => ssrToSell);
  }

  getSeaConnectionInfoByFee(feeCodes: readonly string[]): SeaConnectionInfo | undefined {
    return this.ports.find(({ ssrToSell }) => feeCodes.some((code) => isSameCode(code, ssrToSell)));
  }

  parseTimetableImgUrl({ advertising }: SeaConnectionInfo, culture = Language.IT): string {
    const path = this.SITECORE_ENDPOINTS.seaConnection.timetableImg;
    return this.SITECORE_BASE_URL + path.replace('{CULTURE}', culture).replace('{VYX_IMAGE_NAME}', advertising);
  }

  private get ports(): SeaConnectionInfo[] {
    return this.getConnectionContent().flatMap(({ $ }) => $ ?? []);
  }
}
