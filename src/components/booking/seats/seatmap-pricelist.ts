import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { listPriceRows } from '~/models/booking/seats/price-rows';
import { Currency } from '~/models/common/currency';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SeatOffers } from '~/services/booking/seats/seat-offers';

/** What the signs on the coach mean, and from which price its seats can be had. */
@Component({
  selector: 'seatmap-pricelist',
  imports: [PriceTextPipe, TranslatePipe],
  template: `
    <ul>
      <li>
        <img src="assets/seatmap/icon/Posto_in.svg" alt="" />
        <span>{{ texts + 'Selected' | translate }}</span>
      </li>
      <li>
        <img src="assets/seatmap/icon/Posto_out.svg" alt="" />
        <span>{{ texts + 'Not_Available' | translate }}</span>
      </li>
      @for (row of rows(); track row.labelKey) {
        <li>
          <img [src]="'assets/seatmap/icon/' + row.labelKey + '.svg'" alt="" />
          <span>
            {{ texts + row.labelKey | translate }}
            @if (row.hasAvailableSeat) {
              <b>
                {{
                  row.priceMin === 0
                    ? ('BOOKING.FREE' | translate)
                    : ('BOOKING.FROM' | translate) + ' ' + (row.priceMin | priceText: euro)
                }}
              </b>
            }
          </span>
        </li>
      }
    </ul>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }
    ul {
      display: grid;
      grid-template-rows: repeat(2, auto);
      grid-auto-flow: column;
      justify-content: space-between;
      gap: var(--tv-2);
      margin: var(--tv-3) var(--tv-4) var(--tv-2);
      padding: 0;
      list-style: none;
      font: var(--tv-text-small);
    }
    li {
      display: flex;
      align-items: center;
      gap: 6px;
    }
    li:nth-child(-n + 2) {
      max-inline-size: 6.5rem;
    }
    img {
      flex: none;
      inline-size: 1.5rem;
    }
    b {
      display: block;
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
    @container (inline-size < 19.2rlh) {
      ul {
        grid-auto-flow: row;
        grid-template: none / repeat(auto-fit, minmax(min(100%, 6.7rlh), 1fr));
      }
      li:nth-child(-n + 2) {
        max-inline-size: none;
      }
    }
  `,
})
export class SeatmapPricelistComponent {
  readonly currentSegmentKey = input.required<string>();
  readonly currentCompartmentDesignator = input.required<string>();

  private readonly seatOffers = inject(SeatOffers);

  protected readonly texts = 'BOOKING.SEATMAP.SEAT_GROUP_DESCRIPTION.';
  protected readonly euro = Currency.Euro;

  protected readonly rows = computed(() => {
    const coach = this.currentCompartmentDesignator();
    const info = this.seatOffers.getSeatsInfoBySegment(this.currentSegmentKey());
    if (!coach || !info?.seatsMap) return [];
    return listPriceRows(
      [...info.priceListAmbient.values()],
      [...this.seatOffers.getPriceListByGroup(info.seatsMap, info.travelClass, coach).values()],
      (group) => this.seatOffers.groupHasAvailableSeatInCompartment(coach, group, info),
    );
  });
}
