import { ErrorCode, WarningDetail } from '../../../src/models/api/error-code';
import type { AgentMessage } from '../../../src/models/api/session-messages';

export interface Reduction {
  readonly code: string;
  readonly percent: number;
}

export interface PromoRefusal {
  readonly refusedWith: ErrorCode;
  readonly details?: string;
}

/** The codes of the highest levels, for their customers only. */
export const VIP_DISCOUNTS = [
  { level: 'Platinum_Vip', passengers: 4, code: 'VIPPLATINUM', percent: 15 },
  { level: 'Black_Vip', passengers: 6, code: 'VIPBLACK', percent: 25 },
] as const;

/** Codes for everybody. The last two exist, but never bring anything. */
const PUBLIC_CODES: Readonly<Record<string, Omit<Reduction, 'code'> | PromoRefusal>> = {
  TIRVO20: { percent: 20 },
  TIRVO5: { percent: 5 },
  OTHERDAY: { refusedWith: ErrorCode.PromoCodeInapplicable },
  SOLDOUT: { refusedWith: ErrorCode.OtherServiceInformation, details: WarningDetail.PromotionNotApplied },
};

/** What promotions made for one customer bring, by their ids. */
const PERSONAL_REDUCTIONS: Readonly<Record<string, number>> = { 'PRO-3300': 20 };
export const SPECIAL_FARE_PROMOTIONS: readonly string[] = ['FAR-4100'];
/** In cents. */
export const PERSONAL_VOUCHERS: Readonly<Record<string, { amount: number; from: number }>> = {
  'VCH-2040': { amount: 1000, from: 2000 },
};

export const ownsPromotion = (customer: AgentMessage | null, id: string): boolean =>
  customer?.AvailablePromotions?.some(({ PromotionId }) => PromotionId === id) === true;

/** What a typed code, or a personal promotion's id, takes off the price for so many passengers. */
export function judgePromotion(
  code: string,
  customer: AgentMessage | null,
  passengers: number,
): Reduction | PromoRefusal {
  const name = code.toUpperCase();
  const vip = VIP_DISCOUNTS.find((discount) => discount.code === name);
  if (vip) {
    const isTheirs = customer?.LoyaltyLevel === vip.level && passengers <= vip.passengers;
    return isTheirs ? { code: name, percent: vip.percent } : { refusedWith: ErrorCode.PromoCodeInapplicable };
  }
  if (name in PERSONAL_REDUCTIONS && ownsPromotion(customer, name))
    return { code: name, percent: PERSONAL_REDUCTIONS[name] };
  const found = PUBLIC_CODES[name] ?? { refusedWith: ErrorCode.PromoCodeNotFound };
  return 'percent' in found ? { code: name, percent: found.percent } : found;
}
