import type { ApplicationConfig } from '@angular/core';
import { ErrorHandler, provideBrowserGlobalErrorListeners } from '@angular/core';
import { provideBackEndHttp } from '~/services/api/provide-back-end-http';
import { SearchHistorySvc } from '~/services/booking/search/search-history-svc';
import { LOGOUT_SEARCH_HISTORY } from '~/services/customer/auth-flow';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { mayMove } from '~/services/ui/motion';
import { provideTranslations } from '~/services/ui/translations';
import { AppErrorHandler } from './app-error-handler';
import { pageTable } from './page-table';
import { provideAppStore } from './provide-app-store';
import { provideIonic } from './provide-ionic';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
    provideIonic({
      mode: 'md',
      menuType: 'reveal',
      animated: mayMove(),
      hardwareBackButton: true,
      // the app scrolls to the focused field itself
      scrollPadding: false,
      scrollAssist: false,
      // what alerts and toasts show has passed the sanitiser
      innerHTMLTemplatesEnabled: true,
    }),
    provideBackEndHttp(),
    provideTranslations(),
    provideAppStore(),
    { provide: PAGE_TABLE, useValue: pageTable },
    { provide: LOGOUT_SEARCH_HISTORY, useExisting: SearchHistorySvc },
  ],
};
