import { Language } from '~/config/language';
import { isSameCode } from '~/models/common/is-same-code';

export interface VipDiscountsDocument {
  ScontoVipList?: {
    ScontoVip?: {
      $?: { loyaltyLevel: string };
      MaxPaxCount?: string[];
      Promocode?: string[];
      HtmlContentITA?: string[];
      HtmlContentENG?: string[];
    }[];
  };
}

/** The promo code that belongs to a level of the loyalty programme. */
export interface VipDiscount {
  readonly level: string;
  readonly maxPaxCount: number;
  readonly promocode: string;
  readonly contentHtml: string;
}

export function findVipDiscount(
  document: VipDiscountsDocument | null,
  level: string | number,
  language: Language,
): VipDiscount | null {
  const discount = document?.ScontoVipList?.ScontoVip?.find(({ $ }) => isSameCode($?.loyaltyLevel, String(level)));
  if (!discount?.$) return null;
  const content = language === Language.IT ? discount.HtmlContentITA : discount.HtmlContentENG;
  return {
    level: discount.$.loyaltyLevel,
    maxPaxCount: Number(discount.MaxPaxCount?.[0]),
    promocode: discount.Promocode?.[0] ?? '',
    contentHtml: content?.[0] ?? '',
  };
}
