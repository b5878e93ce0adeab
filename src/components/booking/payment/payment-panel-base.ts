import { Directive, inject, output, signal } from '@angular/core';
import { PaymentModel } from '~/models/booking/payment/payment-model';
import { FlowContext } from '~/models/reference/flow-context';
import type { AppEventPayload } from '~/models/ui/app-event';
import { AppEvent } from '~/models/ui/app-event';
import { AuthSvc } from '~/services/customer/auth-svc';

export type PaymentPanelEvent = AppEventPayload<null, { readonly type: AppEvent }>;

/**
 * What unfolds when the traveller chooses a means of payment. The payment selector makes it, gives it its frame and
 * heading, and calls, in this order, `createPanel`, `setActionPermission` and `setModel`.
 */
@Directive()
export abstract class PaymentPanelBase {
  /** To pay (`SubmitPaymentRequest`) or to close (`ClosePaymentPanel`). */
  readonly outputEvent = output<PaymentPanelEvent>();
  /** What the page sells: the pay action shows its label and terms. */
  readonly context = signal(FlowContext.BOOKING);
  readonly submitActionEnabled = signal(false);

  protected readonly auth = inject(AuthSvc);
  protected readonly eventType = AppEvent;
  protected readonly model = signal(new PaymentModel());

  createPanel(): void {}

  setActionPermission(enabled: boolean): void {
    this.submitActionEnabled.set(enabled);
  }

  setModel(model: PaymentModel | null = null): void {
    this.model.set(new PaymentModel(model));
  }

  /** False: something is wrong, and the page says so. Null: the panel has said it itself. */
  validate(): boolean | null {
    return true;
  }

  /** A copy for one attempt to pay: what paying writes into it does not come back for the next one. */
  getModel(): PaymentModel {
    return new PaymentModel(this.model());
  }

  onAction(type = AppEvent.SubmitPaymentRequest): void {
    this.outputEvent.emit({ data: null, params: { type } });
  }
}
