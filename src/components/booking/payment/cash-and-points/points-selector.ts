import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RangeSlider } from '~/components/ui/range-slider/range-slider';
import { TvIcon } from '~/components/ui/tv-icon';
import type { PointsSelectorConfig } from '~/models/booking/payment/cash-and-points-helper';
import { italianNumber } from '~/models/common/italian-number';

export interface PointsChange {
  readonly val: number;
  readonly act: 'decrease' | 'increase' | 'bySlider';
}

/** How many loyalty points to use: by steps, or with a slider that tells when the finger lets go. */
@Component({
  selector: 'points-selector',
  imports: [RangeSlider, TranslatePipe, TvIcon],
  template: `
    <div class="wrapper" [class]="sizeCls()" [class.disabled]="!isEnabled()" [inert]="!isEnabled()">
      <div class="steps">
        <button
          type="button"
          class="tv-round-button"
          [attr.aria-label]="'BOOKING.PAYMENT.CP_FEWER' | translate"
          [attr.aria-disabled]="currentValue() === config().min"
          (click)="updateByStepper('decrease')"
        >
          <tv-icon name="minus" />
        </button>
        @if (showValue()) {
          <output class="tv-time">{{ toText(currentValue()) }}</output>
        }
        <button
          type="button"
          class="tv-round-button"
          [attr.aria-label]="'BOOKING.PAYMENT.CP_MORE' | translate"
          [attr.aria-disabled]="currentValue() === config().maxExposed"
          (click)="updateByStepper('increase')"
        >
          <tv-icon name="plus" />
        </button>
      </div>
      <range-slider
        [config]="selectorConfig()"
        [labels]="['BOOKING.PAYMENT.CP_POINTS' | translate]"
        [values]="selectorValue()"
        (valuesChange)="currentValue.set($event[0])"
        (settled)="onUpdateBySlider()"
      />
      <div class="edges">
        <span
          ><b>{{ toText(config().min) }}</b
          >{{ 'BOOKING.PAYMENT.CP_MIN_VALUE' | translate }}</span
        >
        <span
          ><b>{{ toText(config().maxExposed) }}</b
          >{{ 'BOOKING.PAYMENT.CP_MAX_VALUE' | translate }}</span
        >
      </div>
    </div>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }
    .disabled {
      opacity: 0.5;
    }
    .steps {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--tv-6);
    }
    output {
      min-inline-size: 4.5em;
      text-align: center;
    }
    @container (inline-size < 9.2rlh) {
      .steps {
        flex-wrap: wrap;
      }
      output {
        order: -1;
        flex-basis: 100%;
      }
    }
    .edges {
      display: flex;
      justify-content: space-between;
      gap: var(--tv-3);
      color: var(--tv-muted);
      font: var(--tv-text-small);
    }
    .edges > :last-child {
      text-align: end;
    }
    b {
      display: block;
      color: var(--ion-text-color);
    }
  `,
})
export class PointsSelectorComponent {
  readonly config = input.required<PointsSelectorConfig>();
  readonly showValue = input(true);
  readonly sizeCls = input('');
  readonly isEnabled = input(true);
  // eslint-disable-next-line @angular-eslint/no-output-native -- no element inside fires a native change event
  readonly change = output<PointsChange>();

  protected readonly currentValue = linkedSignal(() => this.config().maxExposed);
  protected readonly selectorValue = computed(() => [this.currentValue()]);
  protected readonly selectorConfig = computed(() => {
    const { min, maxExposed: max, step } = this.config();
    return { min, max, step, toText: this.toText };
  });

  protected readonly toText = (points: number) => `${italianNumber(points)}\u00a0pt`;

  protected updateByStepper(act: 'decrease' | 'increase'): void {
    const { min, maxExposed, step } = this.config();
    const value = this.currentValue();
    const next = act === 'decrease' ? Math.max(min, value - step) : Math.min(maxExposed, value + step);
    if (next === value) return;
    this.currentValue.set(next);
    this.change.emit({ val: next, act });
  }

  protected onUpdateBySlider(): void {
    this.change.emit({ val: this.currentValue(), act: 'bySlider' });
  }
}
