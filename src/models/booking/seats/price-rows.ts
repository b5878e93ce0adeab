import { isSameCode } from '~/models/common/is-same-code';
import type { SeatGroupPrice } from './seat-records';
import { SeatGroupIcon } from './seat-vocabulary';

/** What one kind of seat costs on the coach that is shown. */
export interface PriceListRow {
  readonly groupKey: number;
  /** Names icon and text. */
  readonly labelKey: string;
  /** -1 when the coach has none that can be had. */
  readonly priceMin: number;
  readonly hasAvailableSeat: boolean;
  /** Kinds that the app does not know come first, at -1. */
  readonly pos: number;
}

const ORDER = [SeatGroupIcon.Premium, SeatGroupIcon.PremiumXL, SeatGroupIcon.Standard, SeatGroupIcon.StandardTable];

/** A row for every kind of seat on the train, whether or not the coach has it: the list keeps its height. */
export function listPriceRows(
  ofTrain: readonly SeatGroupPrice[],
  ofCoach: readonly SeatGroupPrice[],
  isAvailable: (group: number) => boolean,
): PriceListRow[] {
  const entries: SeatGroupPrice[] = [];
  for (const price of ofTrain) {
    if (entries.some(({ groupKey }) => groupKey === price.groupKey)) continue;
    const available = ofCoach.filter(
      ({ groupRuleKey, groupKey }) => groupRuleKey === price.groupRuleKey && isAvailable(groupKey),
    );
    const none = { ...price, min: -1, max: -1, loyaltyOverride: false };
    entries.push(...(available.length > 0 ? available : [none]));
  }
  const labels = entries.filter(
    ({ groupRuleKey }, index) => entries.findIndex((other) => isSameCode(other.groupRuleKey, groupRuleKey)) === index,
  );
  return labels
    .map(({ groupKey, groupRuleKey: labelKey }) => {
      const same = entries.filter((entry) => isSameCode(entry.groupRuleKey, labelKey));
      const priceMin = Math.min(...same.map(({ min }) => min));
      return {
        groupKey,
        labelKey,
        priceMin,
        hasAvailableSeat: priceMin > -1 && isAvailable(groupKey),
        pos: ORDER.findIndex((known) => isSameCode(known, labelKey)),
      };
    })
    .sort((a, b) => a.pos - b.pos);
}
