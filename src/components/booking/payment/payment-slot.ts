import { Directive, inject, input, ViewContainerRef } from '@angular/core';
import type { PaymentCategory } from '~/models/booking/payment/payment-enums';

/** Where the panel of a means of payment unfolds: `<ng-container [paymentSlot]="category" />`. */
@Directive({ selector: '[paymentSlot]' })
export class PaymentSlot {
  readonly paymentSlot = input.required<PaymentCategory>();
  readonly container = inject(ViewContainerRef);
}
