import { Injectable, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { tap } from 'rxjs';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { PageRedirect } from '~/store/ui/ui-actions';

@Injectable()
export class UiEffects {
  private readonly actions$ = inject(Actions);
  private readonly navigation = inject(RootNavigation);

  readonly pageRedirect$ = createEffect(
    () =>
      this.actions$.pipe(
        ofType(PageRedirect),
        tap(({ payload: { page, params } }) =>
          this.navigation.openPage(page, params ?? undefined, { cleanHistory: true }),
        ),
      ),
    { dispatch: false },
  );
}
