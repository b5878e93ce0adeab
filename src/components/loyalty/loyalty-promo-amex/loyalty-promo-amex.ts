import { Component, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { catchError, EMPTY, map, switchMap } from 'rxjs';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { EditorialList } from '~/components/editorial/sections/editorial-list';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { NavPages } from '~/models/ui/nav-pages';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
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

  protected readonly fidelityProgramC = toSignal(
    toObservable(inject(SettingsSvc).language).pipe(switchMap(() => this.readContent())),
  );

  goToDetailPage(): void {
    void this.nav.push(NavPages.AMEX);
  }

  private readContent(): Observable<EditorialPage | undefined> {
    return this.editorialSvc.getEditorialContent(EditorialPageName.FIDELITY_PROGRAM_C).pipe(
      map(({ pages }) => pages[0]),
      catchError(() => EMPTY),
    );
  }
}
