import { moveFocus, rememberFocus } from '~/services/ui/navigation/page-focus';
import type { PageStack } from '~/services/ui/navigation/page-stack';
import { OPEN_OVERLAYS_OR_MENU, OVERLAYS } from '~/services/ui/overlays/overlay-watch';

function giveBack(nav: PageStack): void {
  const isLost = document.activeElement === document.body;
  const open = [...document.querySelectorAll<HTMLElement>(OPEN_OVERLAYS_OR_MENU)].at(-1);
  if (open) {
    if (isLost) open.focus();
    return;
  }
  document.querySelector('ion-nav')?.removeAttribute('aria-hidden');
  document.body.classList.remove('backdrop-no-scroll');
  const page = nav.active();
  if (page && isLost) void moveFocus(page);
}

/**
 * Ionic hides the pages from screen readers while something lies over them. When two such things close at once, as the
 * login and its loader do, neither counts as the last one, and the pages would stay hidden. The focus gets lost as well,
 * also where an alert follows a loader: it goes back to where it was on the page.
 */
export function keepPagesAccessible(nav: PageStack): void {
  document.addEventListener('focusin', () => {
    const page = nav.active();
    if (page) rememberFocus(page);
  });
  for (const name of OVERLAYS) document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(() => giveBack(nav)));
}
