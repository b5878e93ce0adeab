import { Component, computed, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { AmountsRecap } from '~/models/booking/cart/cart-amounts';
import { PaymentCategory, PaymentCode, PaymentType } from '~/models/booking/payment/payment-enums';
import { PaymentModel } from '~/models/booking/payment/payment-model';
import { CommonHelper } from '~/models/common/common-helper';
import { Currency } from '~/models/common/currency';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { PaymentActionComponent } from './payment-action';
import { PaymentPanelBase } from './payment-panel-base';

/** Pays from the customer's wallet with the operator. */
@Component({
  selector: 'payment-creditshell',
  imports: [IonButton, PaymentActionComponent, PriceTextPipe, SentenceCasePipe, TranslatePipe],
  template: `
    <dl class="tv-recap">
      <div>
        <dt>{{ 'BOOKING.PAYMENT.CS_BALANCE' | translate }}</dt>
        <dd>{{ creditShell() | priceText: euroCode }}</dd>
      </div>
      <div>
        <dt>{{ 'BOOKING.PAYMENT.CS_LEFT' | translate }}</dt>
        <dd class="tv-price">{{ delta() | priceText: euroCode }}</dd>
      </div>
    </dl>
    <payment-action
      [isVisible]="true"
      [context]="context()"
      [isActionEnabled]="submitActionEnabled()"
      (action)="onAction()"
    />
    <ion-button expand="block" fill="clear" (click)="onAction(eventType.ClosePaymentPanel)">
      {{ 'ACTIONS.CANCEL' | translate | sentenceCase }}
    </ion-button>
  `,
  styles: `
    .tv-recap {
      margin-block-end: var(--tv-3);
    }
  `,
})
export class PaymentCreditshellComponent extends PaymentPanelBase {
  protected readonly euroCode = Currency.Euro;
  protected readonly creditShell = signal(0);
  private readonly balanceDue = signal(0);
  /** What the wallet holds after the payment. */
  protected readonly delta = computed(() =>
    Math.max(0, CommonHelper.RoundFloats(this.creditShell() - this.balanceDue())),
  );

  /** Both amounts stay as they are when the panel opens. */
  override setModel(model: PaymentModel | null = null, amounts?: Pick<AmountsRecap, 'balanceDue'>): void {
    super.setModel(model);
    this.creditShell.set(this.auth.currentInfo.Agent?.CreditShell ?? 0);
    this.balanceDue.set(amounts?.balanceDue ?? 0);
  }

  override getModel(): PaymentModel {
    return new PaymentModel({
      ...this.model(),
      paymentMethod: { type: PaymentType.CreditShell, code: PaymentCode.CreditShell, ctg: PaymentCategory.CreditShell },
    });
  }
}
