import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, map } from 'rxjs';
import { LoyaltyBadgeComponent } from '~/components/loyalty/loyalty-badge/loyalty-badge';
import { TvIcon } from '~/components/ui/tv-icon';
import type { LoyaltyBenefitLine } from '~/models/api/content-server-messages';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyBenefitsHelper } from '~/models/loyalty/loyalty-benefits-helper';
import { LoyaltyConfig, LoyaltyTableKey } from '~/models/loyalty/loyalty-config';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { LoyaltyBenefitsSvc } from '~/services/loyalty/loyalty-benefits-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { inEachLanguage } from '~/services/ui/in-each-language';

const MAX_AGE_MSEC = 600_000;
/** The first benefits stand alone, the others under a heading. */
const MAIN_BENEFITS = 3;

/** What each level of the customer's category gives, one level at a time, from the customer's own. */
@Component({
  selector: 'loyalty-benefits-table',
  imports: [LoyaltyBadgeComponent, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  templateUrl: './loyalty-benefits-table.html',
  styleUrl: './loyalty-benefits-table.css',
})
export class LoyaltyBenefitsTableComponent {
  readonly customer = input<Agent | null>();

  private readonly iabSvc = inject(IabSvc);
  private readonly benefitsSvc = inject(LoyaltyBenefitsSvc);
  private readonly cacheSvc = inject(CacheSvc);

  private readonly benefitsHelper = toSignal(
    inEachLanguage(() =>
      this.cacheSvc.get(CacheKey.LoyaltyBenefits, this.benefitsSvc.sync(), MAX_AGE_MSEC).pipe(
        map((content) => new LoyaltyBenefitsHelper(content)),
        catchError(() => EMPTY),
      ),
    ),
  );

  private readonly customerLevel = computed(() => this.customer()?.LoyaltyInfo?.LoyaltyLevel ?? '');
  private readonly categoryInfos = computed(() => LoyaltyConfig.Levels.getCategoryInfo(this.customerLevel()));
  private readonly codes = computed(() => this.categoryInfos()?.codes ?? []);
  protected readonly isAmexHolder = computed(() => this.customer()?.isAmexHolder ?? false);

  /** Stays when the customer's record is renewed, as long as it belongs to the customer's category. */
  private readonly currentLevel = linkedSignal<readonly string[], string>({
    source: this.codes,
    computation: (codes, previous) =>
      previous && codes.includes(previous.value) ? previous.value : this.customerLevel(),
  });

  protected readonly modelVM = computed(() => this.parseViewModel(this.currentLevel()));

  prevLevel(): void {
    this.step(-1);
  }

  nextLevel(): void {
    this.step(1);
  }

  openTermsAndConditionsUrl(): void {
    const url = this.modelVM()?.extras.url;
    if (url && /^https?:\/\//i.test(url)) this.iabSvc.createBrowserTab(url);
  }

  private step(by: -1 | 1): void {
    const next = this.neighbour(by);
    if (next) this.currentLevel.set(next);
  }

  private neighbour(by: -1 | 1): string | undefined {
    return this.codes()[this.codes().indexOf(this.currentLevel()) + by];
  }

  private parseViewModel(code: string) {
    const [file, category] = [this.benefitsHelper(), this.categoryInfos()];
    if (!file || !category || !code) return undefined;
    const isAmexHolder = this.isAmexHolder();
    const benefits = file.getBenefits(code, isAmexHolder).map((line) => ({ ...line, cell: readCell(line) }));
    const extras = file.getExtras(code, isAmexHolder) ?? {};
    const canBrowse = category.upgradeMode === 'byProgram';
    return {
      currentLevel: code,
      name: LoyaltyLevelHelper.AsLabel(code),
      isCustomerLvl: code === this.customerLevel(),
      /** The names of the levels on either side, where the customer may look at them. */
      previous: canBrowse ? LoyaltyLevelHelper.AsLabel(this.neighbour(-1) ?? '') : '',
      next: canBrowse ? LoyaltyLevelHelper.AsLabel(this.neighbour(1) ?? '') : '',
      advantages: this.parseAdvantagesLabels(),
      parts: [benefits.slice(0, MAIN_BENEFITS), benefits.slice(MAIN_BENEFITS)].filter(({ length }) => length > 0),
      extras: {
        title: extras[LoyaltyTableKey.FooterTableTitle] ?? '',
        url: extras[LoyaltyTableKey.FooterTableBody] ?? '',
      },
    };
  }

  /** By the customer, whatever level is looked at. */
  private parseAdvantagesLabels(): { title: string; description: string } {
    const level = this.customerLevel();
    const name = LoyaltyLevelHelper.IsVipLevel(level) ? level : this.isAmexHolder() ? 'Amex' : 'Standard';
    const prefix = `LOYALTY.LEVELS.Advantages.${name}`;
    return { title: `${prefix}.title`, description: `${prefix}.description` };
  }
}

const readCell = ({ value }: LoyaltyBenefitLine): 'yes' | 'no' | 'value' | 'none' => {
  if (typeof value === 'boolean') return value ? 'yes' : 'no';
  return value ? 'value' : 'none';
};
