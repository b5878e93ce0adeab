import type { OneOrMore } from '~/models/api/stations-messages';
import { DateHelper } from '~/models/common/date-helper';
import type { LocalDateTime } from '~/models/common/date-helper';

/** The partner for rides to and from stations. Its numbers are texts in the document. */
export interface UberConfig {
  ServiceStations?: { ServiceStation?: OneOrMore<{ code: string; name: string }> };
  /** Minutes before the departure. */
  DropOffFormattedTimeOffset?: string;
  /** Minutes after the arrival. */
  PickupFormattedTimeOffset?: string;
  /** Hours: rides further ahead are booked instead of called. */
  ExperienceModeSwitchingThreshold?: string;
}

export interface FeatureSwitch {
  id: string;
  enabled?: boolean;
  /** The last day without the feature, as "DD/MM/YYYY". */
  Date?: string;
}

export interface WebPortalsDocument {
  WebPortalsConfig?: {
    DisableRefundCC?: { Date?: string };
    Uber?: UberConfig;
    RetrieveProductCarnetLoyalty?: boolean;
    FeatureOnOff?: OneOrMore<FeatureSwitch>;
  };
}

/** Whether a ticket made on the date is refunded to a credit card; `lastDayWithout` is "YYYYMMDD". */
export function isRefundedToCreditCard(created: LocalDateTime | null | undefined, lastDayWithout: string): boolean {
  const day = DateHelper.DateToFormat(created, 'YYYYMMDD');
  return day === '' || !DateHelper.FormatIsValid(lastDayWithout) || day > lastDayWithout;
}

export function isFeatureOn({ enabled, Date: lastDayWithout }: FeatureSwitch, now: LocalDateTime): boolean {
  const lastDay = DateHelper.FormatToDate(lastDayWithout, 'DD/MM/YYYY');
  return enabled === true && (!lastDay || new Date(now).setHours(0, 0, 0, 0) > lastDay.getTime());
}
