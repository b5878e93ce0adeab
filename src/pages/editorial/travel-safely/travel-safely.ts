import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { tap } from 'rxjs';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialTop } from '~/components/editorial/sections/editorial-top';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { EditorialScreen } from '../editorial-screen';

@Component({
  selector: 'page-travel-safely',
  imports: [EditorialFrame, EditorialTop, SentenceCasePipe, TranslatePipe],
  template: `
    <editorial-frame
      [heading]="pageTitleKey | translate | sentenceCase"
      [status]="loaderStatus()"
      [isEmpty]="!itemsData()"
      [startsWithPicture]="true"
    >
      @if (itemsData(); as page) {
        <editorial-top [page]="page" (follow)="onContentClick($event)" />
      }
    </editorial-frame>
  `,
})
export class TravelSafelyPage extends EditorialScreen {
  override readonly screenName = ScreenName.EditorialsTravelSafely;
  readonly pageTitleKey = 'PAGE_TITLE.TRAVEL_SAFELY';
  protected readonly itemsData = signal<EditorialPage | undefined>(undefined);

  protected override readContent(): Observable<unknown> {
    return this.readPages(EditorialPageName.TRAVEL_SAFELY).pipe(
      tap(([page]) => {
        if (page) this.itemsData.set(this.forReader(page));
      }),
    );
  }
}
