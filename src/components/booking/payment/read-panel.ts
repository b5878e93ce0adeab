import type { PaymentModel } from '~/models/booking/payment/payment-model';
import type { AlertUI } from '~/services/ui/overlays/alert-ui';
import type { PaymentPanelBase } from './payment-panel-base';

/** The payment that the traveller has chosen. Null when it can't be made yet: what is missing is told. */
export function readPanel(panel: PaymentPanelBase | null, alertUI: AlertUI): PaymentModel | null {
  if (!panel) {
    alertUI.showAlert('PAYMENT_CHOOSE_METHOD_ALERT', 'BOOKING');
    return null;
  }
  const isValid = panel.validate();
  if (isValid === false) alertUI.showAlert('FORM_INVALID', 'BOOKING');
  return isValid ? panel.getModel() : null;
}
