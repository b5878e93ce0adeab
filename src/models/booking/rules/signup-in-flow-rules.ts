import type { Cart } from '~/models/booking/cart/cart';
import type { FlowExtraRules } from '~/models/booking/hold/flow-extra-rules';
import { Currency } from '~/models/common/currency';

/** Of a field of a form. */
interface FieldState {
  readonly valid: boolean;
  readonly value: string | number | null;
}

/** When a guest may create a loyalty account while he books. */
export const SignupInFlowRules = {
  IsPresentable: (rules: FlowExtraRules['tirvoStarRegistrationRules'] | null, cart: Cart): boolean =>
    !!rules?.powerOn &&
    cart.identity.isSessionBuyTicket(Currency.Euro) &&
    !cart.isSessionBuyWithFareLock &&
    rules.paxNumber > cart.passengerWithSeatsTotal,

  /** The account takes its name and address from the booking's contact, who must not have one yet. */
  MarkAsDisabled: (contact: Readonly<Record<'name' | 'surname' | 'email' | 'usercode', FieldState>>): boolean => {
    const { name, surname, email, usercode } = contact;
    return [name, surname, email].some(({ valid }) => !valid) || String(usercode.value ?? '').trim() !== '';
  },
};
