import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from './tv-icon';

/**
 * Minus and plus around a count that the parent keeps: it applies what `change` gives and binds it back. `label` says
 * what is counted ("Adult"): the buttons and the announcement of the new count name it.
 */
@Component({
  selector: 'stepper-button',
  imports: [TitleCasePipe, TranslatePipe, TvIcon],
  template: `
    <button
      type="button"
      class="tv-round-button"
      [attr.aria-label]="('ACTIONS.REMOVE' | translate | titlecase) + ' ' + label()"
      [attr.aria-disabled]="!canDecrease()"
      (click)="decrease()"
    >
      <tv-icon name="minus" />
    </button>
    @if (showCounter()) {
      <span class="tv-stepper-count" aria-hidden="true">{{ counterValue() }}</span>
    }
    <span class="tv-sr-only" aria-live="polite">{{ counterValue() }} {{ label() }}</span>
    <button
      type="button"
      class="tv-round-button"
      [attr.aria-label]="('ACTIONS.ADD' | translate | titlecase) + ' ' + label()"
      [attr.aria-disabled]="!canIncrease()"
      (click)="increase()"
    >
      <tv-icon name="plus" />
    </button>
  `,
  host: { role: 'group', '[attr.aria-label]': 'label() || null', '[class]': 'sizeCls()' },
})
export class StepperButtonComponent {
  readonly label = input('');
  readonly counterValue = input(0);
  readonly showCounter = input(false);
  readonly sizeCls = input('');
  readonly minValue = input(0);
  readonly maxValue = input(Infinity);
  readonly isEnabled = input(true);
  // eslint-disable-next-line @angular-eslint/no-output-native -- no element inside fires a native change event
  readonly change = output<number>();

  protected readonly canDecrease = computed(() => this.isEnabled() && this.counterValue() - 1 >= this.minValue());
  protected readonly canIncrease = computed(() => this.isEnabled() && this.counterValue() + 1 <= this.maxValue());

  increase(): void {
    if (this.canIncrease()) this.change.emit(this.counterValue() + 1);
  }

  decrease(): void {
    if (this.canDecrease()) this.change.emit(Math.max(0, this.counterValue() - 1));
  }
}
