import { inject, Injectable } from '@angular/core';
import { defer, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  EditorialContentPage,
  InvitationCampaign,
  LoyaltyNotification,
  ReleaseWarningConfig,
  SliderContent,
} from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { ApiBase } from '~/services/api/api-base';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

const SLIDER_SPEED_MSEC = '8000';

/** Reads the editorial content of the operator's web site, in the app's language. Every failure is an `ErrorApi`. */
@Injectable({ providedIn: 'root' })
export class EditorialSvc extends ApiBase {
  private readonly settings = inject(SettingsSvc);

  /** The contents of the first page as slides. */
  static Editorial2SliderContent({ pages }: EditorialContentPage, speed = SLIDER_SPEED_MSEC): SliderContent {
    const contents = pages?.[0]?.contents ?? [];
    const slides = contents.map(
      ({ img_smartphone_b64, img_tablet_b64, deeplink_type, deeplink_params, deeplink_name, restrictions }) => ({
        img_smartphone_b64,
        img_tablet_b64,
        deeplink_type,
        deeplink_params,
        deeplink_name,
        restrictions,
      }),
    );
    return { speed, slides };
  }

  getEditorialContent(page: EditorialPageName): Observable<EditorialContentPage> {
    return this.read(this.SITECORE_ENDPOINTS.appPageContent.url.replace('{PAGENAME}', page));
  }

  getHomeSliderContent(): Observable<SliderContent> {
    return this.read(this.SITECORE_ENDPOINTS.sliderHome.url);
  }

  getSitecorePromoSliderContent(): Observable<SliderContent> {
    return this.read(this.SITECORE_ENDPOINTS.sliderPromo.url);
  }

  getPartnersSliderContent(): Observable<SliderContent> {
    return this.getPageSlider(EditorialPageName.PROMO_PARTNERS);
  }

  getCarnetShopSliderContent(kind: 'business' | 'consumer'): Observable<SliderContent> {
    const { CARNET_BUSINESS_SHOP, CARNET_SHOP } = EditorialPageName;
    return this.getPageSlider(kind === 'business' ? CARNET_BUSINESS_SHOP : CARNET_SHOP);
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

  private getPageSlider(page: EditorialPageName): Observable<SliderContent> {
    return this.getEditorialContent(page).pipe(map((answer) => EditorialSvc.Editorial2SliderContent(answer)));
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
