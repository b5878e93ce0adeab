/*
 * Holds two separate sets of questions for the help page: those read with the page, which feed the
 * categories, and those found by a search. The page's content and its questions are read together
 * and set together. A search passes the checks in filterFaqs, runs one at a time and publishes its
 * result when it ends; leaving the page ends it early.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable, Subscription } from 'rxjs';
import { finalize, forkJoin, tap } from 'rxjs';
import { FaqListComponent } from '~/components/editorial/faq-list/faq-list';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialPage, FaqItem, FaqResponse } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { NavPages } from '~/models/ui/nav-pages';
import { EditorialScreen } from '~/pages/editorial/editorial-screen';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { IabSvc } from '~/services/ui/iab-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';

const LEAST_LETTERS = 3;

/** Help: how to reach the operator, questions with their answers, and the form for complaints. */
@Component({
  selector: 'page-support',
  imports: [
    EditorialFrame,
    EditorialMarkup,
    EditorialPicture,
    FaqListComponent,
    FormField,
    IonButton,
    IonSpinner,
    SafeHtmlPipe,
    SentenceCasePipe,
    TranslatePipe,
    TrimInputTextDirective,
    TvField,
    TvIcon,
  ],
  templateUrl: './support.html',
  styleUrl: './support.css',
})
export class SupportPage extends EditorialScreen {
  override readonly pageTitleKey = 'PAGE_TITLE.SUPPORT';
  override readonly screenName = ScreenName.EditorialsSupport;
  protected override readonly readsOnce = true;

  private readonly nav = inject(PageStack);
  private readonly iabSvc = inject(IabSvc);

  readonly support = signal<EditorialPage | undefined>(undefined);
  readonly faq = signal<FaqResponse | null>(null);
  readonly faqCategories = computed(() => this.getFaqCategories(this.faq()));

  /** Null until something was searched for. */
  readonly filteredFaqs = signal<readonly FaqItem[] | null>(null);
  /**
   * The word of the search that is running or has succeeded, empty otherwise; it keeps the same
   * word from being sent twice in a row.
   */
  readonly keyword = signal('');
  readonly isLoading = signal(false);
  protected readonly hasSearchFailed = signal(false);
  protected readonly searchForm = form(signal({ keyword: '' }));
  /**
   * Counted without outer spaces: do has 2 letters and is too short, dog has 3 and passes.
   */
  protected readonly isTooShort = computed(() => this.searchForm.keyword().value().trim().length < LEAST_LETTERS);
  private searching?: Subscription;

  override ionViewWillLeave(): void {
    super.ionViewWillLeave();
    // Ending the subscription runs finalize in filterFaqs, which frees isLoading and keyword for a
    // new search.
    this.searching?.unsubscribe();
  }

  getFaqCategories(faq: FaqResponse | null): string[] {
    // A Set keeps the order of first appearance, so Tickets, On board, Tickets, On board gives
    // Tickets, On board. Before the questions are read the result is an empty list.
    return [...new Set(faq?.faqs.flatMap(({ categories }) => categories))];
  }

  goToCategoryFaqs(category: string): void {
    // Taken from the questions read with the page, not from filteredFaqs, so a search does not
    // change a category.
    const faqs = this.faq()?.faqs.filter(({ categories }) => categories.includes(category)) ?? [];
    void this.nav.push(NavPages.FAQ, { category, faqs });
  }

  /** The operator does the search. One that fails, or whose page is left, can be started again. */
  filterFaqs(): void {
    const wanted = this.searchForm.keyword().value().trim();
    if (this.isLoading() || wanted === this.keyword() || this.isTooShort()) return;
    this.isLoading.set(true);
    this.hasSearchFailed.set(false);
    this.keyword.set(wanted);
    // An empty list, not null, marks that a search has been started.
    this.filteredFaqs.set([]);
    // Stays null if the search fails or is ended early, which tells those cases from an answer
    // without questions.
    let found: readonly FaqItem[] | null = null;
    this.searching = this.editorialSvc
      .getFaq({ searchterm: wanted })
      .pipe(
        finalize(() => {
          this.isLoading.set(false);
          this.filteredFaqs.set(found);
          // Only a search without an answer frees its word. An empty list counts as an answer, so
          // that word is not sent again.
          if (!found) this.keyword.set('');
        }),
      )
      .subscribe({ next: ({ faqs }) => (found = faqs), error: () => this.hasSearchFailed.set(true) });
  }

  /** The operator's own address, which may hold what links in texts may not. */
  openComplaintFormUrl(): void {
    const address = this.support()?.deeplink_params;
    // The address must begin with the http or https scheme, in any letter case; with no address or
    // another scheme the tap does nothing.
    if (address && /^https?:\/\//i.test(address)) this.iabSvc.createBrowserTab(address);
  }

  protected override readContent(): Observable<unknown> {
    // What was found before is in another language.
    this.filteredFaqs.set(null);
    this.keyword.set('');
    // Gives its value once both requests have completed; if one fails, neither signal is set.
    return forkJoin([
      this.readPages(EditorialPageName.SUPPORT),
      this.editorialSvc.getFaq({ MD5checksum: String(Math.random()) }),
    ]).pipe(
      tap(([[support], faq]) => {
        this.support.set(support);
        this.faq.set(faq);
      }),
    );
  }
}
