import { Directive, inject } from '@angular/core';
import { DidomiSvc } from '~/services/analytics/didomi-svc';

/** On a button: opens the traveller's privacy choices. */
@Directive({ selector: '[consents-preferences-click]', host: { '(click)': 'onClick()' } })
export class ConsentPrefsDirective {
  private readonly didomiSvc = inject(DidomiSvc);

  protected onClick(): void {
    this.didomiSvc.showPreferences().catch(() => undefined);
  }
}
