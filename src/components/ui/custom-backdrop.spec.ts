import { TestBed } from '@angular/core/testing';
import { CustomBackdropComponent } from './custom-backdrop';

describe('CustomBackdropComponent', () => {
  afterEach(() => vi.useRealTimers());

  it('is there before it fades in and until it has faded out, also when shown and hidden quickly', () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const backdrop = TestBed.createComponent(CustomBackdropComponent);
    const layer = () => {
      backdrop.detectChanges();
      const { classList } = (backdrop.nativeElement as HTMLElement).querySelector('.backdrop')!;
      if (classList.contains('backdrop-hidden')) return 'hidden';
      return classList.contains('backdrop-transparent') ? 'transparent' : 'opaque';
    };
    const show = (value: boolean) => backdrop.componentRef.setInput('show', value);
    const after = (milliseconds: number) => {
      vi.advanceTimersByTime(milliseconds);
      return layer();
    };

    expect(layer()).toBe('hidden');
    show(true);
    expect([layer(), after(10)]).toEqual(['transparent', 'opaque']);
    show(false);
    expect([layer(), after(400)]).toEqual(['transparent', 'transparent']);
    show(true);
    expect([layer(), after(100)]).toEqual(['transparent', 'opaque']);
    show(false);
    expect([layer(), after(499), after(1)]).toEqual(['transparent', 'transparent', 'hidden']);
  });
});
