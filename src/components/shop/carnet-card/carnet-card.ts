import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, finalize } from 'rxjs';
import { CarnetRoute } from '~/components/shop/carnet-route';
import { CouponBar } from '~/components/shop/coupon-bar';
import { TvIcon } from '~/components/ui/tv-icon';
import { DateHelper } from '~/models/common/date-helper';
import type { Carnet } from '~/models/shop/carnet';
import type { ComponentEvent } from '~/models/ui/component-event';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { ProductSvc } from '~/services/shop/product-svc';
import { TicketReducers } from '~/services/ticket/ticket-reducers';

type ActionName = typeof CarnetCardComponent.ACTION_BUY | typeof CarnetCardComponent.ACTION_TRAVELS;

export type CarnetCardAction = ComponentEvent<
  { readonly action: ActionName; readonly carnet: Carnet },
  CarnetCardComponent
>;

/** A pack of trips that the customer owns, with the way to the next trip and to those that it has paid. */
@Component({
  selector: 'carnet-card',
  imports: [CarnetRoute, CouponBar, DateFormatPipe, IonButton, IonSpinner, TranslatePipe, TvIcon],
  templateUrl: './carnet-card.html',
  styleUrls: ['../carnet-facts.css', './carnet-card.css'],
})
export class CarnetCardComponent {
  static readonly ACTION_BUY = 'buyTicket';
  static readonly ACTION_TRAVELS = 'travelsDone';

  readonly carnet = input.required<Carnet>();
  /** In brief, with the next trip alone. */
  readonly lightMode = input(false, { transform: booleanAttribute });
  readonly action = output<CarnetCardAction>();

  private readonly productSvc = inject(ProductSvc);
  private readonly ticketReducer = inject(TicketReducers);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly actions = CarnetCardComponent;
  protected readonly isLoading = signal(false);
  protected readonly hasTravels = computed(() => {
    const { couponsAvailable, couponsTot } = this.carnet();
    return !this.lightMode() && couponsAvailable < Number(couponsTot);
  });
  /** Why no trip can be booked with it, as far as it tells. */
  protected readonly overKey = computed(() => {
    const { isActive, couponsAvailable, endDate } = this.carnet();
    if (isActive) return null;
    if (couponsAvailable === 0) return 'CARNET.USED_UP';
    return endDate && endDate < DateHelper.NowInItaly() ? 'CARNET.EXPIRED' : null;
  });
  /** The trips stay once they were read. */
  private readonly complete = linkedSignal(() => this.carnet());

  emitAction(action: ActionName): void {
    this.action.emit({ payload: { action, carnet: this.complete() }, emitter: this });
  }

  /** Nothing happens when they can't be read. */
  showBookings(): void {
    if (this.isLoading()) return;
    const carnet = this.complete();
    if (carnet.bookings.length > 0) {
      this.emitAction(CarnetCardComponent.ACTION_TRAVELS);
      return;
    }
    this.isLoading.set(true);
    this.productSvc
      .retrieveBookingDetailsFromAsset(carnet)
      .pipe(
        catchError(() => EMPTY),
        finalize(() => this.isLoading.set(false)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(({ Bookings }) => {
        this.complete.set({ ...carnet, bookings: this.ticketReducer.reduceTicketsFromCarnet(carnet, Bookings) });
        this.emitAction(CarnetCardComponent.ACTION_TRAVELS);
      });
  }
}
