import type { AfterViewInit } from '@angular/core';
import { Component, input, viewChildren } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvPanel } from '~/components/ui/tv-panel';
import { PaymentCategory } from '~/models/booking/payment/payment-enums';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import type { PaymentSelectorComponent } from './payment-selector';
import { PaymentSlot } from './payment-slot';

/**
 * The means that pay a part of the price. They stand elsewhere on the page and open as panels of the main selector:
 * `<payment-selector-extra [master]="selector" /> … <payment-selector #selector … />`.
 */
@Component({
  selector: 'payment-selector-extra',
  imports: [PaymentSlot, SentenceCasePipe, TranslatePipe, TvPanel],
  template: `
    <tv-panel
      [heading]="'BOOKING.PAYMENT.CP_PANEL_TITLE' | translate"
      [text]="'BOOKING.PAYMENT.CP_PANEL_TEXT' | translate"
      [class.hide]="!shows(ctg.CashAndPoints)"
      [open]="master().selectedCtg() === ctg.CashAndPoints"
      (openChange)="choosePayment(ctg.CashAndPoints)"
    >
      <img picture src="./assets/img/cashpositive.svg" alt="" width="32" height="32" />
      <ng-container [paymentSlot]="ctg.CashAndPoints" />
    </tv-panel>
    <tv-panel
      icon="ticket"
      [heading]="'BOOKING.PAYMENT.VO_PANEL_TITLE' | translate | sentenceCase"
      [class.hide]="!shows(ctg.VoucherPromo)"
      [open]="master().selectedCtg() === ctg.VoucherPromo"
      (openChange)="choosePayment(ctg.VoucherPromo)"
    >
      <ng-container [paymentSlot]="ctg.VoucherPromo" />
    </tv-panel>
  `,
})
export class PaymentSelectorExtraComponent implements AfterViewInit {
  readonly master = input.required<PaymentSelectorComponent>();
  readonly scrollRef = input('');

  protected readonly ctg = PaymentCategory;
  private readonly slots = viewChildren(PaymentSlot);

  ngAfterViewInit(): void {
    this.master().registerSelectorExtra(this.slots());
  }

  protected choosePayment(category: PaymentCategory): void {
    this.master().choosePayment(category, this.scrollRef());
  }

  protected shows(category: PaymentCategory): boolean {
    return category === this.master().selectedCtg() || this.master().activationRule(category).isOk;
  }
}
