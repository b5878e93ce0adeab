import type { Provider } from '@angular/core';
import { delay, of } from 'rxjs';
import type { AvailableAmountAnswer } from '~/models/api/product-messages';
import { BookingSvc } from '~/services/booking/booking-svc';
import { ProductSvc } from '~/services/shop/product-svc';

const CREDITS: Readonly<Record<string, number>> = { '40172600851934276': 50, CREDIT: 60 };

const findCredit = (code: string) => {
  const AvailableAmount = CREDITS[code] ?? 0;
  return of<AvailableAmountAnswer>({ AvailableAmount }).pipe(delay(1500));
};

/** What the back end says of points, vouchers ("40172600851934276") and credit ("CREDIT"). */
export const PAYMENT_BACK_END: Provider[] = [
  {
    provide: BookingSvc,
    useValue: {
      displayCashAndPoint: () =>
        of({
          IsCashAndPointEligible: true,
          CashAndPointEligibleData: {
            MinimunThreshold: 500,
            MaximumThreshold: 3000,
            AvailableThreshold: 5000,
            ConversionRate: 0.01,
            Step: 100,
          },
        }),
    },
  },
  { provide: ProductSvc, useValue: { retrieveVoucherAmount: findCredit, getAccountByReference: findCredit } },
];
