/*
 * Reads two of the operator's pages together and keeps them in two signals for the shared
 * template. A subclass gives only the two names; `EditorialScreen` calls `readContent` whenever
 * the page comes into view, and so the items are filtered anew for whoever reads then.
 */
import { signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { tap } from 'rxjs';
import { EditorialEntry } from '~/components/editorial/sections/editorial-entry';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { EditorialTop } from '~/components/editorial/sections/editorial-top';
import { TvIcon } from '~/components/ui/tv-icon';
import type { EditorialPage } from '~/models/api/content-server-messages';
import type { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { EditorialScreen } from '../editorial-screen';

/** For the component of each page: all have the same template. */
export const DESTINATIONS_PARTS = [
  EditorialEntry,
  EditorialFrame,
  EditorialPicture,
  EditorialTop,
  SentenceCasePipe,
  TranslatePipe,
  TvIcon,
];

/** The base of the pages about where the operator's trains go, and what goes on from there. */
export abstract class DestinationsScreen extends EditorialScreen {
  protected readonly contentTop = signal<EditorialPage | undefined>(undefined);
  protected readonly contentBottom = signal<EditorialPage | undefined>(undefined);

  /**
   * Read only when the page comes into view, by which time the fields of the subclass are set.
   */
  protected abstract readonly topName: EditorialPageName;
  protected abstract readonly bottomName: EditorialPageName;

  protected override readContent(): Observable<unknown> {
    // The answers come in the order of the names. Both must arrive before `tap` runs: if one
    // request fails, neither signal changes and the earlier content stays.
    return this.readPages(this.topName, this.bottomName).pipe(
      tap(([top, bottom]) => {
        // An absent page is passed on as undefined, which clears what an earlier visit left.
        this.contentTop.set(top && this.forReader(top));
        this.contentBottom.set(bottom && this.forReader(bottom));
      }),
    );
  }
}
