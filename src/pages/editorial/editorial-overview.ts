import { inject } from '@angular/core';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { contentDetailFor } from '~/models/editorial/content-detail';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { PlatformInfo } from '~/services/device/platform-info';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { EditorialScreen } from './editorial-screen';

/** A page of the operator's content that stays as it was read, and whose items open on a page of their own. */
export abstract class EditorialOverview extends EditorialScreen {
  protected readonly nav = inject(PageStack);
  protected readonly analyticsSvc = inject(AnalyticsSvc);
  protected readonly isTablet = inject(PlatformInfo).isTablet;
  protected override readonly readsOnce = true;

  protected openDetail(item: EditorialContent): void {
    const reader = { isTablet: this.isTablet, isAnonymous: this.isAnonymous() };
    void this.nav.push(NavPages.EDITORIAL_CONTENT_DETAILS, contentDetailFor(item, reader));
  }
}
