import type { ReleaseRule } from '~/models/api/content-server-messages';
import { CommonHelper } from '~/models/common/common-helper';

const ANY = '*';

const DEFAULT_RULE: ReleaseRule = {
  release_target: ANY,
  show_boarding: false,
  show_signin: false,
  show_boarding_update: false,
  show_signin_update: false,
};

/** What the first launch, or the first of a release, offers. */
export interface ReleaseOffers {
  readonly boarding: boolean;
  readonly signIn: boolean;
}

/** An entry is a version, "*", or two of them with "-" between: "3.0.0-*". */
function isFrom(entry: string, release: string): boolean {
  const [first, last = first, ...more] = entry.split('-');
  const isAfterFirst = first === ANY || CommonHelper.compareVersionNumbers(release, first) >= 0;
  const isBeforeLast = last === ANY || CommonHelper.compareVersionNumbers(release, last) <= 0;
  return more.length === 0 && isAfterFirst && isBeforeLast;
}

/** Whether the rule is about this release, on a device that ran the other one before. */
function applyReleaseRule({ release_from, release_target }: ReleaseRule, release: string, before: string): boolean {
  if (!release_target || !release_from?.some((entry) => isFrom(entry, before))) return false;
  return release_target === ANY || CommonHelper.compareVersionNumbers(release_target, release) === 0;
}

/** What the rule offers at this launch; null when it does not say. */
export function readReleaseRule(
  sent: ReleaseRule,
  launch: { readonly isFirst: boolean; readonly release: string; readonly releaseBefore: string },
): ReleaseOffers | null {
  const rule = { ...DEFAULT_RULE, ...sent };
  if (!applyReleaseRule(rule, launch.release, launch.releaseBefore)) return null;
  const [boarding, signIn] = launch.isFirst
    ? [rule.show_boarding, rule.show_signin]
    : [rule.show_boarding_update ?? rule.show_boarding, rule.show_signin_update ?? rule.show_signin];
  return { boarding: !!boarding, signIn: !!signIn };
}
