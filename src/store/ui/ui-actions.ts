import { createAction } from '@ngrx/store';
import type { PageName } from '~/models/ui/nav-pages';

/** Shows a page on a clean history. */
export const PageRedirect = createAction(
  '[ui] Page Redirect',
  (payload: { readonly page: PageName; readonly params?: object | null }) => ({ payload }),
);

// Each is true while something is being taken out of the booking, so that its view waits.

export const FareLockCompRemoveInProgress = createAction(
  "[ui] Comp. BloccaPrezzoView: flag 'rimozione in corso'",
  (payload: boolean) => ({ payload }),
);

export const RefundOptCompRemoveInProgress = createAction(
  "[ui] Comp. Opz.Rimborso: flag 'rimozione in corso'",
  (payload: boolean) => ({ payload }),
);

export const RemoveSessionPaymentsInProgress = createAction(
  "[ui] CashAndPoints: flag 'rimozione in corso'",
  (payload: boolean) => ({ payload }),
);
