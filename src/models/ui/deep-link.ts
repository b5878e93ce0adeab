import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { Station } from '~/models/reference/station';

/** The kinds of address that lead into the app. */
export enum DeepLinkFormat {
  /** A short link of the attribution provider. */
  OnelinkMe,
  /** A campaign page, which names its target itself. */
  TirvorailSem,
  /** A promotion page, which has a target of its own. */
  TirvoRailSeo,
  /** An account page. */
  TirvoRailDem,
  /** A page of the ticket site, with all that its target needs to know. */
  TirvoOperative,
}

/** An address of one of these kinds, and what it says: "dlink=booking-search&adt=2". */
export interface DeepLinkInfo {
  readonly format: DeepLinkFormat;
  readonly data: string;
}

/** All that a link may tell the page it opens. Links write the keys in any letter case. */
export enum DeepLinkParam {
  ViewContext = 'ctx',
  CustomAction = 'customAction',
  SessionIdentity = 'identity',
  Promocode = 'promocode',
  StationDep = 'dep-stat',
  StationArr = 'arr-stat',
  DepartureDate = 'dep-date',
  ReturnDate = 'arr-date',
  PaxAdt = 'adt',
  PaxYng = 'yng',
  PaxSnr = 'snr',
  PaxChd = 'chd',
  PaxInf = 'inf',
  PaxPet = 'pet',
  StartSearch = 'StartSearch',
  Pnr = 'pnr',
  Firstname = 'firstname',
  Lastname = 'lastname',
  CustomerID = 'customer-id',
  SourceTrain = 'ts',
  DestinationTrain = 'td',
  ClassOfService = 'cs',
  CostType = 'tc',
  Cost = 'c',
  /** Issued by the ticket site for an upgrade offer. */
  SecurityString = 's',
  ContentToShowByKey = 'content-key',
  /** The page to open after a login. */
  RedirectToPage = 'redirectToPage',
  Token = 'token',
}

export enum DeepLinkCustomAction {
  ShowPnrPassSelector = 'show-pnr-pass-selector',
}

interface ReadValues {
  /** Only a route gives an identity: one that a link writes is text, and means nothing. */
  [DeepLinkParam.SessionIdentity]: BookingIdentity | string;
  [DeepLinkParam.StationDep]: Station;
  [DeepLinkParam.StationArr]: Station;
  /** Days as written, at midnight on the device's clock. */
  [DeepLinkParam.DepartureDate]: Date;
  [DeepLinkParam.ReturnDate]: Date;
  [DeepLinkParam.PaxAdt]: number;
  [DeepLinkParam.PaxYng]: number;
  [DeepLinkParam.PaxSnr]: number;
  [DeepLinkParam.PaxChd]: number;
  [DeepLinkParam.PaxInf]: number;
  [DeepLinkParam.PaxPet]: number;
}

export type DeepLinkParamValues = {
  readonly [Key in DeepLinkParam]: Key extends keyof ReadValues ? ReadValues[Key] : string;
};

export type DeepLinkParamItem = {
  [Key in DeepLinkParam]: { readonly type: Key; readonly value: DeepLinkParamValues[Key] };
}[DeepLinkParam];

/**
 * What a page that a link opens gets as its parameters. It takes the first item of each type
 * (`UrlHelper.GetValueByType`): what the route fixes stands before what the link says.
 */
export interface DeepLinkPageParams {
  readonly deeplinkParams: readonly DeepLinkParamItem[];
}

/** Where a link leads, as long as nobody has followed it. */
export interface DeferredDeepLink {
  readonly dlink: string;
  /** "dep-stat=MC_&adt=2" */
  readonly param: string;
}
