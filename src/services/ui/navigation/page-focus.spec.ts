import { moveFocus } from './page-focus';
import type { StackView } from './stack-view';

it('leaves no caret behind on another page, and keeps the one that is shown', async () => {
  document.body.innerHTML = '<main><h1>Trains</h1><p>Rome</p></main><p>Milan</p>';
  const [here, elsewhere] = document.querySelectorAll('p');
  const page = { element: document.querySelector('main')!, shown: () => true } as Partial<StackView> as StackView;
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
