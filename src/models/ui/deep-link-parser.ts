import { ENV } from '~/config/env';
import { PaxTypeMapper } from '~/models/booking/passengers/pax-type-mapper';
import type { PaxCount } from '~/models/booking/passengers/pax-type-mapper';
import type { Promocode, SearchDates } from '~/models/booking/search/route';
import { DateHelper } from '~/models/common/date-helper';
import { UrlHelper } from '~/models/common/url-helper';
import type { Station } from '~/models/reference/station';
import type { DeepLinkInfo } from './deep-link';
import { DeepLinkFormat, DeepLinkParam } from './deep-link';
import type { DeepLinkRoute } from './deep-link-routes';
import { DeepLinkRoutes } from './deep-link-routes';
import type { SitePageEntry } from './deep-link-urls';
import { DeepLinkUrls } from './deep-link-urls';

interface SiteKind {
  readonly format: DeepLinkFormat;
  readonly urls: readonly string[];
  readonly read: (address: string) => string | null;
}

const isSame = (a: string, b: string): boolean => a.toLowerCase() === b.toLowerCase();

/** The part before the query. */
const pageOf = (address: string): string => address.split('?', 1)[0];

const routeOfPage = (page: string): DeepLinkRoute | undefined =>
  DeepLinkRoutes.find(({ externalUrls }) => externalUrls.some((url) => isSame(url, page)));

/** Null for a text that is damaged. */
function decode(text: string): string | null {
  try {
    return decodeURIComponent(text);
  } catch {
    return null;
  }
}

const readCampaign = (address: string): string => `dlink=${UrlHelper.SplitInsensitive(address, '?dlink=')[1] ?? ''}`;

const readShortLink = (address: string): string | null => /af_dp=tirvorailapp:\/\/([^&]*)/.exec(address)?.[1] ?? null;

const withParams = (format: DeepLinkFormat, entries: readonly SitePageEntry[]): SiteKind => ({
  format,
  urls: entries.map(({ url }) => url),
  read: (address) => DeepLinkParser.ParseDLinkWithMandatoryParams(address, entries),
});

const { attributionHost, campaignPages, promoPages, accountPages, operativePages } = DeepLinkUrls;

/** The first kind of which an address holds a page decides. */
const siteKinds: readonly SiteKind[] = [
  { format: DeepLinkFormat.TirvorailSem, urls: campaignPages, read: readCampaign },
  {
    format: DeepLinkFormat.TirvoRailSeo,
    urls: Object.values(promoPages).flat(),
    read: (address) => DeepLinkParser.ParseDLinkSeo(address),
  },
  withParams(DeepLinkFormat.TirvoRailDem, Object.values(accountPages).flat()),
  withParams(DeepLinkFormat.TirvoOperative, Object.values(operativePages).flat()),
  { format: DeepLinkFormat.OnelinkMe, urls: [attributionHost], read: readShortLink },
];

/** Recognises the addresses that lead into the app, and writes the one that leads to the partners' booking site. */
export class DeepLinkParser {
  /** Null for an address that the app does not follow. */
  static GetDeepLinkInfo(address: string | null | undefined): DeepLinkInfo | null {
    if (!address) return null;
    const folded = address.toLowerCase();
    const kind = siteKinds.find(({ urls }) => urls.some((url) => folded.includes(url.toLowerCase())));
    const data = kind?.read(address);
    return kind && data ? { format: kind.format, data } : null;
  }

  /** A promotion page leads to its own route, unless its address names another. */
  static ParseDLinkSeo(address: string): string | null {
    const route = routeOfPage(pageOf(address));
    if (!route) return null;
    const namesRoute = address.toLowerCase().includes('dlink', 1);
    const dlink = namesRoute ? decode(UrlHelper.SplitInsensitive(address, '?dlink=')[1] ?? '') : route.dlink;
    return dlink === null ? null : `dlink=${dlink}`;
  }

  static ParseDLinkWithMandatoryParams(address: string, entries: readonly SitePageEntry[]): string | null {
    const page = pageOf(address);
    const route = routeOfPage(page);
    const entry = entries.find(({ url }) => isSame(url, page));
    const query = decode(address.slice(page.length + 1));
    if (!route || !entry || query === null) return null;

    const items = query.split('&');
    const has = (key: string): boolean => items.some((item) => isSame(item.slice(0, key.length + 1), `${key}=`));
    const isComplete = entry.params.every(({ key, optional }) => optional || has(key));
    return isComplete ? `dlink=${route.dlink}&${query}` : null;
  }

  /** The address at which the partners' site starts the same search. Pets do not travel with partners. */
  static BuildOperativeUrlForWhitelabel(
    { dep, arr }: Readonly<Record<'dep' | 'arr', Pick<Station, 'code'>>>,
    { outbound, inbound }: SearchDates,
    paxs: Readonly<Record<PaxCount, number>>,
    promotion: Pick<Promocode, 'code'> | null,
    language: string,
  ): string {
    const day = (date: Date): string => DateHelper.DateToFormat(date, 'YYYYMMDD');
    const params = new Map<string, string | number>([
      [DeepLinkParam.StationDep, dep.code],
      [DeepLinkParam.StationArr, arr.code],
      [DeepLinkParam.DepartureDate, day(outbound)],
    ]);
    if (inbound) params.set(DeepLinkParam.ReturnDate, day(inbound));
    for (const [count, number] of Object.entries(paxs)) {
      const code = PaxTypeMapper.State2Orb(count);
      if (code && code !== DeepLinkParam.PaxPet) params.set(code, number);
    }
    if (promotion?.code) params.set(DeepLinkParam.Promocode, promotion.code);
    params.set('startsearch', 'true');

    const query = [...params].map(([key, value]) => `${key}=${encodeURIComponent(value)}`).join('&');
    return `${ENV.deeplinkMultiDomain.whitelabel.domain}/${language.toLowerCase()}/whitelabel-app?${query}`;
  }
}
