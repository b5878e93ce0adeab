import type { HoldBookingAnswer } from '~/models/api/booking-messages';
import { ErrorCode } from '~/models/api/error-code';

/** The key of the text that tells what a change of the booking has cost its ancillaries; empty when nothing. */
export function getWarningsOnHold({ Warnings }: HoldBookingAnswer): '' | '1047' | '1506_1507' {
  const codes = Warnings?.map(({ Code }) => Code) ?? [];
  if (codes.includes(ErrorCode.UnableToReassignSSR)) return '1047';
  const isSoldOut =
    codes.includes(ErrorCode.AncillaryUpgradeWarning) || codes.includes(ErrorCode.AncillaryLoungeWarning);
  return isSoldOut ? '1506_1507' : '';
}
