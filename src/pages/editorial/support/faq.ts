/*
 * Shows the questions handed over in the page's parameters and requests none itself. The screen is
 * reported by hand: automatic tracking is switched off, and each entry sends the data that
 * getTraceableData builds from the current category.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorialFold } from '~/components/editorial/sections/editorial-fold';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import type { ScreenData } from '~/models/analytics/screen-data';
import { ScreenName } from '~/models/analytics/screen-name';
import type { FaqItem } from '~/models/api/content-server-messages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

export interface FaqParams {
  readonly category: string;
  readonly faqs: readonly FaqItem[];
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    FaqPage: FaqParams;
  }
}

/** The questions of one category. Their texts are shown as they are, markup too. */
@Component({
  selector: 'faq',
  imports: [EditorialFold, EditorialFrame, TranslatePipe],
  template: `
    <editorial-frame [heading]="'PAGE_TITLE.FAQ' | translate">
      <h2 class="tv-section-title">{{ params().category }}</h2>
      @for (faq of params().faqs; track $index) {
        <editorial-fold [heading]="faq.question">{{ faq.answer }}</editorial-fold>
      }
    </editorial-frame>
  `,
})
export class FaqPage extends TraceablePage {
  /**
   * The default lets the template and the report read category and faqs without a check for
   * missing parameters; the page then has no questions.
   */
  readonly params = input<FaqParams>({ category: '', faqs: [] });

  /** The report names the category. */
  override readonly analyticsCfg = { disableScreenAutoTracking: true };

  private readonly analyticsSvc = inject(AnalyticsSvc);

  /**
   * Ionic calls this on each entry, also on coming back to the page, so one instance can report
   * more than once.
   */
  ionViewDidEnter(): void {
    void this.analyticsSvc.setCurrentScreen(this.getTraceableData());
  }

  override getTraceableData(): ScreenData {
    return { screenName: ScreenName.Editorials, contentName: this.params().category };
  }
}
