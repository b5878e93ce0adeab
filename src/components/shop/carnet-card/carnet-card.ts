import { Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Carnet } from '~/models/shop/carnet';
import type { ComponentEvent } from '~/models/ui/component-event';
import { DateFormatPipe } from '~/pipes/ui/date-format';

export type CarnetCardAction = ComponentEvent<
  { readonly action: typeof CarnetCardComponent.ACTION_BUY; readonly carnet: Carnet },
  CarnetCardComponent
>;

/** A pack of trips that the customer owns, in brief. */
@Component({
  selector: 'carnet-card',
  imports: [DateFormatPipe, IonButton, TranslatePipe, TvIcon],
  template: `
    @let it = carnet();
    <article class="tv-card" [class]="it.isActive ? 'next-ticket' : 'used-ticket'">
      <h3 class="tv-title">
        <small>{{ 'CARNET.HEADER' | translate }}</small>
        {{ it.dep.name }}
        @if (it.isMonoDirectional) {
          <tv-icon name="icon-kdr-arrow-right" />
        } @else {
          <tv-icon name="icon-kdr-double-arrow" [label]="'CARNET.ROUND_TRIP' | translate" />
        }
        {{ it.arr.name }}
      </h3>
      <dl>
        <div>
          <dt>{{ 'CARNET.EXPIRATION' | translate }}</dt>
          <dd>{{ it.endDate | dateFormat: 'DD/MM/YYYY' }}</dd>
        </div>
        <div>
          <dt>{{ 'CARNET.OFFER_TYPE' | translate }}</dt>
          <dd>{{ it.fareInfo?.classOfService?.displayName }}</dd>
        </div>
        <div>
          <dt>{{ 'CARNET.COUPON_AVAILABLE' | translate }}</dt>
          <dd>
            <b>{{ it.couponsAvailable }}/{{ it.couponsTot }}</b>
          </dd>
        </div>
      </dl>
      <span class="pack-bar" [style.--all]="it.couponsTot"><span [style.inline-size.%]="percentLeft()"></span></span>
      @if (it.isActive) {
        <ion-button expand="block" fill="outline" (click)="emitAction()">
          {{ 'CARNET.BOOK_TICKET' | translate }}
        </ion-button>
      }
    </article>
  `,
  styleUrl: './carnet-card.css',
})
export class CarnetCardComponent {
  static readonly ACTION_BUY = 'buyTicket';

  readonly carnet = input.required<Carnet>();
  readonly action = output<CarnetCardAction>();

  protected readonly percentLeft = computed(() => {
    const { couponsAvailable, couponsTot } = this.carnet();
    return (100 * couponsAvailable) / Math.max(1, Number(couponsTot));
  });

  emitAction(action: typeof CarnetCardComponent.ACTION_BUY = CarnetCardComponent.ACTION_BUY): void {
    this.action.emit({ payload: { action, carnet: this.carnet() }, emitter: this });
  }
}
