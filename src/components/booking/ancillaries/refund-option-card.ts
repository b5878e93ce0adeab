import { afterNextRender, Component, inject, input, output } from '@angular/core';
import type { RefundOptionCard } from '~/components/booking/cart-panel/refund-option-toggle';
import { AncillaryEvents } from '~/models/booking/ancillaries/ancillary-events';
import type { RefundOptionSolutions } from '~/models/booking/ancillaries/refund-option';
import type { AncillaryEditingAction } from '~/models/booking/hold/ancillary-edits';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { EventsMng } from '~/services/ui/events-mng';
import { StackView } from '~/services/ui/navigation/stack-view';

/** Lets the cart bar of its page sell the refund option, and shows nothing itself. */
@Component({ selector: 'ancillary-refund-opt-card', template: '', styles: ':host { display: none; }' })
export class AncillaryRefundOptCardComponent implements RefundOptionCard {
  readonly type = AncillaryServiceTarget.RefundOption;
  readonly page = inject(StackView);

  readonly ssrInfoBySide = input.required<RefundOptionSolutions>();
  readonly isSelected = input(false);
  readonly action = output<AncillaryEditingAction<AncillaryServiceTarget.RefundOption>>();

  private readonly eventsMng = inject(EventsMng);

  constructor() {
    // The cart bar stands further down: by then it listens.
    afterNextRender(() => this.dispatchAvailabilityStatus());
  }

  dispatchAction(selected: boolean): void {
    this.action.emit({ action: selected ? 'add' : 'remove', data: null });
  }

  private dispatchAvailabilityStatus(): void {
    this.eventsMng.publish(AncillaryEvents.AvailabilityStatus, {
      data: this.ssrInfoBySide(),
      params: { type: AncillaryEvents.AvailabilityStatus },
      instance: this,
    });
  }
}
