import { inject, Injectable } from '@angular/core';
import { defer, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  EditorialContentPage,
  EditorialPage,
  FaqItem,
  FaqResponse,
  InfoBoxContent,
  InvitationCampaign,
  LoyaltyNotification,
  ReleaseWarningConfig,
  SliderContent,
  Visibility,
} from '~/models/api/content-server-messages';
import { recordsOf } from '~/models/common/records-of';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { mendPage, wellFormed } from '~/models/editorial/well-formed';
import { ApiBase } from '~/services/api/api-base';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

const SLIDER_SPEED_MSEC = '8000';

const withRestrictions = <Item extends Pick<Visibility, 'restrictions'>>(items: unknown): Item[] =>
  wellFormed<Item>(items).map((item) => ({ ...item, restrictions: item.restrictions || [] }));

/** The same with another text in place of one, wherever it stands. */
function replaceText(value: unknown, text: string, other: string): unknown {
  if (typeof value === 'string') return value.replaceAll(text, () => other);
  if (Array.isArray(value)) return value.map((item) => replaceText(item, text, other));
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, replaceText(field, text, other)]));
}

/**
 * Reads the editorial content of the operator's web site, in the app's language. Every failure is an `ErrorApi`; lists
 * that an answer lacks are empty, and malformed items are left out.
 */
@Injectable({ providedIn: 'root' })
export class EditorialSvc extends ApiBase {
  private readonly settings = inject(SettingsSvc);

  /** The contents of the first page as slides. */
  static Editorial2SliderContent({ pages }: EditorialContentPage, speed = SLIDER_SPEED_MSEC): SliderContent {
    const slides = (pages[0]?.contents ?? []).map(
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

  /** The loyalty notice as a page. */
  static LoyaltyCommunication2EditorialResp(answer: LoyaltyNotification | null): EditorialContentPage {
    if (!answer?.notification) return { pages: [], MD5checksum: '' };
    const { message, style, deeplink_type, deeplink_params } = answer.notification;
    const pagename = EditorialPageName.LOYALTY_COMMUNICATIONS;
    return {
      pages: [{ pagename, description: message, note: style, deeplink_type, deeplink_params, contents: [] }],
      MD5checksum: '',
    };
  }

  getEditorialContent(page: EditorialPageName): Observable<EditorialContentPage> {
    const path = this.SITECORE_ENDPOINTS.appPageContent.url.replace('{PAGENAME}', page);
    return this.read<Partial<EditorialContentPage> | null>(path).pipe(
      map((answer) => ({
        MD5checksum: '',
        ...answer,
        pages: recordsOf<EditorialPage>(answer?.pages).map((page) => ({
          ...mendPage(page),
          contents: withRestrictions(page.contents),
        })),
      })),
    );
  }

  getHomeSliderContent(): Observable<SliderContent> {
    return this.readSlider(this.SITECORE_ENDPOINTS.sliderHome.url);
  }

  getSitecorePromoSliderContent(): Observable<SliderContent> {
    return this.readSlider(this.SITECORE_ENDPOINTS.sliderPromo.url);
  }

  /** The informative boxes of Home. */
  getSitecoreInfoBoxSliderContent(): Observable<InfoBoxContent> {
    return this.read<Partial<InfoBoxContent> | null>(this.SITECORE_ENDPOINTS.sliderInfoBox.url).pipe(
      map((answer) => ({ ...answer, contents: withRestrictions(answer?.contents) })),
    );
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
      map((answer) => EditorialSvc.LoyaltyCommunication2EditorialResp(answer)),
      map((answer) => ({ ...answer, pages: answer.pages.map(mendPage) })),
    );
  }

  /** Questions and answers: all, or with `searchterm` those that the server finds for the words. */
  getFaq(options: Readonly<Record<string, string>> = {}): Observable<FaqResponse> {
    const query = Object.entries(options).map(([key, value]) => `&${key}=${encodeURIComponent(value)}`);
    return this.read<Partial<FaqResponse> | null>(this.SITECORE_ENDPOINTS.faq.url + query.join('')).pipe(
      map((answer) => ({
        faqs: wellFormed<FaqItem>(answer?.faqs).map((item) => ({ ...item, categories: item.categories || [] })),
      })),
    );
  }

  /** What to tell travellers whose release is out of date. */
  getReleaseWarningConfig(): Observable<ReleaseWarningConfig> {
    return this.read(this.SITECORE_ENDPOINTS.warningReleaseConfigURL);
  }

  /** Whose code new customers get, while there is one. */
  getInvitationCampaign(): Observable<InvitationCampaign> {
    return this.read<InvitationCampaign | null>(this.SITECORE_ENDPOINTS.invitationCampaign.url).pipe(
      // Some codes are numbers only.
      map((answer) => ({ invitationCode: String(answer?.invitationCode ?? '') })),
    );
  }

  private getPageSlider(page: EditorialPageName): Observable<SliderContent> {
    return this.getEditorialContent(page).pipe(map((answer) => EditorialSvc.Editorial2SliderContent(answer)));
  }

  private readSlider(path: string): Observable<SliderContent> {
    return this.read<Partial<SliderContent> | null>(path).pipe(
      map((answer) => ({ ...answer, slides: withRestrictions(answer?.slides) })),
    );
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
    return replaceText(answer, other, own) as Answer;
  }
}
