import { inject } from '@angular/core';
import type { PaymentSelectorComponent } from '~/components/booking/payment/payment-selector';
import { ErrorCode } from '~/models/api/error-code';
import { PromoVoucherStatus } from '~/models/booking/booking-identity';
import { PaymentCategory } from '~/models/booking/payment/payment-enums';
import { CustomerPrefsSvc } from '~/services/customer/customer-prefs-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import type { PaymentSession } from './payment-session';

const CHOOSE_AFTER_MSEC = 500;
const VOUCHER_TOAST = { delay: 500, duration: 3500, cssClass: 'toast-promocode-kdr code-invalid' };
/** The voucher can't be used for this ticket. */
const NO_REASON = '1100';

/** What the page does by itself each time it is shown. */
export class FirstSteps {
  private readonly prefsSvc = inject(CustomerPrefsSvc);
  private readonly alertUI = inject(AlertUI);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly session: Pick<PaymentSession, 'cart' | 'customer' | 'categories' | 'hasChoice' | 'lacksPoints'>,
    private readonly selector: () => PaymentSelectorComponent,
    private readonly refuseOffer: () => void,
  ) {}

  take(): void {
    this.stop();
    if (!this.checkPoints()) return;
    const category = this.session.hasChoice() ? this.findPreferredCategory() : null;
    const timer = (this.timer = setTimeout(
      () =>
        void category?.then((preferred) => {
          // What was half typed stays.
          const isFree = this.timer === timer && !this.selector().currentPanel();
          if (preferred && isFree && this.session.categories().includes(preferred))
            this.selector().choosePayment(preferred);
        }),
      CHOOSE_AFTER_MSEC,
    ));
    this.tellOfVoucher();
  }

  /** Also after a payment that was refused or not answered: they may have been spent elsewhere. */
  checkPoints(): boolean {
    const isEnough = !this.session.lacksPoints();
    if (!isEnough) this.alertUI.showAlert('PAYMENT_NOT_ENOUGH_LYP', 'BOOKING', { onClose: this.refuseOffer });
    return isEnough;
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private async findPreferredCategory(): Promise<PaymentCategory | null> {
    const { isSessionBuyWithFareLock, identity } = this.session.cart();
    if (isSessionBuyWithFareLock) return PaymentCategory.CreditCard;
    const customer = this.session.customer();
    if (!customer || !identity.isSessionBuy()) return null;
    return this.prefsSvc.findPaymentCtgByCustomer(customer.CustomerId).catch(() => null);
  }

  private tellOfVoucher(): void {
    const cart = this.session.cart();
    if (!cart.hasPromoVoucherToApply(PromoVoucherStatus.NotApplied)) return;
    // Without an answer there is no code.
    const [, , code] = cart.crmPromoVoucherStatus.split('_');
    const isUnexplained = code === undefined || Number(code) === Number(ErrorCode.UnableToAddPaymentToBooking);
    this.alertUI.showToast(isUnexplained ? 'PROMO_VOUCHER_NOT_APPLIED' : code || NO_REASON, 'BOOKING', VOUCHER_TOAST);
  }
}
