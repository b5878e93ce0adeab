import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { Popovers } from '~/services/ui/overlays/popovers';
import type { PaxSelectorParams } from './pax-selector-modal';
import { PaxSelectorModal } from './pax-selector-modal';

describe('PaxSelectorModal', () => {
  const close = vi.fn();

  beforeEach(() => {
    close.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: OpenWindow, useValue: { close } },
        { provide: Popovers, useValue: {} },
      ],
    });
  });

  function open(params: Partial<PaxSelectorParams>) {
    const fixture = TestBed.createComponent(PaxSelectorModal);
    const general = { paxs: ONE_ADULT, isWhitelabelCtx: false, isTrainAndBus: false, isPetSelectable: true };
    fixture.componentRef.setInput('params', { ...general, ...params });
    fixture.detectChanges();
    const page = fixture.nativeElement as HTMLElement;
    const steppers = () => [...page.querySelectorAll('stepper-button')];
    return {
      steppers,
      types: () => steppers().map((stepper) => stepper.getAttribute('aria-label')?.split('.')[1]),
      said: () => steppers().map((stepper) => parseInt(stepper.querySelector('[aria-live]')?.textContent ?? '')),
      isAtLimit: () =>
        steppers().map((stepper) => stepper.querySelector('button:last-of-type')?.ariaDisabled === 'true'),
      add: (row: number) => {
        steppers()[row].querySelector<HTMLElement>('button:last-of-type')?.click();
        fixture.detectChanges();
      },
      done: () => page.querySelector<HTMLElement>('ion-button')?.click(),
    };
  }

  const rows = ['ADT', 'SNR', 'YNG', 'CHD'];
  it.each<[string, Partial<PaxSelectorParams>, string[], number]>([
    ['on the own network', {}, [...rows, 'PET'], 1],
    ['where dogs are out', { isPetSelectable: false }, [...rows, 'PET'], 0],
    ['by train and bus', { isTrainAndBus: true }, rows, 0],
    [
      'with an infant that a link has brought',
      { paxs: { ...ONE_ADULT, pet: 1, infant: 1 } },
      [...rows, 'INF', 'PET'],
      1,
    ],
    ["on the partners' network", { isWhitelabelCtx: true }, [...rows, 'INF'], 0],
  ])('%s lists who may come along', (_, params, types, pet) => {
    const paxs = { ...ONE_ADULT, pet: 1, ...params.paxs };
    const { done, ...modal } = open({ ...params, paxs });
    expect(modal.types()).toEqual(types);
    done();
    expect(close.mock.calls).toEqual([[{ ...paxs, pet }]]);
  });

  it('stops at the limits and says every count that changes', () => {
    const { add, said, isAtLimit, done } = open({ paxs: { ...ONE_ADULT, adult: 7, child: 2 } });
    expect(isAtLimit()).toEqual([false, false, false, true, false]);
    add(0);
    expect(said()).toEqual([8, 0, 0, 1, 0]);
    add(1);
    add(4);
    expect(said()).toEqual([8, 1, 0, 0, 1]);
    expect(isAtLimit()).toEqual([true, true, true, true, true]);
    add(0);
    done();
    expect(close.mock.calls).toEqual([[{ ...ONE_ADULT, adult: 8, senior: 1, pet: 1 }]]);
  });
});
