import { Directive, inject, input } from '@angular/core';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';

/** Reports taps on a button of the header: `<button ga-tracking-header-click gaLabel="HeaderFilterOpen">`. */
@Directive({ selector: '[ga-tracking-header-click]', host: { '(click)': 'track()' } })
export class GaTrackingHeaderClickDirective {
  readonly gaLabel = input<keyof typeof AnalyticsValue | ''>('');

  private readonly analyticsSvc = inject(AnalyticsSvc);

  protected track(): void {
    const label = this.gaLabel();
    if (label) void this.analyticsSvc.trackHeaderMenuInteraction(AnalyticsValue[label]);
  }
}
