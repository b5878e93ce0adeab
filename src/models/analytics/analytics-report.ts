import type { AnalyticsEvent } from './analytics-event';

export type ReportValue = string | number | readonly Readonly<Record<string, string | number>>[];

/** The parameters of an event. */
export type ReportBundle = Readonly<Record<string, ReportValue>>;

/** What an event tells of the traveller and of the route that was searched last. */
export enum DataLayer {
  UserAndRoute,
  /** With the departure dates. */
  All,
  /** The dates without the route. */
  UserAndDates,
  /** Of a login alone: from here on the route searched before it is forgotten. */
  Login,
}

export interface AnalyticsReport {
  /** Beside the fixed names, one that the operator's content gives. */
  readonly event: AnalyticsEvent | (string & {});
  readonly params: ReportBundle;
  /** Joined last: it wins over parameters of the same key. */
  readonly dataLayer?: DataLayer;
}

/** They leave in the order of the list. */
export type Reports = readonly AnalyticsReport[];
