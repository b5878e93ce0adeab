/*
 * Renders the developers' page with a push notifier under the test's control and reads its log
 * lines from the DOM. It checks that an empty notification is left out and that markup in a token
 * stays text.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { BehaviorSubject } from 'rxjs';
import { provideIonic } from '~/app/provide-ionic';
import type { PushInfo } from '~/models/analytics/push-message';
import { PushManager } from '~/services/analytics/push/push-manager';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { StackView } from '~/services/ui/navigation/stack-view';
import { provideTranslations } from '~/services/ui/translations';
import { rootReducers } from '~/store/root-state';
import { TestPage } from './test';

it('shows developers the push messages as they came, markup as text', async () => {
  // Emits at once on subscription, with the empty value that the page must filter out; hence no
  // lines at first.
  const notifier = new BehaviorSubject<PushInfo>({ token: '', lastPush: null });
  TestBed.configureTestingModule({
    providers: [
      provideIonic({}),
      provideStore(rootReducers),
      provideTranslations(),
      { provide: PAGE_TABLE, useValue: [] },
      { provide: StackView, useValue: { isRoot: () => true } },
      { provide: PushManager, useValue: { notifier } },
    ],
  });
  const page = TestBed.createComponent(TestPage);
  const element = page.nativeElement as HTMLElement;
  // Waits until the page is stable, so that the DOM has caught up with the signals.
  const lines = async () => {
    await page.whenStable();
    return [...element.querySelectorAll('.line')].map((line) => line.textContent);
  };
  expect(await lines()).toEqual([]);
  expect(element.textContent).toContain('Guest');

  notifier.next({ token: '<img src=x>', lastPush: null });
  expect(await lines()).toEqual(['{"token":"<img src=x>","lastPush":null}']);
  // The tag is visible in the line above as text, and no element may have come of it.
  expect(element.querySelector('img')).toBeNull();
});
