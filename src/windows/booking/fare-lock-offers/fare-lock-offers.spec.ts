import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { FareLockChoice, FareLockInfo } from '~/models/booking/fares/fare-lock-info-reducer';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { FareLockOffersContent } from './fare-lock-offers';

const [day, week] = [1, 2].map((fareLockID) => ({ fareLockID, holdUntilExposed: '24' }) as FareLockChoice);
const info: FareLockInfo = { choices: [day, week], idleTimeoutMSec: 1, durationTimeoutMSec: 30_000 };

describe('FareLockOffersContent', () => {
  const close = vi.fn();
  let tap: (selector: string, index?: number) => void;

  beforeEach(() => {
    vi.useFakeTimers();
    close.mockReset();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: OpenWindow, useValue: { close } }],
    });
    const fixture = TestBed.createComponent(FareLockOffersContent);
    fixture.componentRef.setInput('params', { info });
    fixture.detectChanges();
    const view = fixture.nativeElement as HTMLElement;
    tap = (selector, index = 0) => view.querySelectorAll<HTMLElement>(selector)[index].click();
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['accepted as it stands', () => tap('ion-footer ion-button'), day],
    ['accepted with another choice', () => (tap('input', 1), tap('ion-footer ion-button')), week],
    ['declined', () => tap('ion-footer ion-button', 1), null],
    ['closed', () => tap('tv-window-header button'), null],
    ['left alone', () => vi.advanceTimersByTime(30_000), null],
  ])('answers once when %s', (_, act, answer) => {
    act();
    vi.advanceTimersByTime(90_000);
    expect(close.mock.calls).toEqual([[answer]]);
  });

  it('stays open for whoever has touched a choice, be it the one that is marked', () => {
    vi.advanceTimersByTime(29_000);
    tap('input');
    vi.advanceTimersByTime(90_000);
    expect(close).not.toHaveBeenCalled();
  });
});
