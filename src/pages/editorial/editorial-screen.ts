import { inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable, Subscription } from 'rxjs';
import { forkJoin, map } from 'rxjs';
import type { LoaderStatus } from '~/components/ui/full-screen-loader';
import type { CallToAction, EditorialPage } from '~/models/api/content-server-messages';
import { EditorialFilter } from '~/models/editorial/editorial-filter';
import type { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { AuthSvc } from '~/services/customer/auth-svc';
import { ScreenOrientation } from '~/services/device/screen-orientation';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

/** In the parameters of an action that only somebody without an account is offered. */
const ANONYMOUS_ONLY = 'anonymous_only';

export const isForGuestsOnly = ({ deeplink_params: params }: CallToAction): boolean =>
  params?.includes(ANONYMOUS_ONLY) ?? false;

/**
 * The base of the pages that show the operator's content. Such a page may be turned on its side, and it reads its
 * content when it comes into view: each time, or with `readsOnce` only after a change of language. A failure counts too.
 */
export abstract class EditorialScreen extends TraceablePage {
  /** The key of the title, by which a failure names the page too. */
  abstract readonly pageTitleKey: string;

  protected readonly editorialSvc = inject(EditorialSvc);
  protected readonly auth = inject(AuthSvc);
  protected readonly ctaRule = inject(EditorialCtaRule);
  private readonly orientation = inject(ScreenOrientation);
  private readonly language = inject(TranslateService).currentLang;

  /** Unset until the first content has come, or has failed to. */
  readonly loaderStatus = signal<LoaderStatus | undefined>(undefined);
  readonly isAnonymous = signal(false);
  protected readonly readsOnce: boolean = false;

  private reading?: Subscription;
  private readIn?: string | null;
  private keepUpright?: () => void;

  ionViewWillEnter(): void {
    this.keepUpright ??= this.orientation.allowTurning();
    this.isAnonymous.set(this.auth.isAnonymousUser());
    const language = this.language();
    if (this.readsOnce && this.readIn === language) return;
    const end = (status: LoaderStatus): void => {
      this.readIn = language;
      this.loaderStatus.set(status);
    };
    this.reading?.unsubscribe();
    this.reading = this.readContent().subscribe({ complete: () => end('completed'), error: () => end('failed') });
  }

  /** What comes later is dropped. */
  ionViewWillLeave(): void {
    this.reading?.unsubscribe();
    this.keepUpright?.();
    this.keepUpright = undefined;
  }

  /** Whether an action is for whoever reads: some are only for travellers without an account. */
  ruleCTAVisibility(item: CallToAction): boolean {
    return this.isAnonymous() || !isForGuestsOnly(item);
  }

  onContentClick(item: CallToAction): void {
    if (item.deeplink_type) this.ctaRule.follow(item);
  }

  /** Asks for the content and keeps it, as by `this.readPages(name).pipe(tap(([page]) => this.editorialData.set(page)))`. */
  protected abstract readContent(): Observable<unknown>;

  /** The operator's pages under these names, all at once. One is missing when the operator has nothing under its name. */
  protected readPages(...names: readonly EditorialPageName[]): Observable<(EditorialPage | undefined)[]> {
    return forkJoin(names.map((name) => this.editorialSvc.getEditorialContent(name))).pipe(
      map((answers) => answers.map(({ pages }) => pages[0])),
    );
  }

  /** The page with the items that are for whoever reads now. */
  protected forReader(page: EditorialPage): EditorialPage {
    const audience = EditorialFilter.Loyalty2EditorialFilterLevel(this.auth);
    return { ...page, contents: EditorialFilter.GetContentsByFilterLevel(page.contents, audience) };
  }
}
