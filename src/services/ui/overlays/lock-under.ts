import { focusedElement } from '~/services/ui/navigation/page-focus';

/** Several covers may lie over the same element: it is free again when the last one goes. */
const covers = new WeakMap<HTMLElement, number>();

function cover(element: HTMLElement, change: 1 | -1): void {
  const count = (covers.get(element) ?? 0) + change;
  covers.set(element, count);
  element.inert = count > 0;
}

/**
 * Keeps keyboard, screen reader and taps away from elements that something covers. Call the answer when it goes: that
 * gives them back the focus, unless it has gone elsewhere by then.
 */
export function lockUnder(elements: readonly HTMLElement[], isCover: (focused: Element) => boolean): () => void {
  const host = document.activeElement;
  const focused = elements.some((element) => element.contains(host)) ? focusedElement() : undefined;
  let isLocked = true;
  elements.forEach((element) => cover(element, 1));
  return () => {
    if (!isLocked) return;
    isLocked = false;
    elements.forEach((element) => cover(element, -1));
    const active = document.activeElement;
    if (!active || active === document.body || isCover(active)) focused?.focus({ preventScroll: true });
  };
}
