import type { Type } from '@angular/core';
import type { Cart } from '~/models/booking/cart/cart';
import { PaymentCategory } from '~/models/booking/payment/payment-enums';
import { PaymentModel } from '~/models/booking/payment/payment-model';
import { PaymentCashPointsComponent } from './cash-and-points/payment-cash-points';
import { PaymentCreditfileComponent } from './credit-code/payment-creditfile';
import { PaymentVoucherComponent } from './credit-code/payment-voucher';
import { PaymentCreditcardComponent } from './payment-creditcard';
import { PaymentCreditshellComponent } from './payment-creditshell';
import type { PaymentPanelBase } from './payment-panel-base';
import { PaymentPaypalComponent } from './payment-paypal';

export interface PanelKind {
  readonly factoryClass: Type<PaymentPanelBase>;
  /** Hands the panel what it works with. */
  readonly start: (panel: PaymentPanelBase, cart: Cart) => void;
  /** It shows what the payment leaves to be paid, or of the customer's money. */
  readonly showsPrice: boolean;
}

function kind<Panel extends PaymentPanelBase>(
  factoryClass: Type<Panel>,
  start?: (panel: Panel, cart: Cart) => void,
): PanelKind {
  const startAlone = (panel: PaymentPanelBase) => panel.setModel(new PaymentModel());
  return { factoryClass, start: (start as PanelKind['start'] | undefined) ?? startAlone, showsPrice: !!start };
}

/** The other categories are never chosen: the session says that points or a carnet pay. */
export const PAYMENT_PANELS: Partial<Record<PaymentCategory, PanelKind>> = {
  [PaymentCategory.CreditCard]: kind(PaymentCreditcardComponent),
  [PaymentCategory.Paypal]: kind(PaymentPaypalComponent),
  [PaymentCategory.CreditShell]: kind(PaymentCreditshellComponent, (panel, { amountsRecap }) =>
    panel.setModel(new PaymentModel(), amountsRecap),
  ),
  [PaymentCategory.CreditoTirvo]: kind(PaymentCreditfileComponent),
  [PaymentCategory.CashAndPoints]: kind(PaymentCashPointsComponent, (panel, cart) =>
    panel.setModel(new PaymentModel(), cart.amountsRecap, cart.getPaymentsStored()),
  ),
  [PaymentCategory.VoucherPromo]: kind(PaymentVoucherComponent),
};
