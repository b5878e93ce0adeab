/*
 * Fetches the operator's message through the cache, waits a moment and shows it as a banner. Each
 * change of language loads again, and NewestAnswer keeps a late answer from replacing a newer one.
 * The accepted page lands in editorialData, and message decides whether it has anything to show. A
 * tap goes to EditorialCtaRule.
 */
import { booleanAttribute, Component, computed, inject, input, signal, ViewEncapsulation } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { catchError, delay, EMPTY, mergeMap, startWith, tap } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { NewestAnswer } from '~/models/common/newest-answer';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { EditorialCtaRule, leadsOutside } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';

/**
 * Applies to each answer, one from the cache included.
 */
const PAUSE_BEFORE_SHOWN_MSEC = 2_000;

/**
 * Shared by all instances, so that each gets an id of its own: massive-communication-0, then
 * massive-communication-1.
 */
let count = 0;

/** What the operator has to tell everybody: a strike, works on a line. Nothing on most days. */
@Component({
  selector: 'massive-communication-banner',
  imports: [SafeHtmlPipe, TvIcon],
  template: `
    @if (message(); as page) {
      @defer (on immediate) {
        <section class="wrapper has-content tv-banner tv-grows-in tv-outside">
          <tv-icon name="info" />
          <div [id]="textId">
            @if (page.description) {
              <h1 [innerHTML]="page.description | safeHtml"></h1>
            }
            @if (page.note) {
              <p [innerHTML]="page.note | safeHtml"></p>
            }
          </div>
          @if (page.deeplink_type && (!externalOnly() || leadsOutside(page))) {
            <button type="button" [attr.aria-labelledby]="textId" (click)="onItemClick(page)">
              <tv-icon name="chevron-forward" />
            </button>
          }
        </section>
      }
    }
  `,
  styleUrl: './massive-communication-banner.css',
  // The text comes with links of its own.
  encapsulation: ViewEncapsulation.None,
})
export class MassiveCommunicationBannerComponent {
  /** Leaves out what leads to a place in the app, where there is none yet. */
  readonly externalOnly = input(false, { transform: booleanAttribute });

  private readonly cacheSvc = inject(CacheSvc);
  private readonly editorialSvc = inject(EditorialSvc);
  private readonly ctaRule = inject(EditorialCtaRule);

  private readonly answers = new NewestAnswer();
  protected readonly editorialData = signal<EditorialPage | null>(null);
  /**
   * A page with neither description nor note counts as no message, and the banner disappears.
   */
  protected readonly message = computed(() => {
    const page = this.editorialData();
    return page?.description || page?.note ? page : null;
  });
  /**
   * Makes the imported function reachable from the template, which uses it to keep or drop the
   * button under externalOnly.
   */
  protected readonly leadsOutside = leadsOutside;
  /**
   * Ties the button, which holds just an icon, to the text that names it for screen readers.
   */
  protected readonly textId = `massive-communication-${count++}`;

  constructor() {
    inject(TranslateService)
      .onLangChange.pipe(
        startWith(null),
        mergeMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  protected onItemClick(page: EditorialPage): void {
    this.ctaRule.follow(page);
  }

  private load(): Observable<unknown> {
    const accept = this.answers.ask();
    const source = this.editorialSvc.getEditorialContent(EditorialPageName.MASSIVE_COMMUNICATION_BANNER);
    // With an empty list page is undefined, so nothing is set and the earlier message stays; a
    // failure ends the same way. Catching it here, inside the inner stream, keeps later language
    // changes working.
    return this.cacheSvc.get(CacheKey.MassiveCommunication, source).pipe(
      delay(PAUSE_BEFORE_SHOWN_MSEC),
      tap(({ pages: [page] }) => accept(() => page && this.editorialData.set(page))),
      catchError(() => EMPTY),
    );
  }
}
