import { booleanAttribute, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';

/** Between which cities a pack of trips is good, and whether in both directions. For headings. */
@Component({
  selector: 'carnet-route',
  imports: [TranslatePipe, TvIcon],
  template: `
    <small>{{ 'CARNET.HEADER' | translate }}</small>
    {{ from() }}
    @if (oneWay()) {
      <tv-icon name="icon-kdr-arrow-right" />
    } @else {
      <tv-icon name="icon-kdr-double-arrow" [label]="'CARNET.ROUND_TRIP' | translate" />
    }
    {{ to() }}
  `,
  styles: `
    tv-icon {
      inline-size: 1em;
      block-size: 1em;
      vertical-align: -0.1em;
    }
    small {
      display: block;
      color: var(--tv-muted);
      font: var(--tv-text-small);
    }
  `,
})
export class CarnetRoute {
  readonly from = input.required<string>();
  readonly to = input.required<string>();
  readonly oneWay = input(false, { transform: booleanAttribute });
}
