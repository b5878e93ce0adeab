import type { HoldBookingAnswer } from '~/models/api/booking-messages';
import type { Journey } from '~/models/api/booking-records';
import { ErrorCode } from '~/models/api/error-code';
import type { RefundOptionSolutions } from '~/models/booking/ancillaries/refund-option';
import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import { LoyaltyBenefitStatus } from '~/models/loyalty/loyalty-benefit-status';
import type { FlowExtraRules } from './flow-extra-rules';
import { getBenefitAcquired } from './hold-answer';

const ANY_NUMBER = 99_999;

/** Reads from the answer to a hold what concerns ancillaries. Whatever is missing counts as nothing to read. */
export class HoldResponseReader {
  constructor(private readonly apiResponse: HoldBookingAnswer | null = null) {}

  get journeys(): readonly Journey[] {
    return this.apiResponse?.Booking?.Journeys ?? [];
  }

  /** The option is sold for the whole trip: without it on the way there it counts as absent. */
  getAncillaryRefundOption(): RefundOptionSolutions | null {
    const [outbound, inbound] = this.journeys.map(({ AncillaryService }) => AncillaryService?.ErasabilityOption);
    if (!outbound) return null;
    return { outbound: [{ data: outbound }], ...(inbound && { inbound: [{ data: inbound }] }) };
  }

  parseLoyaltyBenefitData(): LoyaltyBenefit | null {
    return getBenefitAcquired(this.apiResponse);
  }

  parseBenefitStatus(): LoyaltyBenefitStatus {
    return this.journeys.find(({ BenefitStatus }) => BenefitStatus)?.BenefitStatus ?? LoyaltyBenefitStatus.None;
  }

  parseExtraInfo(): FlowExtraRules {
    const rules = this.apiResponse?.Booking?.ExtraInfo?.TirvoStarRegistrationRules;
    if (!rules) return {};
    const { PowerOn, PaxNumber, InvitationCode } = rules;
    return {
      tirvoStarRegistrationRules: {
        powerOn: PowerOn,
        paxNumber: PaxNumber || ANY_NUMBER,
        invitationCode: InvitationCode ?? '',
      },
    };
  }

  /** No seat is free to the end: a single traveller changes seats along the way. */
  isSnakeMode(): boolean {
    return !!this.apiResponse?.Warnings?.some(({ Code }) => Code === ErrorCode.IsMultiLegActiveWarning);
  }
}
