import { signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { catchError, combineLatest, EMPTY, forkJoin, map, startWith, tap, throwError } from 'rxjs';
import type { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { nameCase } from '~/models/common/name-case';
import type { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { EditorialOverview } from '../editorial-overview';

/** A page about one of the programmes for customers: how to join, what it gives, and its questions and answers. */
export abstract class ProgrammePage extends EditorialOverview {
  /** The key of the title over the first section. */
  abstract readonly welcomeKey: string;
  /** For an item that opens. */
  protected abstract readonly itemScreenName: ScreenName;
  /** The operator's pages from top to bottom. Some have the same items for everybody. */
  protected abstract readonly contentPages: readonly {
    readonly name: EditorialPageName;
    readonly isForReader: boolean;
  }[];
  /** Whether a section is shown although others can't be had. */
  protected readonly showsParts: boolean = false;

  /** In the same order. One is missing when the operator has nothing under its name. */
  readonly sections = signal<readonly (EditorialPage | undefined)[]>([]);

  goToDetailPage(item: EditorialContent): void {
    const contentName = nameCase(item.title ?? '');
    void this.analyticsSvc.setCurrentScreen({ screenName: this.itemScreenName, contentName });
    this.openDetail(item);
  }

  protected override readContent(): Observable<unknown> {
    const requests = this.contentPages.map(({ name, isForReader }) =>
      this.readPages(name).pipe(map(([page]) => (page && isForReader ? this.forReader(page) : page))),
    );
    return (this.showsParts ? this.eachAsItComes(requests) : forkJoin(requests)).pipe(
      tap((pages) => this.sections.set(pages)),
    );
  }

  /** Fails only when there is nothing to show at all. */
  private eachAsItComes(
    requests: readonly Observable<EditorialPage | undefined>[],
  ): Observable<(EditorialPage | undefined)[]> {
    let failed = 0;
    return combineLatest(
      requests.map((request, index) =>
        request.pipe(
          startWith(this.sections()[index]),
          catchError((error: unknown) => (++failed < requests.length ? EMPTY : throwError(() => error))),
        ),
      ),
    );
  }
}
