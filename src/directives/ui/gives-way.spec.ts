import { Component, CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { GivesWay } from './gives-way';

@Component({
  imports: [GivesWay],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    <div class="ion-page">
      <ion-header
        ><h1>Seats</h1>
        <p givesWay>Rome - Milan</p></ion-header
      >
      <ion-content><main></main></ion-content>
      <ion-footer><button givesWay>Skip</button><button>Confirm</button></ion-footer>
    </div>
  `,
})
class Page {}

const PAGE_HEIGHT = 800;

describe('GivesWay', () => {
  let lineHeight: number;
  let page: HTMLElement;
  const observers = new Set<() => void>();

  beforeEach(() => {
    observers.clear();
    lineHeight = 50;
    vi.stubGlobal(
      'ResizeObserver',
      class {
        constructor(private readonly notify: () => void) {
          observers.add(notify);
        }
        observe = () => undefined;
        disconnect = () => observers.delete(this.notify);
      },
    );
    // Every line of the bars takes its height from the content.
    vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockImplementation(function (this: HTMLElement) {
      if (this.matches('.ion-page')) return PAGE_HEIGHT;
      const lines = page.querySelectorAll(':is(ion-header, ion-footer) > *').length;
      return this.matches('ion-content') ? Math.max(0, PAGE_HEIGHT - lines * lineHeight) : lineHeight;
    });
    page = TestBed.createComponent(Page).nativeElement as HTMLElement;
    document.body.append(page);
  });

  async function enlarge(height: number): Promise<string> {
    lineHeight = height;
    for (let round = 0; round < 3; round++) {
      observers.forEach((notify) => notify());
      await new Promise(requestAnimationFrame);
    }
    return [...page.querySelectorAll('.ion-page > *')].map(({ textContent }) => textContent.trim()).join(' | ');
  }

  it('has large text scroll along with the page, until there is room again', async () => {
    const ordinary = 'SeatsRome - Milan |  | SkipConfirm';
    const crowded = 'Seats | Rome - MilanSkip | Confirm';
    expect(await enlarge(50)).toBe(ordinary);
    expect(await enlarge(150)).toBe(crowded);
    expect(page.querySelector('ion-content')?.firstElementChild?.textContent).toBe('Rome - Milan');
    expect(await enlarge(115)).toBe(crowded);
    expect(await enlarge(50)).toBe(ordinary);
  });

  it('never moves what has the focus', async () => {
    const button = page.querySelector<HTMLElement>('ion-footer > .gives-way')!;
    button.focus();
    expect(await enlarge(150)).toBe('Seats | Rome - Milan | SkipConfirm');
    button.blur();
    await vi.waitFor(() => expect(button.parentElement?.matches('ion-content')).toBe(true));
  });
});
