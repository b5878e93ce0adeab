import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { HoldFlow } from '~/services/booking/hold-flow';
import { AuthSvc } from '~/services/customer/auth-svc';
import { StackView } from '~/services/ui/navigation/stack-view';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { RemoveRefundOptFromCart, UpdateCart } from '~/store/booking/booking-actions';
import { storeCart } from '~/store/booking/booking-selectors';
import { putTrainInCart } from '~/testing/cart-with-train';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import { AncillaryRefundOptRemoverComponent } from './refund-option-remover';

describe('AncillaryRefundOptRemoverComponent', () => {
  let simulator: Simulator;
  const showToast = vi.fn();

  beforeEach(async () => {
    showToast.mockReset();
    simulator = createSimulator();
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(),
        { provide: StackView, useValue: { shown: signal(true) } },
        { provide: AlertUI, useValue: { showToast } },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('en'));
    await TestBed.inject(AuthSvc).setupStorage();
    await lastValueFrom(TestBed.inject(AuthSvc).login());
  });

  /** As the payment page has it. */
  async function showHeldBooking() {
    const store = TestBed.inject(Store);
    const cart = await putTrainInCart(store.selectSignal(storeCart)());
    const edits = { [AncillaryServiceTarget.RefundOption]: [{ action: 'add', data: null }] } as const;
    store.dispatch(UpdateCart(await lastValueFrom(TestBed.inject(HoldFlow).hold(cart, edits))));

    const fixture = TestBed.createComponent(AncillaryRefundOptRemoverComponent);
    fixture.componentInstance.action.subscribe(() => store.dispatch(RemoveRefundOptFromCart(true)));
    const view = fixture.nativeElement as HTMLElement;
    fixture.detectChanges();
    const remove = () => {
      view.querySelector<HTMLElement>('.remove')?.click();
      fixture.detectChanges();
    };
    const isBusy = () => !!view.querySelector('ion-spinner');
    return { fixture, view, remove, isBusy };
  }

  it('tells what the option costs, and goes once it is taken out', async () => {
    const { view, remove, isBusy, fixture } = await showHeldBooking();
    expect(view.textContent).toMatch(/Refund option\s*€\s[1-9]/);
    remove();
    expect(isBusy()).toBe(true);
    await vi.waitFor(() => {
      fixture.detectChanges();
      expect(view.textContent).toBe('');
    });
  });

  it('can be tried again after a removal that failed', async () => {
    const { view, remove, isBusy, fixture } = await showHeldBooking();
    simulator.faults.add({ at: 'HoldBooking', times: 1, answer: { code: 1013 } });
    remove();
    expect(isBusy()).toBe(true);
    await vi.waitFor(() => {
      fixture.detectChanges();
      expect(isBusy()).toBe(false);
    });
    expect(showToast.mock.calls.map(([key]) => key as string)).toEqual(['REFUND_OPT_REMOVE_FAILED']);
    expect(view.querySelector('.remove')).not.toBeNull();
  });
});
