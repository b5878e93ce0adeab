import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import type { Promocode, Route, SearchDates } from './route';
import { UrlHelper } from '~/models/common/url-helper';
import type { DeepLinkParamItem } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';

/** What a link says about a search. What it leaves out stays as it was chosen. */
export interface LinkedSearch {
  readonly identity: BookingIdentity;
  readonly route?: Route;
  readonly dates?: SearchDates;
  readonly promocode?: Promocode;
  readonly paxs?: JourneyPaxs;
  readonly startsSearch: boolean;
}

type Items = readonly DeepLinkParamItem[];

const { GetParamByTypes, GetValueByType } = UrlHelper;

const COUNTS = [
  DeepLinkParam.PaxAdt,
  DeepLinkParam.PaxYng,
  DeepLinkParam.PaxSnr,
  DeepLinkParam.PaxChd,
  DeepLinkParam.PaxInf,
  DeepLinkParam.PaxPet,
] as const;

export function readLinkedSearch(items: Items): LinkedSearch {
  const promocode = GetValueByType(DeepLinkParam.Promocode, items);
  return {
    identity: readIdentity(items),
    route: readRoute(items),
    dates: readDates(items),
    promocode: promocode === null ? undefined : { code: promocode, hidden: true },
    paxs: readPaxs(items),
    startsSearch: GetValueByType(DeepLinkParam.StartSearch, items)?.toLowerCase() === 'true',
  };
}

/** One that the link itself writes is text, and is not to be trusted. Each purchase has a record of its own. */
function readIdentity(items: Items): BookingIdentity {
  const identity = GetValueByType(DeepLinkParam.SessionIdentity, items);
  return new BookingIdentity(
    identity instanceof BookingIdentity ? identity : { intent: SessionIntent.BuyTicket, currency: Currency.Euro },
  );
}

/** Where one can go depends on the departure: an arrival alone says nothing. */
function readRoute(items: Items): Route | undefined {
  const dep = GetValueByType(DeepLinkParam.StationDep, items);
  return dep ? { dep, arr: GetValueByType(DeepLinkParam.StationArr, items) } : undefined;
}

/** Without a day for the way there, the one for the way back is left out. */
function readDates(items: Items): SearchDates | undefined {
  const outbound = GetValueByType(DeepLinkParam.DepartureDate, items);
  if (!outbound) return undefined;
  const inbound = GetValueByType(DeepLinkParam.ReturnDate, items);
  return { outbound, inbound: inbound && inbound < outbound ? outbound : inbound };
}

/** A link that counts anybody counts everybody. */
function readPaxs(items: Items): JourneyPaxs | undefined {
  if (GetParamByTypes(COUNTS, items).length === 0) return undefined;
  const [adult, young, senior, child, infant, pet] = COUNTS.map((type) => GetValueByType(type, items, 0));
  return { adult, young, senior, child, infant, pet, passengers: [] };
}
