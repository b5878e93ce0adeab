/*
 * Lists the rides a traveller can take to or from the train and closes with the one tapped. The
 * params go to `UberSvc`, which turns the journey and its stations into options; the template
 * draws a row for each. A tap on a row and the cross both end in `dismiss`, with the option or
 * with nothing.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Station } from '~/models/reference/station';
import { RideSide } from '~/models/travel/ride';
import type { RideJourney, RideOption } from '~/models/travel/ride';
import { UberSvc } from '~/services/travel/uber-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface UberSolutionsParams {
  readonly journey?: RideJourney;
  /** Those of the journey where the partner drives. */
  readonly stations?: readonly Station[];
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    UberSolutionsModal: UberSolutionsParams;
  }
  interface WindowResults {
    UberSolutionsModal: RideOption;
  }
}

/** To the train or from it: closes with the ride that the traveller wants. */
@Component({
  selector: 'uber-solutions-modal',
  imports: [TranslatePipe, TvIcon],
  template: `
    <div class="tv-modal-body">
      <header class="tv-modal-head">
        <h1 class="tv-title">{{ 'PARTNERS.Uber.solutionsHead' | translate }}</h1>
        <button type="button" class="tv-icon-button" [attr.aria-label]="'DIALOG.CLOSE' | translate" (click)="dismiss()">
          <tv-icon name="close" />
        </button>
      </header>
      <ul class="tv-list">
        @for (option of options(); track option.side) {
          <li>
            <button type="button" class="tv-row details" (click)="onOptionSelected(option)">
              <tv-icon [name]="option.side === side.DropOff ? 'train' : 'car'" />
              <span>{{ option.label | translate: { stat: option.station.name } }}</span>
              <tv-icon name="chevron-forward" />
            </button>
          </li>
        }
      </ul>
    </div>
  `,
  styles: `
    ul {
      margin: 0 calc(-1 * var(--tv-4));
    }
  `,
})
export class UberSolutionsModal {
  /**
   * Both fields may be missing, so the window can be drawn before or without a journey.
   */
  readonly params = input<UberSolutionsParams>({});

  private readonly uberSvc = inject(UberSvc);
  private readonly window = inject<OpenWindow<RideOption>>(OpenWindow);

  /**
   * A template sees only members of its class, so the enum is exposed here for the choice between
   * the train and car icons.
   */
  protected readonly side = RideSide;
  /** Looked up again: the day may be over since the row was drawn. */
  protected readonly options = computed(() => {
    const { journey, stations = [] } = this.params();
    // Without a journey the service isn't asked. The template tracks the rows by `side`, so the
    // options must not hold the same side twice.
    return journey ? this.uberSvc.parseSelectorOptions(journey, stations) : [];
  });

  protected onOptionSelected(option: RideOption): void {
    this.dismiss(option);
  }

  /**
   * The cross passes nothing, so undefined means that no ride was chosen.
   */
  protected dismiss(option?: RideOption): void {
    void this.window.close(option);
  }
}
