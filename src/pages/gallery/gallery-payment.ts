import { Component, signal } from '@angular/core';
import { PaymentSelectorComponent } from '~/components/booking/payment/payment-selector';
import { PaymentSelectorExtraComponent } from '~/components/booking/payment/payment-selector-extra';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { PaymentCategory } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import { Agent } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';

const createCard = (FopId: number, PaymentMethodeCode: string, AccountNumber: string) => ({
  FopId,
  PaymentMethodeCode,
  PaymentMethodeType: 'ExternalAccount',
  AccountNumber,
  AccountNumberId: FopId,
  AccountName: 'Giulia Bianchi',
  Expiration: '/Date(1893452340000+0000)/',
});
const giulia = new Agent({
  CustomerId: '10077',
  CreditShell: 42.5,
  LoyaltyPoints: 5000,
  FopList: [createCard(1, 'V3', '************1111'), createCard(2, 'AX', '***********0005')],
});
const isLogged = signal(false);

/** The real means of payment, for a guest and for a customer with saved cards. */
@Component({
  selector: 'gallery-payment',
  imports: [PaymentSelectorComponent, PaymentSelectorExtraComponent, TvCheck],
  providers: [
    {
      provide: AuthSvc,
      useValue: {
        isCustomerLogged: isLogged,
        isAnonymousUser: () => !isLogged(),
        get currentInfo() {
          return { Agent: isLogged() ? giulia : null };
        },
      },
    },
  ],
  template: `
    <div class="tv-card">
      <tv-check>
        <input
          type="checkbox"
          role="switch"
          [checked]="isLogged()"
          (change)="isLogged.set(!isLogged()); selector.closeCurrentPanel()"
        />
        Logged in
      </tv-check>
    </div>
    <payment-selector-extra [master]="selector" />
    <payment-selector
      #selector
      [categories]="categories"
      [cart]="cart"
      [customer]="isLogged() ? giulia : null"
      [submitPayEnabled]="true"
      (submitPayAction)="selector.currentPanel()?.validate()"
    />
  `,
})
export class GalleryPayment {
  protected readonly isLogged = isLogged;
  protected readonly giulia = giulia;
  protected readonly categories = Object.values(PaymentCategory);
  protected readonly cart = new Cart({
    identity: new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro }),
  });
}
