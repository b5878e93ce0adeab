import { LoyaltyLevel } from './loyalty-level';

type Step = readonly [from: number, to: number, css: string];

const exactly = (points: number, css: string): Step => [points, points, css];
const upTo = (points: number, css: string): Step => [-Infinity, points, css];
const from = (points: number, css: string): Step => [points, Infinity, css];

/** In each name, "lv-0" is the start of a level, "lv-1" and "lv-2" are the halves of the way to the next one. */
const CONSUMER: readonly Step[] = [
  exactly(0, 'consumer-member-lv-0'),
  upTo(350, 'consumer-member-lv-1'),
  upTo(799, 'consumer-member-lv-2'),
  exactly(800, 'consumer-premium-lv-0'),
  upTo(1650, 'consumer-premium-lv-1'),
  upTo(2499, 'consumer-premium-lv-2'),
  exactly(2500, 'consumer-privilege-lv-0'),
  upTo(4500, 'consumer-privilege-lv-1'),
  upTo(6499, 'consumer-privilege-lv-2'),
  from(6500, 'consumer-platinum-lv-0'),
];

const PREMIUM: readonly Step[] = [
  exactly(0, 'corporate-premium-lv-0'),
  upTo(1250, 'corporate-premium-lv-1'),
  upTo(2499, 'corporate-premium-lv-2'),
];
const PRIVILEGE: readonly Step[] = [
  exactly(2500, 'corporate-privilege-lv-0'),
  upTo(4500, 'corporate-privilege-lv-1'),
  upTo(6499, 'corporate-privilege-lv-2'),
];
const PRIVILEGE_PLUS: readonly Step[] = [from(6500, 'corporate-platinum-lv-0')];

const BY_LEVEL: Partial<Record<string, readonly Step[]>> = {
  [LoyaltyLevel.Premium]: PREMIUM,
  [LoyaltyLevel.CorporatePremium]: PREMIUM,
  [LoyaltyLevel.Privilege]: PRIVILEGE,
  [LoyaltyLevel.CorporatePrivilege]: PRIVILEGE,
  [LoyaltyLevel.PrivilegePlus_exPlatinum]: PRIVILEGE_PLUS,
  [LoyaltyLevel.CorporatePrivilegePlus_exPlatinum]: PRIVILEGE_PLUS,
};

const find = (steps: readonly Step[], points: number): string =>
  steps.find(([least, most]) => points >= least && points <= most)?.[2] ?? '';

/** How far the bar is filled: consumers rise by their points alone. */
export const consumerBarCss = (qualifyingPoints: number): string => find(CONSUMER, qualifyingPoints);

/** Holders of the partner's card and corporate customers are judged within their own level. */
export const levelBarCss = (level: string, qualifyingPoints: number): string =>
  find(BY_LEVEL[level] ?? [], qualifyingPoints);
