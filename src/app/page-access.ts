const OVERLAYS = ['ActionSheet', 'Alert', 'Loading', 'Modal', 'Popover'];
const STILL_OPEN = [
  ...['action-sheet', 'alert', 'loading', 'modal', 'popover'].map((name) => `ion-${name}:not(.overlay-hidden)`),
  'ion-menu.show-menu',
].join();

function giveBack(): void {
  if (document.querySelector(STILL_OPEN)) return;
  document.querySelector('ion-nav')?.removeAttribute('aria-hidden');
  document.body.classList.remove('backdrop-no-scroll');
}

/**
 * Ionic hides the pages from screen readers while something lies over them. When two such things close at once, as the
 * login and its loader do, neither counts as the last one, and the pages would stay hidden.
 */
export function keepPagesAccessible(): void {
  for (const name of OVERLAYS) document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(giveBack));
}
