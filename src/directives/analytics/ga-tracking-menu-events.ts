import { Directive, inject } from '@angular/core';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';

/** On the side menu: reports that it opens and that it closes. */
@Directive({
  selector: '[ga-tracking-menu-events]',
  host: { '(ionDidOpen)': 'track()', '(ionDidClose)': 'track()' },
})
export class GaTrackingMenuEventsDirective {
  private readonly analyticsSvc = inject(AnalyticsSvc);

  protected track(): void {
    void this.analyticsSvc.trackHeaderMenuInteraction(AnalyticsValue.BurgerMenu);
  }
}
