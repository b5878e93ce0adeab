/*
 * Lets the focus fall to the body, announces a closed overlay by its event and waits for the focus
 * to return. The steps share one page and run on from each other.
 */
import type { PageStack } from '~/services/ui/navigation/page-stack';
import type { StackView } from '~/services/ui/navigation/stack-view';
import { keepPagesAccessible } from './page-access';

it('gives back the focus that the framework loses: to the button that led to an alert, to the heading when that is locked, or to the window still open', async () => {
  const element = document.createElement('main');
  element.innerHTML = '<h1>Search</h1><button type="button">Search trains</button>';
  document.body.append(element);
  const page = { element, shown: () => true } as Partial<StackView>;
  keepPagesAccessible({ active: () => page } as PageStack);

  const button = element.querySelector('button')!;
  button.focus();
  // After blur() the body is the active element, which is how giveBack knows a lost focus.
  button.blur();
  document.dispatchEvent(new Event('ionAlertDidDismiss'));
  await vi.waitFor(() => expect(document.activeElement).toBe(button));

  button.disabled = true;
  button.blur();
  document.dispatchEvent(new Event('ionLoadingDidDismiss'));
  await vi.waitFor(() => expect(document.activeElement).toBe(element.querySelector('h1')));

  const window = document.createElement('ion-modal');
  // Without a tabindex a plain element would not take the focus.
  window.tabIndex = -1;
  document.body.append(window);
  element.querySelector('h1')!.blur();
  document.dispatchEvent(new Event('ionModalDidDismiss'));
  await vi.waitFor(() => expect(document.activeElement).toBe(window));
});
