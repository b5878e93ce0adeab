import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { tap } from 'rxjs';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialList } from '~/components/editorial/sections/editorial-list';
import { EditorialWelcome } from '~/components/editorial/sections/editorial-welcome';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { EditorialOverview } from '../editorial-overview';

/** What the portal on board the trains offers. */
@Component({
  selector: 'page-tirvo-live',
  imports: [EditorialFrame, EditorialList, EditorialWelcome, SentenceCasePipe, TranslatePipe],
  template: `
    <editorial-frame
      [heading]="pageTitleKey | translate | sentenceCase"
      [status]="loaderStatus()"
      [isEmpty]="!editorialData()"
    >
      @if (editorialData(); as page) {
        <editorial-welcome
          [heading]="page.title"
          [page]="page"
          [note]="page.note"
          [actionHidden]="!ruleCTAVisibility(page)"
          (follow)="onContentClick(page)"
        />
        @if (page.contents.length > 0) {
          <editorial-list [heading]="page.content_title" [items]="page.contents" (choose)="goToDetailPage($event)" />
        }
      }
    </editorial-frame>
  `,
})
export class TirvoLivePage extends EditorialOverview {
  override readonly pageTitleKey = 'PAGE_TITLE.TIRVO_LIVE';
  override readonly screenName = ScreenName.EditorialsTirvoLive;

  readonly editorialData = signal<EditorialPage | undefined>(undefined);

  override onContentClick(page: EditorialPage): void {
    super.onContentClick(page);
    if (page.deeplink_type) this.reportClick(page);
  }

  goToDetailPage(item: EditorialContent): void {
    this.reportClick(item);
    this.openDetail(item);
  }

  protected override readContent(): Observable<unknown> {
    return this.readPages(EditorialPageName.TIRVO_LIVE).pipe(
      tap(([page]) => page && this.editorialData.set(this.forReader(page))),
    );
  }

  private reportClick({ analytics }: Pick<EditorialContent, 'analytics'>): void {
    if (analytics) void this.analyticsSvc.trackEventTirvoLiveClick(analytics);
  }
}
