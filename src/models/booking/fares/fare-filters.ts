import type { Fare, FareBasisRestrictionRules } from '~/models/api/booking-records';
import { CommonHelper } from '~/models/common/common-helper';
import { isSameCode } from '~/models/common/is-same-code';
import type { FareInfo } from '~/models/reference/content/fare-grid';
import { FareBasisFlag } from './fare-basis-flag';

/** What the rules ask of the fare grid. */
export interface FareGridLookup {
  getFareInfoByFareBasisCode(code: string): FareInfo | null;
}

/** Lets fares pass whose flag has the value; with `equalTo` false, those whose flag has any other or none. */
export interface FareBasisFlagRule {
  readonly flag: FareBasisFlag;
  readonly equalTo: boolean;
  readonly value: string;
}

/** Lets fares pass that are in one of the rule's groups; with `equalTo` false, those that are in none. */
export interface FareBasisRestriction {
  readonly rule: FareBasisRestrictionRules;
  readonly equalTo: boolean;
}

/**
 * The fares that one of the rules lets pass, in their own order. A rule on flexible fares is absolute:
 * what the rules before it would let pass no longer counts.
 */
export function ApplyFareBasisRules(
  fares: readonly Fare[],
  rules: readonly FareBasisFlagRule[],
  fareGrid: FareGridLookup,
): readonly Fare[] {
  if (rules.length === 0) return fares;
  const lastOnFlex = rules.findLastIndex(({ flag }) => flag === FareBasisFlag.Flex);
  const effective = rules.slice(Math.max(lastOnFlex, 0));
  const passing = fares.filter(({ FareBasisCode }) => {
    const flags = fareGrid.getFareInfoByFareBasisCode(FareBasisCode)?.fareBasis;
    return flags && effective.some(({ flag, equalTo, value }) => (flags[flag] === value) === equalTo);
  });
  return CommonHelper.DistinctByKeyArray(passing, 'FareSellKey');
}

/** The fares of the classes of service, in the order of these. No ids mean every class. */
export function ApplyClassOfSvcRules(
  fares: readonly Fare[],
  ids: readonly string[],
  fareGrid: FareGridLookup,
): readonly Fare[] {
  if (ids.length === 0) return fares;
  const classOf = ({ FareBasisCode }: Fare) => fareGrid.getFareInfoByFareBasisCode(FareBasisCode)?.classOfService?.id;
  const matching = ids.flatMap((id) => fares.filter((fare) => isSameCode(classOf(fare), id)));
  return CommonHelper.DistinctByKeyArray(matching, 'FareSellKey');
}

export function ApplyFareBasisRestrictions(
  fares: readonly Fare[],
  restriction?: FareBasisRestriction | null,
): readonly Fare[] {
  const groups = restriction?.rule.FareBasisGroups;
  if (!groups) return fares;
  const codes = groups.flatMap(({ FareBasis }) => FareBasis);
  return fares.filter(({ FareBasisCode }) => codes.includes(FareBasisCode) === restriction.equalTo);
}
