import { afterRenderEffect, Component, computed, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CompartmentItem } from '~/models/booking/seats/coaches';
import { listCoaches } from '~/models/booking/seats/coaches';
import type { SeatAvailabilityResponse } from '~/models/booking/seats/seat-records';
import { isSameNumber } from '~/models/common/is-same-number';
import type { ComponentEvent } from '~/models/ui/component-event';
import { centreInStrip } from './centre-in-strip';

/** The train, small: a tap on a coach shows its seats. */
@Component({
  selector: 'seatmap-compartments',
  imports: [TranslatePipe],
  template: `
    @if (coaches().length > 0) {
      <div class="strip" role="group" [attr.aria-label]="'BOOKING.SEATMAP.COACH' | translate">
        <svg viewBox="0 0 44 36" aria-hidden="true">
          <path d="M43 1H26Q8 1 2 25q-2 10 8 10h33z" />
          <path d="M27 9H35v9H18q3-9 9-9z" />
        </svg>
        @for (coach of coaches(); track coach.compartmentDesignator) {
          <button
            type="button"
            [attr.aria-label]="('BOOKING.SEATMAP.COACH' | translate) + ' ' + coach.compartmentDesignator"
            [attr.aria-current]="isShown(coach) || null"
            [disabled]="!coach.selectable"
            (click)="choose(coach)"
          >
            <span>{{ coach.compartmentDesignator }}</span>
          </button>
        }
        <svg viewBox="0 0 44 36" class="tail" aria-hidden="true">
          <path d="M43 1H26Q8 1 2 25q-2 10 8 10h33z" />
          <path d="M27 9H35v9H18q3-9 9-9z" />
        </svg>
      </div>
    }
  `,
  styleUrl: './seatmap-compartments.css',
})
export class SeatmapCompartmentsComponent {
  readonly currentCompartmentDesignator = input.required<string>();
  readonly currentSeatsAvailability = input.required<SeatAvailabilityResponse | null>();
  readonly travelClassCode = input.required<string>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- named as the events with a sender are
  readonly onChangeCompartment =
    output<ComponentEvent<Pick<CompartmentItem, 'compartmentDesignator'>, SeatmapCompartmentsComponent>>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly coaches = computed(() => listCoaches(this.currentSeatsAvailability(), this.travelClassCode()));

  constructor() {
    afterRenderEffect({
      read: (onCleanup) => {
        this.coaches();
        this.currentCompartmentDesignator();
        onCleanup(centreInStrip(this.host, '[aria-current]'));
      },
    });
  }

  protected choose(coach: CompartmentItem): void {
    if (!coach.selectable || this.isShown(coach)) return;
    const { compartmentDesignator } = coach;
    this.onChangeCompartment.emit({ payload: { compartmentDesignator }, emitter: this });
  }

  protected isShown({ compartmentDesignator }: CompartmentItem): boolean {
    return isSameNumber(compartmentDesignator, this.currentCompartmentDesignator());
  }
}
