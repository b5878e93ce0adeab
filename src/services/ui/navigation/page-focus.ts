import type { StackView } from './stack-view';

const OVER_THE_PAGES = 'ion-modal, ion-popover, ion-alert, ion-action-sheet, ion-loading, ion-menu';
const CLOSED = ['didDismiss', 'ionDidClose'];
export const HEADING = 'h1, [role="heading"][aria-level="1"], ion-title';

const lastFocused = new WeakMap<StackView, HTMLElement>();

/** The control itself, also inside Ionic's own elements. */
export function focusedElement(): HTMLElement | undefined {
  let focused = document.activeElement;
  while (focused?.shadowRoot?.activeElement) focused = focused.shadowRoot.activeElement;
  return focused instanceof HTMLElement ? focused : undefined;
}

/**
 * Called as a page is covered, so that its user finds the same place when coming back. Not so for text fields: they
 * would bring up the phone's keyboard.
 */
export function rememberFocus(view: StackView): void {
  const focused = focusedElement();
  if (!focused || !view.element?.contains(document.activeElement)) return;
  if (focused.matches('input, textarea')) lastFocused.delete(view);
  else lastFocused.set(view, focused);
}

/**
 * Takes keyboard and screen reader along to the page now shown: to where they were on it, else to its heading.
 * They stay where they are when the page has taken them itself, and in an open window or menu until it closes.
 */
export async function moveFocus(view: StackView): Promise<void> {
  const holder = document.activeElement?.closest(OVER_THE_PAGES);
  if (holder) await closed(holder);
  // Many pages begin with a search, under the loader.
  const covered = view.element?.closest<HTMLElement>('[inert]');
  if (covered) await uncovered(covered);
  if (!view.element || !view.shown()) return;
  dropCaret(view.element);
  if (view.element.contains(document.activeElement)) return;
  lastFocused.get(view)?.focus({ preventScroll: true });
  // It may be gone by now, or locked.
  if (view.element.contains(document.activeElement)) return;
  const heading = view.element.querySelector<HTMLElement>(HEADING) ?? view.element;
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

/** Left by a text field of another page, it has the browser look for its place in all hidden pages after every change. */
function dropCaret(page: HTMLElement): void {
  const selection = document.getSelection();
  if (selection?.anchorNode && !page.contains(selection.anchorNode)) selection.removeAllRanges();
}

/** Whether the user has gone on by now: to a control of the page, or to what lies over it. */
export function isInUse(view: StackView): boolean {
  const focused = document.activeElement;
  if (!(focused instanceof HTMLElement)) return false;
  return focused.closest(OVER_THE_PAGES) !== null || (focused.tabIndex >= 0 && !!view.element?.contains(focused));
}

function uncovered(part: HTMLElement): Promise<void> {
  return new Promise((resolve) => {
    const watch = new MutationObserver(() => {
      if (part.inert) return;
      watch.disconnect();
      resolve();
    });
    watch.observe(part, { attributeFilter: ['inert'] });
  });
}

function closed(holder: Element): Promise<unknown> {
  return new Promise((resolve) => {
    for (const event of CLOSED) holder.addEventListener(event, resolve, { once: true });
  });
}
