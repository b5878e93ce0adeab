import { Directive, inject } from '@angular/core';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';

/** On the logo's button in a header: leads to Home and forgets the way there. */
@Directive({ selector: '[navigation-reset]', host: { '(click)': 'reset()' } })
export class NavigationResetDirective {
  private readonly navigationHelper = inject(NavigationHelper);
  private readonly analyticsSvc = inject(AnalyticsSvc);

  protected reset(): void {
    void this.navigationHelper.resetToHomePage({}, { animated: true, direction: 'back' });
    void this.analyticsSvc.trackHeaderMenuInteraction(AnalyticsValue.HeaderHome);
  }
}
