import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, map } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { NavPages } from '~/models/ui/nav-pages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { PlatformInfo } from '~/services/device/platform-info';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';

/** Leads to the page about the partner's credit card. */
@Component({
  selector: 'loyalty-promo-amex',
  imports: [SafeHtmlPipe, TvIcon],
  template: `
    @if (fidelityProgramC(); as page) {
      <h2 class="tv-section-title" [innerHTML]="page.title | safeHtml"></h2>
      <section class="tv-card tv-list">
        @if (isTablet ? page.img_tablet_b64 : page.img_smartphone_b64; as image) {
          <img [src]="image" alt="" />
        }
        @for (content of page.contents; track $index) {
          <button type="button" class="tv-row" (click)="goToDetailPage()">
            <span [innerHTML]="content.title | safeHtml"></span><tv-icon name="chevron-forward" />
          </button>
        }
      </section>
    }
  `,
  styles: `
    img {
      display: block;
      inline-size: 100%;
      aspect-ratio: 2;
      object-fit: cover;
    }
    .tv-row {
      inline-size: 100%;
    }
    .tv-row + .tv-row {
      border-block-start: 1px solid var(--ion-border-color);
    }
  `,
})
export class LoyaltyPromoAmexComponent {
  private readonly nav = inject(PageStack);

  protected readonly isTablet = inject(PlatformInfo).isTablet;
  protected readonly fidelityProgramC = toSignal(
    inject(EditorialSvc)
      .getEditorialContent(EditorialPageName.FIDELITY_PROGRAM_C)
      .pipe(
        map(({ pages }): EditorialPage | undefined => pages[0]),
        catchError(() => EMPTY),
      ),
  );

  goToDetailPage(): void {
    void this.nav.push(NavPages.AMEX);
  }
}
