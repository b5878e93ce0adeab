// STUB
import { Component, input, output } from '@angular/core';
import type { ComponentEvent } from '~/models/ui/component-event';

@Component({ selector: 'ancillary-refund-opt-remover', template: '' })
export class AncillaryRefundOptRemoverComponent {
  readonly context = input<'paymentView'>('paymentView');
  readonly action = output<ComponentEvent<{ readonly action: string }, null>>();
}
