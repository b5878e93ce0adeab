import { Component, computed, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { tap } from 'rxjs';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { EditorialFolds } from '~/components/editorial/sections/editorial-folds';
import { EditorialList } from '~/components/editorial/sections/editorial-list';
import { EditorialWelcome } from '~/components/editorial/sections/editorial-welcome';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { EditorialOverview } from '../editorial-overview';

const { TRAVELLING_TOP, TRAVELLING_MIDDLE, TRAVELLING_BOTTOM } = EditorialPageName;

/** By the operator's page that an item stands on. */
const ITEM_SCREENS: Partial<Record<string, ScreenName>> = {
  [TRAVELLING_TOP]: ScreenName.EditorialsAmbient,
  [TRAVELLING_BOTTOM]: ScreenName.EditorialsInStationSection,
};

/** What it is like to travel with the operator: on board, on the way, and in the stations. */
@Component({
  selector: 'page-travelling-tirvo',
  imports: [
    EditorialFolds,
    EditorialFrame,
    EditorialList,
    EditorialPicture,
    EditorialWelcome,
    SentenceCasePipe,
    TranslatePipe,
  ],
  template: `
    <editorial-frame
      [heading]="pageTitleKey | translate | sentenceCase"
      [status]="loaderStatus()"
      [isEmpty]="!travellingTop() && !travellingMiddle() && !travellingBottom()"
    >
      @if (travellingTop(); as page) {
        <editorial-welcome
          [heading]="'EDITORIALS.TRAVELLING_TIRVO.WELCOME_SECTION' | translate | sentenceCase"
          [page]="page"
          actionHidden
        />
        <editorial-list
          [heading]="page.title"
          [items]="page.contents"
          (choose)="goToContentDescription($event, page.pagename)"
        />
      }
      @if (travellingMiddle(); as page) {
        <editorial-folds [page]="page" (follow)="onContentClick($event)" />
      }
      @if (travellingBottom(); as page) {
        <editorial-list
          [heading]="page.title"
          [items]="page.contents"
          titlesOnly
          (choose)="goToContentDescription($event, page.pagename)"
        >
          <editorial-picture [of]="page" />
        </editorial-list>
      }
    </editorial-frame>
  `,
})
export class TravellingTirvoPage extends EditorialOverview {
  override readonly pageTitleKey = 'PAGE_TITLE.TRAVELLING_TIRVO';
  override readonly screenName = ScreenName.EditorialsTravelling;

  protected readonly pages = signal<readonly (EditorialPage | undefined)[]>([]);
  readonly travellingTop = computed(() => this.pages()[0]);
  readonly travellingMiddle = computed(() => this.pages()[1]);
  readonly travellingBottom = computed(() => this.pages()[2]);

  goToContentDescription(content: EditorialContent, pageName = ''): void {
    const screenName = ITEM_SCREENS[pageName];
    if (screenName) void this.analyticsSvc.setCurrentScreen({ screenName, contentName: content.title });
    void this.nav.push(NavPages.EDITORIAL_CONTENT_DETAILS, { content, isTablet: this.isTablet });
  }

  protected override readContent(): Observable<unknown> {
    return this.readPages(TRAVELLING_TOP, TRAVELLING_MIDDLE, TRAVELLING_BOTTOM).pipe(
      tap((pages) => this.pages.set(pages)),
    );
  }
}
