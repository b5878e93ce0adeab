import { inject, Injectable } from '@angular/core';
import type { CallToAction } from '~/models/api/content-server-messages';
import { UrlHelper } from '~/models/common/url-helper';
import { EditorialFilter } from '~/models/editorial/editorial-filter';
import { AuthSvc } from '~/services/customer/auth-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { IabSvc } from '~/services/ui/iab-svc';

/** Whether a tap leads to a web page, which can be shown before the app has started. */
export const leadsOutside = ({ deeplink_type: type }: CallToAction): boolean => type?.toLowerCase() === 'external';

/** Does what a tap on editorial content asks for: shows a web page beside the app, or a place in the app. */
@Injectable({ providedIn: 'root' })
export class EditorialCtaRule {
  private readonly iabSvc = inject(IabSvc);
  private readonly deepLinker = inject(DeepLinker);
  private readonly auth = inject(AuthSvc);

  follow(action: CallToAction): void {
    const { deeplink_type: type, deeplink_params: params } = action;
    if (!leadsOutside(action)) {
      this.deepLinker.jumpTo(type, params);
      return;
    }
    const address = params?.split('|#|', 1)[0];
    if (address && UrlHelper.IsValidExternalUrl(address)) this.iabSvc.createBrowserTab(address);
  }

  /** Where the content asks for the customer's number, the action gets the one of whoever taps. */
  followForCustomer(action: CallToAction): void {
    const deeplink_params = EditorialFilter.SetDynamicDeeplinkValues(action.deeplink_params, this.auth);
    this.follow({ ...action, deeplink_params });
  }
}
