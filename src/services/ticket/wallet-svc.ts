import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import { DataHelper } from '~/models/common/data-helper';
import type { PnrPassRequest } from '~/models/ticket/pnr-pass-request';
import { ApiBase } from '~/services/api/api-base';
import { PlatformInfo } from '~/services/device/platform-info';
import { WalletPlugin } from '~/services/device/wallet-plugin';
import type { AddedPass } from '~/services/device/wallet-plugin';

/** A link that saves the pass in the traveller's Google account. */
export interface SavingLink {
  readonly jwtTokenUrl: string;
}

/** True where there is no phone to add anything to, null when the service gave no pass. */
export type PassResult = AddedPass | SavingLink | true | null;

const { sharing } = ENV.api;
const OPTIONS = { baseUrl: sharing.BASE_URL, timeoutMSec: 15_000 };

/** Headers take no letters beyond Latin ones, names have them: JSON can write them as numbers. */
const toHeader = (record: object | null): string =>
  JSON.stringify(record).replace(/[^ -~]/g, (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** Asks the operator's wallet-pass service for passes: an iPhone takes a file, Android a link. */
@Injectable({ providedIn: 'root' })
export class WalletSvc extends ApiBase {
  private readonly platformInfo = inject(PlatformInfo);
  private readonly plugin = inject(WalletPlugin);

  isAvailable(isIos: boolean): Promise<boolean> {
    return isIos && this.platformInfo.isDevice ? this.plugin.isAvailable() : Promise.resolve(true);
  }

  downloadPassPnr(request: PnrPassRequest): Promise<PassResult> {
    const { ios, android } = sharing.getPassPnr;
    const body = request.toPlainObj();
    if (this.platformInfo.isIos) return this.addFile(ios, 'pnr', body);
    return this.askForLink(this.post<object, Partial<SavingLink>>(android, () => body, OPTIONS));
  }

  downloadPassLoyalty(customerId: string): Promise<PassResult> {
    const { ios, android, sharedKey } = sharing.getPassLoyalty;
    const fill = (path: string) =>
      path
        .replace('{CUSTOMER_ID}', encodeURIComponent(customerId))
        .replace('{CUSTOMER_ID_HASH}', DataHelper.Md5HashStr(customerId + sharedKey));
    if (this.platformInfo.isIos) return this.addFile(fill(ios), 'loyalty', null);
    return this.askForLink(this.get<Partial<SavingLink>>(fill(android), OPTIONS));
  }

  private async addFile(path: string, type: string, request: object | null): Promise<PassResult> {
    if (!this.platformInfo.isDevice) return true;
    return this.plugin.download(sharing.BASE_URL + path, { payload: toHeader(request), type });
  }

  private async askForLink(answer: Observable<Partial<SavingLink>>): Promise<SavingLink | null> {
    try {
      const { jwtTokenUrl } = await firstValueFrom(answer);
      return jwtTokenUrl ? { jwtTokenUrl } : null;
    } catch {
      return null;
    }
  }
}
