import type { AncillaryEditingAction } from '~/models/booking/hold/ancillary-edits';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import { LoyaltyBenefitStatus } from '~/models/loyalty/loyalty-benefit-status';
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import { keyOfEdit } from './change-edits';

/** How a loyalty benefit is presented where ancillaries are sold. */
export interface BenefitUxRecap {
  readonly status: LoyaltyBenefitStatus;
  /** Above the offers. */
  readonly headerMode: 'none' | 'asReminder' | 'asCounter' | 'asNotCovered';
  /** On the offer of a lounge. */
  readonly action: 'none' | 'included' | 'includedWithAddPax' | 'selectable';
}

const PRESENTATIONS: Readonly<Partial<Record<LoyaltyBenefitStatus, Partial<BenefitUxRecap>>>> = {
  [LoyaltyBenefitStatus.UnlimitedIncluded]: { action: 'included' },
  [LoyaltyBenefitStatus.UnlimitedIncludedWithCompanion]: { action: 'includedWithAddPax' },
  [LoyaltyBenefitStatus.AnyTechnical]: { headerMode: 'asReminder' },
  [LoyaltyBenefitStatus.LimitedCovers]: { headerMode: 'asCounter', action: 'selectable' },
  [LoyaltyBenefitStatus.LimitedNotCovers]: { headerMode: 'asNotCovered' },
};

const KINDS: Readonly<Partial<Record<AncillaryServiceTarget, AncillaryKind>>> = {
  [AncillaryServiceTarget.Lounge]: AncillaryKind.Lounge,
  [AncillaryServiceTarget.ProductUpgrade]: AncillaryKind.Upgrade,
};

/** The customer's free accesses, and what the choices of this booking leave of them. It never changes: each choice gives a new one. */
export class LoyaltyBenefitMng {
  constructor(
    readonly benefitData: LoyaltyBenefit | null,
    readonly benefitStatus: LoyaltyBenefitStatus,
    /** Each choice uses an access for everybody who has a seat. */
    private readonly passengerWithSeatsCount: number,
    private readonly chosen: readonly string[] = [],
  ) {}

  /** The accesses left. */
  get remaining(): number {
    return this.available - this.covered.length * this.passengerWithSeatsCount;
  }

  getBenefitUxRecap(): BenefitUxRecap {
    return { status: this.benefitStatus, headerMode: 'none', action: 'none', ...PRESENTATIONS[this.benefitStatus] };
  }

  /** Whether the accesses pay for this lounge too. */
  coversLounge(station: string): boolean {
    return this.covered.includes(station) || this.remaining >= this.passengerWithSeatsCount;
  }

  updateSelected<Target extends AncillaryServiceTarget>(
    target: Target,
    { action, data }: AncillaryEditingAction<Target>,
  ): LoyaltyBenefitMng {
    const isConcerned = this.benefitStatus !== LoyaltyBenefitStatus.None && this.benefitData?.type === KINDS[target];
    if (!isConcerned) return this;
    const key = keyOfEdit(data);
    const others = this.chosen.filter((other) => other !== key);
    const chosen = action.startsWith('add') ? [...others, key] : others;
    return new LoyaltyBenefitMng(this.benefitData, this.benefitStatus, this.passengerWithSeatsCount, chosen);
  }

  private get available(): number {
    return Math.max(0, this.benefitData?.remainingAvailability ?? 0);
  }

  /** Each for everybody or not at all, in the order in which they were chosen, as the back end counts them. */
  private get covered(): readonly string[] {
    return this.chosen.slice(0, Math.floor(this.available / this.passengerWithSeatsCount));
  }
}
