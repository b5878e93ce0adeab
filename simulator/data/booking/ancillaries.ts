import { INSTALLATION } from '../../../src/config/installation';
import { FeeCode } from '../../../src/models/booking/charges/fee-code';
import { LOUNGES, UPGRADES } from '../content-documents';
import type { Product } from '../fare-catalogue';

/** What can be added to a journey. Prices are cents, or points where it says so. */

/** For each passenger. */
export const LOUNGE = { price: 2500, points: 900 };

/** The fee codes of a station's lounge: paid, and granted by the loyalty programme. */
export const loungeCodesOf = (station: string): { paid: string; free: string } | undefined => {
  const [paid, free] = LOUNGES[station] ?? [];
  return paid ? { paid, free: free ?? paid } : undefined;
};

const DOGS: Readonly<Partial<Record<Product, { code: FeeCode; price: number }>>> = {
  S: { code: FeeCode.PET_KELVRA, price: 1000 },
  T: { code: FeeCode.PET_OMBRISK, price: 1500 },
  P: { code: FeeCode.PET_FALDENO, price: 2000 },
  C: { code: FeeCode.PET_QUILLOR, price: 2500 },
};
/** Dogs are not taken into compartments. */
export const dogFeeOf = (product: Product) => DOGS[product];
export const isDogFee = (fee: string) => Object.values(DOGS).some(({ code }) => code === (fee as FeeCode));
export const DOG_KIT = { code: FeeCode.PET_KIT, price: 800 };

/** Makes any fare refundable. Its price is a part of the fare. */
export const REFUND_OPTION = { percentOfFare: 5, atLeast: 200, refundedPercent: 80, untilMinutes: 1440 };

/** The boats that continue a train journey, for each passenger. */
export const BOATS: Readonly<Record<string, number>> = { HCPR: 2350, HISC: 1900 };
/** Of the carriers that run what is not the operator's own; without its host. */
export const PARTNER_PAGE = `${new URL(INSTALLATION.webSite).pathname}whitelabel-app`;

/** The class in which an upgrade lets its passengers travel. */
export const UPGRADED_PRODUCTS: Readonly<Record<string, Product>> = Object.fromEntries(
  UPGRADES.map(([code, , product]) => [code, product]),
);
/** For each passenger, after the purchase. */
export const LATER_UPGRADE = { price: 1500, points: 600 };

/** Leaving on an earlier train of the same day, for each passenger. */
export const LEAVE_NOW_PRICE = 900;
/** Changing a ticket that was not paid in euro, for each passenger. */
export const CHANGE_IN_KIND_PRICE = 500;
