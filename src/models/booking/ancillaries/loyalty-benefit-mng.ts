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
    private readonly covered: readonly string[] = [],
  ) {}

  /** The accesses left. */
  get remaining(): number {
    const used = this.covered.length * this.passengerWithSeatsCount;
    return Math.max(0, (this.benefitData?.remainingAvailability ?? 0) - used);
  }

  getBenefitUxRecap(): BenefitUxRecap {
    return { status: this.benefitStatus, headerMode: 'none', action: 'none', ...PRESENTATIONS[this.benefitStatus] };
  }

  /** Whether the accesses pay for this lounge too. */
  coversLounge(station: string): boolean {
    return this.covered.includes(station) || this.remaining >= this.passengerWithSeatsCount;
  }

  /** A choice is covered for everybody or not at all. What is removed gives back only what it has taken. */
  updateSelected<Target extends AncillaryServiceTarget>(
    target: Target,
    { action, data }: AncillaryEditingAction<Target>,
  ): LoyaltyBenefitMng {
    const isConcerned = this.benefitStatus !== LoyaltyBenefitStatus.None && this.benefitData?.type === KINDS[target];
    if (!isConcerned) return this;
    const key = keyOfEdit(data);
    const others = this.covered.filter((other) => other !== key);
    if (!action.startsWith('add')) return this.cover(others);
    const isCovered = others.length < this.covered.length || this.remaining >= this.passengerWithSeatsCount;
    return isCovered ? this.cover([...others, key]) : this;
  }

  private cover(covered: readonly string[]): LoyaltyBenefitMng {
    return new LoyaltyBenefitMng(this.benefitData, this.benefitStatus, this.passengerWithSeatsCount, covered);
  }
}
