import { Component, computed, inject, input, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { PaymentActionComponent } from '~/components/booking/payment/payment-action';
import { PaymentSelectorComponent } from '~/components/booking/payment/payment-selector';
import { PaymentStatus } from '~/components/booking/payment/recap/payment-status';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { CarnetBodyComponent } from '~/components/shop/carnet-body/carnet-body';
import { InvoiceRequestComponent } from '~/components/shop/invoice/invoice-request';
import { OrderTotal } from '~/components/shop/order-total/order-total';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import { FlowContext } from '~/models/reference/flow-context';
import { NavPages } from '~/models/ui/nav-pages';
import { FirstSteps } from '~/pages/booking/payment/first-steps';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { KeptShopSession } from '~/services/shop/kept-shop-session';
import type { BeforeGoingBack } from '~/services/ui/navigation/navigation-helper';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { PageLoader } from '~/services/ui/navigation/page-loader';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { OrderSession } from './order-session';
import { Ordering } from './ordering';

/** The last step in the shop: shows the carnet that was chosen and takes the payment. */
@Component({
  selector: 'page-product-shop-payment',
  imports: [
    CarnetBodyComponent,
    InvoiceRequestComponent,
    IonContent,
    IonFooter,
    IonToolbar,
    LoginNotifierComponent,
    MessageNotifierComponent,
    OrderTotal,
    PaymentActionComponent,
    PaymentSelectorComponent,
    PaymentStatus,
    SentenceCasePipe,
    TranslatePipe,
    TvPageHeader,
  ],
  templateUrl: './product-shop-payment.html',
  styleUrl: './product-shop-payment.css',
})
export class ProductShopPaymentPage extends TraceablePage {
  override readonly screenName = ScreenName.BuyCarnetPayment;

  readonly params = input<BeforeGoingBack>({});

  private readonly navigationHelper = inject(NavigationHelper);
  private readonly paymentSelector = viewChild(PaymentSelectorComponent);
  private readonly invoiceReqComp = viewChild(InvoiceRequestComponent);

  private readonly keptSession = new KeptShopSession();
  protected readonly session = new OrderSession();
  protected readonly ordering = new Ordering(this.session, this.paymentSelector, this.invoiceReqComp, () =>
    this.firstSteps.checkPoints(),
  );
  private readonly firstSteps = new FirstSteps(
    this.session,
    () => this.paymentSelector()!,
    () => void this.navigationHelper.backToPage(NavPages.PRODUCT_SHOP),
  );

  protected readonly productShopCtx = FlowContext.PRODUCT_SHOP;
  protected readonly pax = computed(() => this.session.cart().paxs?.passengers[0]);
  protected readonly paymentSubmitEnabled = computed(() => !this.session.lacksPoints() && !this.ordering.isBusy());

  constructor() {
    super();
    inject(PageLoader).prepare(NavPages.PRODUCT_SHOP_THANKYOU);
  }

  ionViewWillEnter(): void {
    this.keptSession.restore();
  }

  ionViewDidEnter(): void {
    this.firstSteps.take();
  }

  ionViewWillLeave(): void {
    this.firstSteps.stop();
  }

  nextStepRequest(): void {
    if (this.paymentSubmitEnabled()) this.ordering.pay();
  }

  /** Does nothing while the order is paid. */
  manageViewsOnBack(): void {
    if (!this.ordering.isBusy()) void this.navigationHelper.manageGoBackByParams(this.params());
  }

  backButtonHardwareAction(): void {
    this.manageViewsOnBack();
  }
}
