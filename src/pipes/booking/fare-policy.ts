import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { Fare } from '~/models/api/booking-records';

export interface PolicyItem {
  readonly isEnabled: boolean;
  /** The fee; empty when the fare does not allow it. */
  readonly value?: string;
}

type Policy = NonNullable<Fare['FarePolicy']>;
export type FarePolicyView = Partial<Record<keyof Policy, PolicyItem>> &
  Record<'ChangeFeeAndRefundFee' | 'ChangeFeeOrRefundFee', PolicyItem>;

/** What the back end writes for "not allowed". */
const REFUSALS: Partial<Record<string, string>> = { ChangeFee: 'NC', ChangeNameFee: 'NC', RefundFee: 'NR' };

/** What a fare lets its buyer change or get back. */
@Pipe({ name: 'farePolicy' })
export class FarePolicyPipe implements PipeTransform {
  transform(fare: { readonly FarePolicy?: Partial<Policy> | null } | null | undefined): FarePolicyView {
    const items = Object.entries(fare?.FarePolicy ?? {}).map(([fee, value]): [string, PolicyItem] => {
      const isEnabled = fee in REFUSALS && !!value && value !== REFUSALS[fee];
      return [fee, { isEnabled, value: isEnabled ? value : '' }];
    });
    const policy = Object.fromEntries(items) as Partial<Record<keyof Policy, PolicyItem>>;
    const { ChangeFee: change, RefundFee: refund } = policy;
    const isKnown = !!change && !!refund;
    return {
      ...policy,
      ChangeFeeAndRefundFee: { isEnabled: isKnown && change.isEnabled && refund.isEnabled },
      ChangeFeeOrRefundFee: { isEnabled: isKnown && (change.isEnabled || refund.isEnabled) },
    };
  }
}
