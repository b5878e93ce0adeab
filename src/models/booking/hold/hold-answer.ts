import type { HoldBookingAnswer } from '~/models/api/booking-messages';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import { LoyaltyBenefitParser } from '~/models/loyalty/loyalty-benefit-parser';

/** What the answer to a hold tells beside the booking. */

/** The code of a hold that was never sent: the traveller has bought the ticket already, without hearing of it. */
export const PURCHASE_DONE = 'PURCHASE_DONE';

const FINAL_REFUSALS: readonly ErrorApi['code'][] = [ErrorCode.FailedToAssignSeats, PURCHASE_DONE];

/** After it no other hold of this booking can succeed. */
export const endsBooking = (failure: unknown): failure is ErrorApi =>
  failure instanceof ErrorApi && FINAL_REFUSALS.includes(failure.code);

/** The key of the text that tells what a change of the booking has cost its ancillaries; empty when nothing. */
export function getWarningsOnHold({ Warnings }: HoldBookingAnswer): '' | '1047' | '1506_1507' {
  const codes = Warnings?.map(({ Code }) => Code) ?? [];
  if (codes.includes(ErrorCode.UnableToReassignSSR)) return '1047';
  const isSoldOut =
    codes.includes(ErrorCode.AncillaryUpgradeWarning) || codes.includes(ErrorCode.AncillaryLoungeWarning);
  return isSoldOut ? '1506_1507' : '';
}

/** The loyalty benefit that pays an ancillary of the booking. */
export function getBenefitAcquired(answer: HoldBookingAnswer | null): LoyaltyBenefit | null {
  const journey = answer?.Booking?.Journeys?.find(({ LoyaltyBenefit }) => LoyaltyBenefit);
  return LoyaltyBenefitParser.ParseData(journey?.LoyaltyBenefit)[0] ?? null;
}
