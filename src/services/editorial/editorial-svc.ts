import { inject, Injectable } from '@angular/core';
import { defer, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  EditorialContentPage,
  InvitationCampaign,
  LoyaltyNotification,
  ReleaseWarningConfig,
} from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { ApiBase } from '~/services/api/api-base';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

/** Reads the editorial content of the operator's web site, in the app's language. Every failure is an `ErrorApi`. */
@Injectable({ providedIn: 'root' })
export class EditorialSvc extends ApiBase {
  private readonly settings = inject(SettingsSvc);

  getEditorialContent(page: EditorialPageName): Observable<EditorialContentPage> {
    return this.read(this.SITECORE_ENDPOINTS.appPageContent.url.replace('{PAGENAME}', page));
  }

  /** The one notice for all customers of the loyalty programme, as a page; no page on most days. */
  getLoyaltyCommunication(): Observable<EditorialContentPage> {
    return this.read<LoyaltyNotification>(this.SITECORE_ENDPOINTS.loyaltyCommunication.url).pipe(
      map((answer) => this.LoyaltyCommunication2EditorialResp(answer)),
    );
  }

  /** What to tell travellers whose release is out of date. */
  getReleaseWarningConfig(): Observable<ReleaseWarningConfig> {
    return this.read(this.SITECORE_ENDPOINTS.warningReleaseConfigURL);
  }

  /** Whose code new customers get, while there is one. */
  getInvitationCampaign(): Observable<InvitationCampaign> {
    return this.read(this.SITECORE_ENDPOINTS.invitationCampaign.url);
  }

  private LoyaltyCommunication2EditorialResp({ notification }: LoyaltyNotification): EditorialContentPage {
    if (!notification) return { pages: [], MD5checksum: '' };
    const { message, style, deeplink_type, deeplink_params } = notification;
    const pagename = EditorialPageName.LOYALTY_COMMUNICATIONS;
    return {
      pages: [{ pagename, description: message, note: style, deeplink_type, deeplink_params }],
      MD5checksum: '',
    };
  }

  /** The "checksum" is a new number each time and only keeps caches from answering. */
  private read<Answer>(path: string): Observable<Answer> {
    const { BASE_URL: baseUrl, expirationMSec: timeoutMSec } = this.SITECORE_ENDPOINTS;
    return defer(() => {
      const address = path
        .replace('{OS}', this.settings.currentData?.os || 'android')
        .replace('{LANG}', this.settings.language())
        .replace('{MD5}', String(Math.random()));
      return this.get<Answer>(address, { baseUrl, timeoutMSec });
    }).pipe(map((answer) => this.linkToOwnSite(answer)));
  }

  /** The site may know itself by another address than the one at which the app reaches it. */
  private linkToOwnSite<Answer>(answer: Answer): Answer {
    const { BASE_URL: own, BASE_URL_NO_PROXY: other } = this.SITECORE_ENDPOINTS;
    if (!other || other === own) return answer;
    return JSON.parse(JSON.stringify(answer).replaceAll(other, () => own)) as Answer;
  }
}
