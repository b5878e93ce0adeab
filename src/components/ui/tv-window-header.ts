import { Component, input, output } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { GaTrackingHeaderClickDirective } from '~/directives/analytics/ga-tracking-header-click';
import type { AnalyticsValue } from '~/models/analytics/analytics-value';
import { TvIcon } from './tv-icon';

/**
 * The header of a window: its title and the way out, with what stands inside between them. A title that is too long
 * for it belongs into the content, as an `h1`.
 */
@Component({
  selector: 'tv-window-header',
  imports: [GaTrackingHeaderClickDirective, IonButtons, IonHeader, IonTitle, IonToolbar, TranslatePipe, TvIcon],
  template: `
    <ion-header [class.bare]="!heading()">
      <ion-toolbar>
        @if (heading()) {
          <ion-title size="small" role="heading" aria-level="1">{{ heading() }}</ion-title>
        }
        <ion-buttons slot="end">
          <ng-content />
          <button
            type="button"
            class="tv-icon-button"
            ga-tracking-header-click
            [gaLabel]="gaLabel()"
            [attr.aria-label]="'DIALOG.CLOSE' | translate"
            (click)="closed.emit()"
          >
            <tv-icon name="close" />
          </button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    /* no bar without a title: the way out stands on the page itself */
    .bare.bare {
      box-shadow: none;
    }
    .bare > ion-toolbar {
      --background: transparent;
    }
  `,
})
export class TvWindowHeader {
  readonly heading = input('');
  /** What analytics calls a tap on the way out. */
  readonly gaLabel = input<keyof typeof AnalyticsValue | ''>('');
  readonly closed = output();
}
