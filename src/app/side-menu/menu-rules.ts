import { computed, Directive, effect, inject, input, TemplateRef, untracked, ViewContainerRef } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import type { MenuItem, MenuViewer } from '~/models/ui/menu-item';
import { isShownTo } from '~/models/ui/menu-item';
import { AuthSvc } from '~/services/customer/auth-svc';

const FIRST_LEVELS = [LoyaltyLevel.Base, LoyaltyLevel.Light];

/** Shows an entry of the menu to those whom it is for: `<li *menuRules="item; ctx: isTirvoContext()">`. */
@Directive({ selector: '[menuRules]' })
export class MenuRulesDirective {
  readonly menuRules = input.required<MenuItem>();
  /** Whether loyalty levels count. */
  readonly menuRulesCtx = input(false);

  private readonly auth = inject(AuthSvc);
  private readonly language = inject(TranslateService).currentLang;

  /** Nobody until the app has a language: there are no labels yet. */
  private readonly viewer = computed<MenuViewer | null>(() => {
    const language = this.language();
    if (!language) return null;
    const isCustomer = this.auth.isCustomerLogged();
    const isEmployee = isCustomer && !!this.auth.currentInfo.Agent?.isEmployee();
    return { isCustomer, isEmployee, hasLoyaltyLevel: this.auth.loyaltyInfoAvailable(FIRST_LEVELS), language };
  });

  private readonly isShown = computed(() => {
    const viewer = this.viewer();
    return viewer !== null && isShownTo(viewer, this.menuRules(), this.menuRulesCtx());
  });

  constructor() {
    const entry = inject<TemplateRef<unknown>>(TemplateRef);
    const place = inject(ViewContainerRef);
    effect(() => {
      const isShown = this.isShown();
      untracked(() => (isShown ? place.createEmbeddedView(entry) : place.clear()));
    });
  }
}
