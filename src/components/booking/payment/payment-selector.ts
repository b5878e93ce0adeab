import type { ComponentRef, OnDestroy } from '@angular/core';
import { Component, computed, effect, inject, input, output, signal, untracked, viewChildren } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvPanel } from '~/components/ui/tv-panel';
import type { Cart } from '~/models/booking/cart/cart';
import type { ActivationRule } from '~/models/booking/payment/activation-rule';
import { activationRule } from '~/models/booking/payment/activation-rule';
import { PaymentCategory } from '~/models/booking/payment/payment-enums';
import type { Agent } from '~/models/customer/agent';
import { FlowContext } from '~/models/reference/flow-context';
import { AppEvent } from '~/models/ui/app-event';
import type { ComponentEvent } from '~/models/ui/component-event';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { ApiBase } from '~/services/api/api-base';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { CardBrands } from './card-brands';
import { PaymentCreditcardComponent } from './payment-creditcard';
import type { PaymentPanelBase } from './payment-panel-base';
import { PAYMENT_PANELS } from './payment-panels';
import { PaymentSlot } from './payment-slot';

export type PaymentPanelCreated = ComponentEvent<
  { readonly scrollRef: string; readonly adj: number },
  PaymentSelectorComponent
>;

/** The panel comes to rest this many pixels under the top of what is visible. */
const SCROLL_ADJUSTMENT = -70;

/** The means of payment, one of them open at a time. The page reads the open panel when it pays. */
@Component({
  selector: 'payment-selector',
  imports: [CardBrands, PaymentSlot, SentenceCasePipe, TranslatePipe, TvPanel],
  templateUrl: './payment-selector.html',
  styleUrl: './payment-selector.css',
})
export class PaymentSelectorComponent implements OnDestroy {
  readonly categories = input.required<readonly PaymentCategory[]>();
  readonly cart = input.required<Cart>();
  readonly customer = input<Agent | null>(null);
  readonly scrollRef = input('');
  readonly submitPayEnabled = input(false);
  readonly context = input(FlowContext.BOOKING);

  readonly submitPayAction = output();
  readonly panelCreated = output<PaymentPanelCreated>();

  private readonly alertUI = inject(AlertUI);
  private readonly ownSlots = viewChildren(PaymentSlot);
  private extraSlots: readonly PaymentSlot[] = [];

  private readonly open = signal<{
    readonly category: PaymentCategory;
    readonly panel: ComponentRef<PaymentPanelBase>;
  } | null>(null);
  readonly selectedCtg = computed(() => this.open()?.category ?? null);
  readonly currentPanel = computed(() => this.open()?.panel.instance ?? null);

  protected readonly ctg = PaymentCategory;
  protected readonly cardPanel = computed(() => {
    const panel = this.currentPanel();
    return panel instanceof PaymentCreditcardComponent ? panel : null;
  });

  private readonly due = computed(() => this.cart().amountsRecap.balanceDue);

  constructor() {
    effect(() => this.currentPanel()?.setActionPermission(this.submitPayEnabled()));
    // Seats and extras are chosen and removed while a panel is open.
    effect(() => {
      if (this.due() > 0) untracked(() => this.renewPrice());
    });
  }

  ngOnDestroy(): void {
    this.closeCurrentPanel();
  }

  /** The other half of the selector, which stands elsewhere on the page, offers its places for panels. */
  registerSelectorExtra(slots: readonly PaymentSlot[]): void {
    this.extraSlots = slots;
  }

  choosePayment(category: PaymentCategory | null, scrollRef = this.scrollRef()): void {
    if (!category || category === this.selectedCtg()) return;
    const { isOk, errorCode } = this.activationRule(category);
    if (category === PaymentCategory.VoucherPromo && !isOk) {
      if (errorCode) this.alertUI.showToast(errorCode, 'BOOKING', { cssClass: 'toast-promocode-kdr code-invalid' });
      return;
    }
    this.closeCurrentPanel();
    if (!this.createPanel(category)) return;
    // The page measures where the panel has come to stand.
    setTimeout(() => {
      if (this.open()) this.panelCreated.emit({ emitter: this, payload: { scrollRef, adj: SCROLL_ADJUSTMENT } });
    });
  }

  closeCurrentPanel(): void {
    this.open()?.panel.destroy();
    this.open.set(null);
  }

  activationRule(category: PaymentCategory): ActivationRule {
    return activationRule(category, this.cart(), this.customer(), ApiBase.IsTirvoCtx());
  }

  /** What is open stays, though it may no longer be chosen. */
  protected shows(category: PaymentCategory): boolean {
    if (category === this.selectedCtg()) return true;
    return this.categories().includes(category) && this.activationRule(category).isOk;
  }

  private renewPrice(): void {
    const category = this.selectedCtg();
    if (!category || !PAYMENT_PANELS[category]?.showsPrice) return;
    this.closeCurrentPanel();
    this.createPanel(category);
  }

  private createPanel(category: PaymentCategory): boolean {
    const kind = PAYMENT_PANELS[category];
    const slot = [...this.extraSlots, ...this.ownSlots()].find(({ paymentSlot }) => paymentSlot() === category);
    if (!kind || !slot) return false;
    const panel = slot.container.createComponent(kind.factoryClass);
    this.open.set({ category, panel });
    const { instance } = panel;
    instance.context.set(this.context());
    instance.createPanel();
    instance.setActionPermission(this.submitPayEnabled());
    instance.outputEvent.subscribe(({ params }) => {
      if (params?.type === AppEvent.SubmitPaymentRequest) this.submitPayAction.emit();
      if (params?.type === AppEvent.ClosePaymentPanel) this.closeCurrentPanel();
    });
    kind.start(instance, this.cart());
    return true;
  }
}
