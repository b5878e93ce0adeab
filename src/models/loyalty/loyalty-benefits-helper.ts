import type {
  LoyaltyBenefitLine,
  LoyaltyBenefitsContent,
  LoyaltyBenefitsLevel,
} from '~/models/api/content-server-messages';

/** Finds in the benefits file what belongs to a level. Holders of the partner's card have entries of their own. */
export class LoyaltyBenefitsHelper {
  constructor(public state: LoyaltyBenefitsContent | null = null) {}

  setState(content: LoyaltyBenefitsContent): void {
    this.state = content;
  }

  getLevelInfo(code: string, amexHolder: boolean): LoyaltyBenefitsLevel | undefined {
    return this.state?.levels?.find((level) => level.code === code && level.amexHolder === amexHolder);
  }

  /** With `recapOnly`, the short words for those that the level has. */
  getBenefits(code: string, amexHolder: boolean, recapOnly?: false): LoyaltyBenefitLine[];
  getBenefits(code: string, amexHolder: boolean, recapOnly: true): string[];
  getBenefits(code: string, amexHolder: boolean, recapOnly = false): LoyaltyBenefitLine[] | string[] {
    const benefits = this.getLevelInfo(code, amexHolder)?.benefits ?? [];
    return recapOnly ? benefits.flatMap(({ value, recap }) => (value === false ? [] : (recap ?? []))) : benefits;
  }

  /** By their keys; nothing for a level that the file lacks. */
  getExtras(code: string, amexHolder: boolean): Readonly<Record<string, string | undefined>> | null {
    const level = this.getLevelInfo(code, amexHolder);
    if (!level) return null;
    const extras = this.state?.extras?.find(({ id }) => id === level.extrasId);
    return Object.fromEntries((extras?.attributes ?? []).map(({ key, value }) => [key, value]));
  }
}
