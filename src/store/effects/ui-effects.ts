import { Injectable, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { tap } from 'rxjs';
import { AppEvent } from '~/models/ui/app-event';
import { EventsMng } from '~/services/ui/events-mng';
import { PageRedirect } from '~/store/ui/ui-actions';

@Injectable()
export class UiEffects {
  private readonly actions$ = inject(Actions);
  private readonly eventsMng = inject(EventsMng);

  readonly pageRedirect$ = createEffect(
    () =>
      this.actions$.pipe(
        ofType(PageRedirect),
        tap(({ payload: { page, params: navParams } }) =>
          this.eventsMng.publish(AppEvent.SlideToPage, { data: page, params: { navParams, cleanHistory: true } }),
        ),
      ),
    { dispatch: false },
  );
}
