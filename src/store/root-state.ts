import type { ActionReducerMap } from '@ngrx/store';
import type { BookingState } from '~/models/booking/booking-state';
import type { AuthState } from './auth/auth-reducer';
import { authReducer } from './auth/auth-reducer';
import { bookingReducer } from './booking/booking-reducer';
import type { InvoiceState } from '~/store/invoice/invoice-state';
import { invoiceReducer } from './invoice/invoice-reducer';
import { shopReducer } from './shop/shop-reducer';
import type { ProductShopState } from './shop/shop-state';
import type { UiState } from './ui/ui-reducer';
import { uiReducer } from './ui/ui-reducer';

export interface RootState {
  readonly ui: UiState;
  readonly auth: AuthState;
  readonly booking: BookingState;
  readonly productShop: ProductShopState;
  readonly invoice: InvoiceState;
}

export const rootReducers: ActionReducerMap<RootState> = {
  ui: uiReducer,
  auth: authReducer,
  booking: bookingReducer,
  productShop: shopReducer,
  invoice: invoiceReducer,
};
