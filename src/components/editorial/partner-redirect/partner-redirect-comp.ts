/*
 * Shows one editorial page as a title, a text and a list of buttons, and lets the customer take up
 * one of the offers. Every change of the login state and every change of language starts a request
 * through updateContent, which picks the page by login state and drops the items that are not for
 * this audience. Requests may overlap, so they share one gate that decides whether an answer may
 * still be written to the signal behind the template. A tap opens a modal, and what the modal
 * closes with is reported and then followed.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { catchError, distinctUntilChanged, EMPTY, map, merge, mergeMap, of, startWith } from 'rxjs';
import type { Observable } from 'rxjs';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { TvIcon } from '~/components/ui/tv-icon';
import { AnalyticsValue } from '~/models/analytics/analytics-value';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { NewestAnswer } from '~/models/common/newest-answer';
import { EditorialFilter } from '~/models/editorial/editorial-filter';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialCtaRule, leadsOutside } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { Windows } from '~/services/ui/overlays/windows';

/** Offers around the journey: of the loyalty programme's partners for a customer, else the services on the way. */
@Component({
  selector: 'partner-redirect-comp',
  imports: [EditorialMarkup, TvIcon],
  template: `
    @if (editorialData(); as page) {
      <h2 class="tv-section-title">{{ page.title }}</h2>
      <editorial-markup class="tv-small tv-muted" [html]="page.additionalText_a" />
      @if (page.contents?.length) {
        <ul class="tv-card tv-list">
          @for (item of page.contents; track $index) {
            <li>
              <button type="button" class="tv-row" (click)="onItemClick(item)">
                <span>{{ item.title }}</span><tv-icon name="chevron-forward" />
              </button>
            </li>
          }
        </ul>
      }
    }
  `,
  styles: `
    editorial-markup {
      margin: 0 var(--tv-4);
    }
  `,
})
export class PartnerRedirectCompComponent {
  private readonly editorialSvc = inject(EditorialSvc);
  private readonly auth = inject(AuthSvc);
  private readonly ctaRule = inject(EditorialCtaRule);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly windows = inject(Windows);

  /**
   * Undefined until a first page is accepted, and the template draws nothing till then.
   */
  readonly editorialData = signal<EditorialPage | undefined>(undefined);
  private readonly answers = new NewestAnswer();

  constructor() {
    // The value of the notifier is ignored and the login state is read afresh. The null at the
    // start brings the first reading without waiting for an event. Readings of false, false, true
    // lead to two requests, not three.
    const isLogged = this.auth.notifier.pipe(
      startWith(null),
      map(() => this.auth.isCustomerLogged()),
      distinctUntilChanged(),
    );
    // A change of language skips the comparison above, as it needs new texts for the same login
    // state. mergeMap leaves an older request running, so the gate in updateContent has to sort
    // out late answers.
    merge(isLogged, inject(TranslateService).onLangChange)
      .pipe(
        mergeMap(() => this.updateContent()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  async onItemClick(item: EditorialContent): Promise<void> {
    const isCustomerLogged = this.auth.isCustomerLogged();
    const offer = await this.windows.open(
      'PartnerRedirectModalComponent',
      { isCustomerLogged, editorialContent: item },
      { cssClass: 'tv-modal-fit partner-redirect-modal' },
    );
    // An item may lack a title, and toUpperCase needs a string.
    const title = item.title ?? '';
    this.reportScreen(ScreenName.EditorialsPartnerSuccessContent, title.toUpperCase());
    // Waits until the modal is gone. Without a choice nothing is reported or followed.
    const chosen = await offer.closed;
    if (!chosen) return;
    if (leadsOutside(chosen)) {
      // The replacement is a function so that dollar signs in a title stay as they are: as a plain
      // string, "A$$B" would arrive as "A$B".
      const target = AnalyticsValue.RedirectToExternalURL.replace('{{TARGET}}', () => `Partner ${title}`);
      this.reportScreen(ScreenName.EditorialsPartnerRedirectExt, target);
    }
    this.onContentClick(chosen);
  }

  onContentClick(item: EditorialContent): void {
    if (item.deeplink_type) this.ctaRule.followForCustomer(item);
  }

  /** What is shown stays when there is nothing newer. */
  private updateContent(): Observable<unknown> {
    // Has to be taken when the request starts, since the order of these calls tells which request
    // is the newest.
    const accept = this.answers.ask();
    const name = this.auth.isCustomerLogged() ? EditorialPageName.PARTNER : EditorialPageName.TIRVO_GO;
    // Only the first page counts. An empty list of pages gives EMPTY, so the signal keeps its
    // value. Errors end here too: let through, they would end the outer stream, and later changes
    // would load nothing.
    return this.editorialSvc.getEditorialContent(name).pipe(
      mergeMap(({ pages: [page] }) => (page ? of(page) : EMPTY)),
      map((page) => {
        // Read when the answer is there, so a login during the request counts for the filter.
        const audience = EditorialFilter.Loyalty2EditorialFilterLevel(this.auth);
        const contents = EditorialFilter.GetContentsByFilterLevel(page.contents, audience);
        accept(() => this.editorialData.set({ ...page, contents }));
      }),
      catchError(() => EMPTY),
    );
  }

  private reportScreen(screenName: ScreenName, contentName: string): void {
    void this.analyticsSvc.setCurrentScreen({ screenName, contentName });
  }
}
