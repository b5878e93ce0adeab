import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { GaTrackingHeaderClickDirective } from '~/directives/analytics/ga-tracking-header-click';
import { DateHelper } from '~/models/common/date-helper';
import type { LoyaltyHistoryPeriod } from '~/models/loyalty/loyalty-history-filter';
import { LoyaltyHistoryFilter } from '~/models/loyalty/loyalty-history-filter';
import { LoyaltyTransactionType } from '~/models/loyalty/loyalty-transaction-type';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface LoyaltyHistoryFilterParams {
  readonly filters?: LoyaltyHistoryFilter;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    LoyaltyHistoryFilterContent: LoyaltyHistoryFilterParams;
  }
  interface WindowResults {
    LoyaltyHistoryFilterContent: LoyaltyHistoryFilter;
  }
}

const YEARS_BACK = 5;
/** As the browser's own date fields write a day. */
const FIELD_FORMAT = 'YYYY-MM-DD';

const { All, Debit, Credit } = LoyaltyTransactionType;

/** Narrows the movements of points. Every way out but the phone's back button closes it with the new filter. */
@Component({
  selector: 'loyalty-history-filter',
  imports: [
    GaTrackingHeaderClickDirective,
    IonButton,
    IonContent,
    IonFooter,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonToolbar,
    SentenceCasePipe,
    TranslatePipe,
    TvField,
    TvIcon,
    TvWindowHeader,
  ],
  templateUrl: './loyalty-history-filter-content.html',
  styleUrls: ['../../ui/segments.css', './loyalty-history-filter-content.css'],
})
export class LoyaltyHistoryFilterContent {
  readonly params = input<LoyaltyHistoryFilterParams>({});

  private readonly window = inject<OpenWindow<LoyaltyHistoryFilter>>(OpenWindow);

  protected readonly filters = linkedSignal(() => new LoyaltyHistoryFilter(this.params().filters));
  protected readonly transType = [
    { value: All, text: 'LOYALTY.HISTORY_FILTER.All' },
    { value: Debit, text: 'LOYALTY.HISTORY_FILTER.Debit' },
    { value: Credit, text: 'LOYALTY.HISTORY_FILTER.Credit' },
  ];
  protected readonly dateRange = computed(() => {
    const { from, to } = this.filters().dateRange;
    return [
      { end: 'from', text: 'LOYALTY.HISTORY_FILTER.From', day: toFieldText(from) },
      { end: 'to', text: 'LOYALTY.HISTORY_FILTER.To', day: toFieldText(to) },
    ] as const;
  });
  protected readonly calSettings = this.findLimits();

  protected setTransactionType(value: unknown): void {
    this.update({ transactionType: Number(value) });
  }

  /** While a year is being typed the field holds days of the first centuries. */
  protected setDay(end: keyof LoyaltyHistoryPeriod, { value, validity }: HTMLInputElement): void {
    if (!validity.valid) return;
    const day = DateHelper.FormatToDate(value, FIELD_FORMAT);
    // The last day counts to its end.
    if (end === 'to') day?.setHours(23, 59, 59, 999);
    this.update({ dateRange: { ...this.filters().dateRange, [end]: day } });
  }

  protected resetFilter(): void {
    this.filters.set(new LoyaltyHistoryFilter());
  }

  protected dismiss(): void {
    const dateRange = inOrder(this.filters().dateRange);
    void this.window.close(new LoyaltyHistoryFilter({ ...this.filters(), dateRange }));
  }

  private update(fields: Partial<LoyaltyHistoryFilter>): void {
    this.filters.update((filter) => new LoyaltyHistoryFilter({ ...filter, ...fields }));
  }

  private findLimits(): { min: string; max: string } {
    const today = DateHelper.NowInItaly();
    const earliest = new Date(today.getFullYear() - YEARS_BACK, today.getMonth(), today.getDate());
    return { min: toFieldText(earliest), max: toFieldText(today) };
  }
}

/** Two days name the same period in either order. */
function inOrder({ from, to }: LoyaltyHistoryPeriod): LoyaltyHistoryPeriod {
  if (!from || !to || from <= to) return { from, to };
  const [first, last] = [new Date(to), new Date(from)];
  first.setHours(0, 0, 0, 0);
  last.setHours(23, 59, 59, 999);
  return { from: first, to: last };
}

function toFieldText(day: Date | null): string {
  return day ? DateHelper.DateToFormat(day, FIELD_FORMAT) : '';
}
