import { Component, computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, forkJoin, of, timer } from 'rxjs';
import { PaymentActionComponent } from '~/components/booking/payment/payment-action';
import { PaymentPanelBase } from '~/components/booking/payment/payment-panel-base';
import { TvNotice } from '~/components/ui/tv-notice';
import type { DisplayCashAndPointAnswer } from '~/models/api/booking-messages';
import type { Cart } from '~/models/booking/cart/cart';
import type { AmountsRecap } from '~/models/booking/cart/cart-amounts';
import type { PaymentsInfo } from '~/models/booking/payment/cash-and-points-helper';
import { CashAndPointsHelper } from '~/models/booking/payment/cash-and-points-helper';
import { isAnswerLost } from '~/models/api/lost-answer';
import { PaymentCategory, PaymentCode, PaymentType } from '~/models/booking/payment/payment-enums';
import { PaymentModel } from '~/models/booking/payment/payment-model';
import { Currency } from '~/models/common/currency';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { BookingSvc } from '~/services/booking/booking-svc';
import type { PointsChange } from './points-selector';
import { PointsSelectorComponent } from './points-selector';

/** The dots would only flicker on a quick answer. */
const LEAST_WAIT_MSEC = 500;

/** Pays a part of the price with loyalty points; the rest is paid by another means. */
@Component({
  selector: 'payment-cash-points',
  imports: [
    IonButton,
    IonSpinner,
    PaymentActionComponent,
    PointsSelectorComponent,
    PriceTextPipe,
    SentenceCasePipe,
    TranslatePipe,
    TvNotice,
  ],
  templateUrl: './payment-cash-points.html',
  styles: `
    .waiting {
      margin: 0;
      text-align: center;
    }
    .tv-recap {
      gap: var(--tv-1);
      margin-block: var(--tv-4);
    }
  `,
})
export class PaymentCashPointsComponent extends PaymentPanelBase {
  protected readonly currency = Currency;
  private readonly bookingSvc = inject(BookingSvc);
  private readonly destroyRef = inject(DestroyRef);

  /** Undefined while the back end is asked, null when nothing was heard of it. */
  protected readonly offer = signal<DisplayCashAndPointAnswer | null | undefined>(undefined);
  private readonly paymentsInfo = signal<PaymentsInfo>({ amountRecap: { totalCost: 0 }, paymentCreditFileAmount: 0 });
  private readonly helper = computed(() => new CashAndPointsHelper(this.offer() ?? null, this.paymentsInfo()));

  protected readonly state = computed(() => {
    if (this.offer() === undefined) return 'preloading';
    return this.helper().isEligible ? 'active' : 'failure';
  });
  protected readonly selectorCfg = computed(() => this.helper().getSelectorConfig());
  protected readonly isSliderEnabled = computed(() => {
    const { min = 0, maxExposed = 0 } = this.selectorCfg() ?? {};
    return maxExposed > min && (this.auth.currentInfo.Agent?.LoyaltyPoints ?? 0) > min;
  });
  protected readonly cashPointsRecap = linkedSignal(() => this.helper().getRecap());

  constructor() {
    super();
    this.askForOffer();
  }

  override setModel(
    model: PaymentModel | null = null,
    amountRecap: Pick<AmountsRecap, 'totalCost'> = { totalCost: 0 },
    { good }: Pick<ReturnType<Cart['getPaymentsStored']>, 'good'> = { good: [] },
  ): void {
    super.setModel(model);
    const { eur } = CashAndPointsHelper.GetAmountsRecapFromPaymentNode(good);
    this.paymentsInfo.set({ amountRecap, paymentCreditFileAmount: eur });
  }

  override getModel(): PaymentModel {
    return new PaymentModel({
      ...this.model(),
      paymentMethod: { type: PaymentType.PrePaid, code: PaymentCode.CashAndPoints, ctg: PaymentCategory.CashAndPoints },
      amount: this.cashPointsRecap()?.points,
    });
  }

  protected askForOffer(): void {
    this.offer.set(undefined);
    const offer = this.bookingSvc
      .displayCashAndPoint()
      .pipe(catchError((failure) => of(isAnswerLost(failure) ? null : { IsCashAndPointEligible: false })));
    forkJoin([offer, timer(LEAST_WAIT_MSEC)])
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(([answer]) => this.offer.set(answer));
  }

  protected updateRecap({ val }: PointsChange): void {
    this.cashPointsRecap.set(this.helper().updateRecapByPoint(val));
  }
}
