import { Injectable } from '@angular/core';
import { ENV } from '~/config/env';
import type { Language } from '~/config/language';
import { findAccessFeeMessage } from '~/models/reference/content/access-fee-stations';
import type { AccessFeeMessage, AccessFeeStationsDocument } from '~/models/reference/content/access-fee-stations';
import { VyxMemorySvc } from './vyx-memory-svc';

/** Knows the stations whose town asks visitors for a fee. */
@Injectable({ providedIn: 'root' })
export class VyxStationAccessFeeSvc extends VyxMemorySvc<AccessFeeStationsDocument> {
  protected readonly contentId = ENV.vyx.accessFeeStations_IT_EN;
  protected override readonly xmlOptions = { alwaysLists: true };
  protected override readonly parseFailure = 'VYX_STATION_ACCESS_FEE_FAIL';

  getMessage(stationCode: string, language: Language): AccessFeeMessage | undefined {
    return findAccessFeeMessage(this.vyxContent, stationCode, language);
  }
}
