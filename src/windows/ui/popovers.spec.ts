import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { Fop } from '~/models/customer/fop';
import { PrefType } from '~/models/reference/station';
import { Popovers } from '~/services/ui/overlays/popovers';
import { PopoverInfoComponent } from './popover-info';
import { SavedCardsPopover } from './saved-cards-popover';
import { StationPrefPopoverComponent } from './station-pref-popover';

describe('popover contents', () => {
  const close = vi.fn();

  beforeEach(() => {
    close.mockClear();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: Popovers, useValue: { close } }],
    });
  });

  function show<T>(type: Type<T>, params: object): ComponentFixture<T> {
    const fixture = TestBed.createComponent(type);
    fixture.componentRef.setInput('params', params);
    fixture.detectChanges();
    return fixture;
  }

  const rows = (fixture: ComponentFixture<unknown>): HTMLButtonElement[] => [
    ...(fixture.nativeElement as HTMLElement).querySelectorAll('button'),
  ];

  it.each([
    [undefined, ['ADD_PREF', 'ADD_WORK', 'ADD_HOME'], [PrefType.ALL, PrefType.WORK, PrefType.HOME]],
    [PrefType.NO, ['ADD_PREF', 'ADD_WORK', 'ADD_HOME'], [PrefType.ALL, PrefType.WORK, PrefType.HOME]],
    [PrefType.ALL, ['REMOVE_PREF'], [PrefType.NO]],
    [PrefType.WORK, ['REMOVE_WORK'], [PrefType.NO]],
    [PrefType.HOME, ['REMOVE_HOME'], [PrefType.NO]],
  ])('offer a station marked "%s" what fits', (preferred, texts, marks) => {
    const station = { code: 'RM0', preferred };
    const buttons = rows(show(StationPrefPopoverComponent, { station }));
    expect(buttons.map((button) => button.textContent?.trim())).toEqual(texts.map((text) => `BOOKING.SEARCH.${text}`));
    buttons.forEach((button) => button.click());
    expect(close.mock.calls).toEqual(marks.map((pref) => [{ stat: station, pref }]));
  });

  it('mark the preferred card and offer a new one', () => {
    const cards = [7, 8].map((FopId) => ({ FopId, AccountNumber: `**${FopId}` }) as Fop);
    const buttons = rows(show(SavedCardsPopover, { cards, preferred: 8 }));
    expect(buttons.map((button) => button.classList.contains('preferred'))).toEqual([false, true, false]);
    buttons.slice(1).forEach((button) => button.click());
    expect(close.mock.calls).toEqual([[{ card: cards[1] }], [{ card: undefined }]]);
  });

  it('close by themselves after their time, and no popover but their own', () => {
    vi.useFakeTimers();
    const popover = Object.assign(document.createElement('ion-popover'), { dismiss: vi.fn() });
    const open = (autoDismissMSec?: number) => {
      const fixture = TestBed.createComponent(PopoverInfoComponent);
      popover.append(fixture.nativeElement as HTMLElement);
      fixture.componentRef.setInput('params', { infoObj: { mainText: 'One<br>two', autoDismissMSec } });
      fixture.detectChanges();
      return fixture;
    };
    expect((open().nativeElement as HTMLElement).innerHTML).toContain('One<br>two');
    open(2500).destroy();
    vi.advanceTimersByTime(60_000);
    expect(popover.dismiss).not.toHaveBeenCalled();

    open(2500);
    vi.advanceTimersByTime(2499);
    expect(popover.dismiss).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(popover.dismiss).toHaveBeenCalledTimes(1);
    expect(close).not.toHaveBeenCalled();
    vi.useRealTimers();
  });
});
