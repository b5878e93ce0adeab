import { assertNotInReactiveContext, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { StackView } from '~/services/ui/navigation/stack-view';
import { AdAutofocusDirective } from './ad-autofocus';

@Component({
  imports: [AdAutofocusDirective],
  template: `
    <div ad-autofocus [af_delay]="delay()"><input /></div>
    <button type="button">More options</button>
  `,
})
class Page {
  readonly delay = signal(0);
}

describe('AdAutofocusDirective', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    [200, 500, true],
    [1200, 1200, true],
    [0, 500, false],
  ])('with a delay of %i ms focuses after %i ms a page that is shown by then: %s', (delay, milliseconds, isShown) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const shown = signal(isShown);
    TestBed.configureTestingModule({ providers: [{ provide: StackView, useValue: { shown } }] });
    const page = TestBed.createComponent(Page);
    const element = page.nativeElement as HTMLElement;
    document.body.append(element);
    page.componentInstance.delay.set(delay);
    TestBed.tick();
    const isFocused = () => element.querySelector('input') === document.activeElement;
    vi.advanceTimersByTime(milliseconds - 1);
    expect(isFocused()).toBe(false);
    vi.advanceTimersByTime(1);
    TestBed.tick();
    expect(isFocused()).toBe(isShown);
    shown.set(true);
    TestBed.tick();
    expect(isFocused()).toBe(true);
  });

  it('lets whoever hears of the focus read signals without keeping the page in memory', () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    TestBed.configureTestingModule({ providers: [{ provide: StackView, useValue: { shown: () => true } }] });
    const element = TestBed.createComponent(Page).nativeElement as HTMLElement;
    document.body.append(element);
    const hear = vi.fn(() => assertNotInReactiveContext(hear));
    element.querySelector('input')!.addEventListener('focus', hear);
    TestBed.tick();
    vi.advanceTimersByTime(500);
    TestBed.tick();
    expect(hear).toHaveReturned();
  });

  it('leaves the focus to a traveller who was faster', () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const view = { shown: () => true, element: document.body };
    TestBed.configureTestingModule({ providers: [{ provide: StackView, useValue: view }] });
    const page = TestBed.createComponent(Page).nativeElement as HTMLElement;
    document.body.append(page);
    TestBed.tick();
    const button = page.querySelector('button')!;
    button.focus();
    vi.advanceTimersByTime(500);
    TestBed.tick();
    expect(document.activeElement).toBe(button);
  });
});
