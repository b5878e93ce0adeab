import type { PaxSSR } from '~/models/api/booking-records';
import type { Cart } from '~/models/booking/cart/cart';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { CommonHelper } from '~/models/common/common-helper';

/** What the boat to or from an island costs on each side of a booking. */
export interface SeaCharges {
  /** Under which the boat is sold; empty for a booking without one. */
  readonly code: string;
  readonly out: number;
  readonly in: number;
}

/** Takes the codes of all boats. They may be on one side only, be it the return. */
export function readSeaCharges({ journeyOut, journeyIn }: Cart, codes: readonly string[]): SeaCharges {
  const [out, back] = [journeyOut, journeyIn].map((journey) => readCharge(journey, codes));
  return { code: out.code || back.code, out: out.amount, in: back.amount };
}

function readCharge(journey: JourneyView | null, codes: readonly string[]): { code: string; amount: number } {
  const services: readonly PaxSSR[] = journey?.pristine.Segments.find(({ PaxSSRs }) => PaxSSRs)?.PaxSSRs ?? [];
  const boat = services.find(({ FeeCode }) => codes.includes(FeeCode));
  if (!boat) return { code: '', amount: 0 };
  const seats = services.filter(({ FeeCode }) => FeeCode.includes(boat.FeeCode)).length;
  return { code: boat.FeeCode, amount: CommonHelper.RoundToDecimals(seats * (boat.Amount ?? 0), 2) };
}
