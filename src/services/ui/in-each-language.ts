import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { startWith, switchMap } from 'rxjs';

/** What the operator says in the app's language, read anew when the traveller chooses another one. */
export const inEachLanguage = <T>(read: () => Observable<T>): Observable<T> =>
  inject(TranslateService).onLangChange.pipe(startWith(null), switchMap(read));
