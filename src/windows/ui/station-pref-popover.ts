import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Station } from '~/models/reference/station';
import { PrefType } from '~/models/reference/station';
import { Popovers } from '~/services/ui/overlays/popovers';

export interface StationPref {
  readonly stat: Station;
  readonly pref: PrefType;
}

interface Choice {
  readonly pref: PrefType;
  readonly icon: string;
  readonly text: string;
}

const ADD: readonly Choice[] = [
  { pref: PrefType.ALL, icon: 'star-outline', text: 'BOOKING.SEARCH.ADD_PREF' },
  { pref: PrefType.WORK, icon: 'bag', text: 'BOOKING.SEARCH.ADD_WORK' },
  { pref: PrefType.HOME, icon: 'home', text: 'BOOKING.SEARCH.ADD_HOME' },
];

const REMOVE: Readonly<Record<string, Choice>> = {
  [PrefType.ALL]: { pref: PrefType.NO, icon: 'star', text: 'BOOKING.SEARCH.REMOVE_PREF' },
  [PrefType.WORK]: { pref: PrefType.NO, icon: 'bag', text: 'BOOKING.SEARCH.REMOVE_WORK' },
  [PrefType.HOME]: { pref: PrefType.NO, icon: 'home', text: 'BOOKING.SEARCH.REMOVE_HOME' },
};

/** Marks a station as favourite, work or home, or takes its mark away. Closes with a `StationPref`. */
@Component({
  selector: 'station-pref-popover',
  imports: [TranslatePipe, TvIcon],
  template: `
    <ul class="station-menu-ctx tv-list">
      @for (choice of choices(); track choice.text) {
        <li>
          <button type="button" class="tv-row" (click)="close(choice.pref)">
            <tv-icon [name]="choice.icon" />
            {{ choice.text | translate }}
          </button>
        </li>
      }
    </ul>
  `,
})
export class StationPrefPopoverComponent {
  readonly params = input.required<{ readonly station: Station }>();

  protected readonly choices = computed(() => {
    const mark = this.params().station.preferred ?? PrefType.NO;
    return mark === PrefType.NO ? ADD : [REMOVE[mark]];
  });

  private readonly popovers = inject(Popovers);

  protected close(pref: PrefType): void {
    const result: StationPref = { stat: this.params().station, pref };
    void this.popovers.close(result);
  }
}
