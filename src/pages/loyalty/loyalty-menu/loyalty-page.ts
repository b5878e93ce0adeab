import type { Injector } from '@angular/core';
import { inject } from '@angular/core';
import { LoyaltyHeaderLayout } from '~/models/loyalty/loyalty-header-layout';
import { AuthSvc } from '~/services/customer/auth-svc';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

/** A page of the loyalty programme: for customers alone, and about the one who opened it. */
export abstract class LoyaltyPage extends TraceablePage {
  protected readonly customer = inject(AuthSvc).currentInfo.Agent;
  protected readonly layoutHeaderType = LoyaltyHeaderLayout;

  static canEnter(_: unknown, injector: Injector): boolean {
    return injector.get(AuthSvc).isCustomerLogged();
  }
}
