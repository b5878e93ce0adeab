import type { EnvironmentProviders, Provider } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { provideAppStore } from '~/app/provide-app-store';
import { SearchHistorySvc } from '~/services/booking/search/search-history-svc';
import { LOGOUT_SEARCH_HISTORY } from '~/services/customer/auth-flow';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { LoaderUI } from '~/services/ui/overlays/loader-ui';
import { provideTranslations } from '~/services/ui/translations';
import { BookingEffects } from '~/store/effects/booking-effects';
import { CartRemovalEffects } from '~/store/effects/cart-removal-effects';
import { ProductShopEffects } from '~/store/effects/product-shop-effects';

/** What the traveller would see: each alert and toast in a line, and whether the loader is up. */
export class PretendedScreen {
  readonly messages: string[] = [];
  isLocked = false;

  readonly alertUI: Partial<AlertUI> = {
    showAlertByErrorApi: ({ code }, area, options) => {
      this.messages.push(['alert', code, area, options?.page].filter(Boolean).join(' '));
      options?.onClose?.();
      options?.afterClose?.();
    },
    showToast: (key, _area, options) =>
      void this.messages.push(`toast ${typeof key === 'string' && key ? key : options?.text} ${options?.duration}`),
  };

  readonly loaderUI: Partial<LoaderUI> = {
    present: () => {
      this.isLocked = true;
      return Promise.resolve(true);
    },
    dismiss: () => {
      this.isLocked = false;
      return Promise.resolve();
    },
    cover: () => {
      this.isLocked = true;
      return () => (this.isLocked = false);
    },
  };
}

/** The app's store as in development, where a change in place throws, with its effects. It still needs an HTTP client. */
export function provideStoreWithEffects(screen = new PretendedScreen()): (Provider | EnvironmentProviders)[] {
  return [
    provideTranslations(),
    provideAppStore(),
    { provide: LOGOUT_SEARCH_HISTORY, useExisting: SearchHistorySvc },
    provideEffects(BookingEffects, CartRemovalEffects, ProductShopEffects),
    { provide: AlertUI, useValue: screen.alertUI },
    { provide: LoaderUI, useValue: screen.loaderUI },
    { provide: RootNavigation, useValue: { openPage: () => undefined } },
  ];
}
