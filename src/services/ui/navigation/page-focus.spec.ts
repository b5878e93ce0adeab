import { moveFocus } from './page-focus';
import type { StackView } from './stack-view';

const pageAt = (element: HTMLElement) => ({ element, shown: () => true }) as Partial<StackView> as StackView;

it('takes the focus to a page as soon as the loader over it goes', async () => {
  document.body.innerHTML = '<main inert><h1>Trains</h1></main>';
  const page = document.querySelector('main')!;
  const moved = moveFocus(pageAt(page));
  await Promise.resolve();
  expect(document.activeElement).toBe(document.body);
  page.removeAttribute('inert');
  await moved;
  expect(document.activeElement).toBe(document.querySelector('h1'));
});

it('leaves no caret behind on another page, and keeps the one that is shown', async () => {
  document.body.innerHTML = '<main><h1>Trains</h1><p>Rome</p></main><p>Milan</p>';
  const [here, elsewhere] = document.querySelectorAll('p');
  const page = pageAt(document.querySelector('main')!);
  const selection = document.getSelection()!;
  for (const [place, carets] of [
    [here, 1],
    [elsewhere, 0],
  ] as const) {
    selection.collapse(place, 0);
    await moveFocus(page);
    expect(selection.rangeCount).toBe(carets);
  }
});
