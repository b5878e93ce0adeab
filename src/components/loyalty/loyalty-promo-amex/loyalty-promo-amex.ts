/*
 * Shows an editorial page as a list of titles with its picture, and opens the AMEX page when an
 * entry is chosen. The page comes from EditorialSvc through inEachLanguage into a signal; while
 * that signal is undefined, nothing is rendered.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, map } from 'rxjs';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { EditorialList } from '~/components/editorial/sections/editorial-list';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { NavPages } from '~/models/ui/nav-pages';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { inEachLanguage } from '~/services/ui/in-each-language';
import { PageStack } from '~/services/ui/navigation/page-stack';

/** Leads to the page about the partner's credit card. */
@Component({
  selector: 'loyalty-promo-amex',
  imports: [EditorialList, EditorialPicture],
  template: `
    @if (fidelityProgramC(); as page) {
      <editorial-list [heading]="page.title" [items]="page.contents" titlesOnly (choose)="goToDetailPage()">
        <editorial-picture [of]="page" />
      </editorial-list>
    }
  `,
})
export class LoyaltyPromoAmexComponent {
  private readonly nav = inject(PageStack);
  private readonly editorialSvc = inject(EditorialSvc);

  /**
   * Undefined before the first answer and also when the answer has an empty pages array. A failure
   * is caught on the single request, because an error that got as far as toSignal would be thrown
   * when the template reads the signal.
   */
  protected readonly fidelityProgramC = toSignal(
    inEachLanguage(() =>
      this.editorialSvc.getEditorialContent(EditorialPageName.FIDELITY_PROGRAM_C).pipe(
        map(({ pages }): EditorialPage | undefined => pages[0]),
        catchError(() => EMPTY),
      ),
    ),
  );

  /**
   * The chosen entry isn't passed on: whichever it is, the same page opens.
   */
  goToDetailPage(): void {
    void this.nav.push(NavPages.AMEX);
  }
}
