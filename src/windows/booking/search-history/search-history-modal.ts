import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvMessage } from '~/components/ui/tv-message';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import type { SearchHistoryItem } from '~/services/booking/search/search-history-storage';
import { StationSvc } from '~/services/reference/station-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface SearchHistoryParams {
  readonly history: readonly SearchHistoryItem[];
}

/** The search that was picked and its place in the list, from 1. */
export interface PickedSearch {
  readonly data: SearchHistoryItem;
  readonly pos: number;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    SearchHistoryModal: SearchHistoryParams;
  }
  interface WindowResults {
    SearchHistoryModal: PickedSearch | null;
  }
}

/** The last searches, to pick one again. Closes with a `PickedSearch` or null. */
@Component({
  selector: 'search-history-modal',
  imports: [IonContent, SentenceCasePipe, TranslatePipe, TvIcon, TvMessage, TvWindowHeader],
  template: `
    <tv-window-header [heading]="'PAGE_TITLE.RECENT_SEARCHES' | translate | sentenceCase" (closed)="dismiss()" />
    <ion-content>
      @if (params().history.length) {
        <ul class="tv-card tv-list">
          @for (item of params().history; track $index) {
            <li>
              <button type="button" class="tv-row" (click)="dismiss(item)">
                <span>{{ getStationLabel(item.req.DepartureStation) }}</span>
                <span class="arrival">
                  <tv-icon name="arrow-right" [label]="'BOOKING.TO' | translate" />
                  {{ getStationLabel(item.req.ArrivalStation) }}
                </span>
              </button>
            </li>
          }
        </ul>
      } @else {
        <tv-message icon="search" [heading]="'BOOKING.SEARCH.NO_RECENT_SEARCHES' | translate" />
      }
    </ion-content>
  `,
  styles: `
    .tv-row {
      flex-wrap: wrap;
      row-gap: 0;
    }
    .arrival {
      display: flex;
      gap: var(--tv-3);
    }
    tv-icon {
      margin-block-start: 0.125em;
      color: var(--ion-color-primary);
    }
  `,
})
export class SearchHistoryModal {
  readonly params = input.required<SearchHistoryParams>();

  private readonly stationSvc = inject(StationSvc);
  private readonly window = inject<OpenWindow<PickedSearch | null>>(OpenWindow);

  /** The code stands in for a station that is no longer in the list. */
  protected getStationLabel(code: string): string {
    return this.stationSvc.findByCode(code)?.name ?? code;
  }

  protected dismiss(item?: SearchHistoryItem): void {
    void this.window.close(item ? { data: item, pos: this.params().history.indexOf(item) + 1 } : null);
  }
}
