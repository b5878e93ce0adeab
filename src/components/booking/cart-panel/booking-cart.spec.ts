import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { HoldFlow } from '~/services/booking/hold-flow';
import { AuthSvc } from '~/services/customer/auth-svc';
import { StackView } from '~/services/ui/navigation/stack-view';
import { storeCart } from '~/store/booking/booking-selectors';
import { createFare, createJourney, createJourneyView } from '~/testing/booking-fixtures';
import { putTrainInCart } from '~/testing/cart-with-train';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { BookingCartComponent } from './booking-cart';

const fare = createFare('F', { prices: { ADT: 1250 } });
const cartIn = (currency: Currency): Cart =>
  new Cart({
    identity: new BookingIdentity({ intent: SessionIntent.BuyTicket, currency }),
    paxs: ONE_ADULT,
    journeyOut: createJourneyView(createJourney('OUT', ['RMT', 'MC_'], fare)),
  });

describe('BookingCartComponent', () => {
  const shown = signal(true);

  beforeEach(async () => {
    shown.set(true);
    TestBed.configureTestingModule({
      providers: [provideSimulatedBackEnd(), provideStoreWithEffects(), { provide: StackView, useValue: { shown } }],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('it'));
  });

  function show(model: Cart | null, inputs: Record<string, unknown> = {}) {
    const fixture = TestBed.createComponent(BookingCartComponent);
    for (const [name, value] of Object.entries({ model, ...inputs })) fixture.componentRef.setInput(name, value);
    const view = fixture.nativeElement as HTMLElement;
    const next = vi.fn();
    fixture.componentInstance.nextPage.subscribe(next);
    fixture.detectChanges();
    const tap = (selector: string) => {
      view.querySelector<HTMLElement>(selector)?.click();
      fixture.detectChanges();
    };
    const textOf = (selector: string) => view.querySelector(selector)?.textContent?.replace(/\s+/g, ' ').trim();
    return { fixture, view, next, tap, textOf };
  }

  it('recaps a booking that is held: what it lists sums up to what the operator asks', async () => {
    await TestBed.inject(AuthSvc).setupStorage();
    await lastValueFrom(TestBed.inject(AuthSvc).login());
    const cart = await putTrainInCart(TestBed.inject(Store).selectSignal(storeCart)());
    const edits = { [AncillaryServiceTarget.RefundOption]: [{ action: 'add', data: null }] } as const;
    const held = await lastValueFrom(TestBed.inject(HoldFlow).hold(cart, edits));

    const { view, tap, textOf } = show(held);
    tap('.total');
    const read = (text: string | null | undefined) => Number(text?.replace(/[^\d,]/g, '').replace(',', '.'));
    const listed = [...view.querySelectorAll('cart-journey .tv-price, cart-recap-sheet > ul .tv-num')];
    expect(listed).toHaveLength(2);
    const sum = listed.reduce((total, { textContent }) => total + read(textContent), 0);
    expect(sum).toBeCloseTo(held.stateHelper.nodeBookingSum!.TotalCost, 2);
    expect(read(textOf('.total .tv-price'))).toBeCloseTo(sum, 2);
  });

  it.each([
    [Currency.Euro, '€ 1.250,00'],
    [Currency.LoyaltyPoint, '1.250 pt.'],
  ])('writes the total in %s', (currency, total) =>
    expect(show(cartIn(currency)).textOf('.total .tv-price')).toBe(total),
  );

  it('opens and closes the recap, which covers the page, and closes it when the page is left', async () => {
    const { fixture, view, tap } = show(cartIn(Currency.Euro));
    const content = document.createElement('div');
    view.before(content);
    const isOpen = () => !!view.querySelector('cart-recap-sheet');
    for (const close of ['.total', 'cart-recap-sheet', '.backdrop']) {
      tap('.total');
      expect(isOpen()).toBe(true);
      await vi.waitFor(() => expect(content.inert).toBe(true));
      tap(close);
      expect([isOpen(), content.inert]).toEqual([false, false]);
    }
    fixture.componentInstance.closeCart();
    expect(fixture.componentInstance.collapsed()).toBe(true);

    tap('.total');
    shown.set(false);
    fixture.detectChanges();
    expect([isOpen(), content.inert]).toEqual([false, false]);
    content.remove();
  });

  it('has no recap to open before something is in the cart', () => {
    const { view, tap } = show(new Cart());
    tap('.total');
    expect(view.querySelector('cart-recap-sheet')).toBeNull();
  });

  it('leads on only when the page allows it, and shows nothing without a cart', () => {
    const { fixture, view, next, tap } = show(cartIn(Currency.Euro), { nextStepBtnEnabled: false });
    tap('ion-button');
    expect(next).not.toHaveBeenCalled();
    fixture.componentRef.setInput('nextStepBtnEnabled', true);
    fixture.detectChanges();
    tap('ion-button');
    expect(next).toHaveBeenCalledExactlyOnceWith({ emitter: fixture.componentInstance });
    fixture.componentRef.setInput('model', null);
    fixture.detectChanges();
    expect(view.textContent).toBe('');
  });

  it('sells the refund option in the bar, on the page that says so, and closes the recap for it', () => {
    const { fixture, view, tap } = show(cartIn(Currency.Euro));
    const set = (inputs: Record<string, unknown>) => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
    };
    const selected = vi.fn();
    fixture.componentInstance.refundOptSelection.subscribe(selected);
    const option = { Selected: true, Percentage: 80, Amount: 4.5, UntilMin: 90 };
    set({ refundOption: { outbound: [{ data: option }] }, isRefundOptSelected: true });
    expect(view.querySelector('ion-toggle')).toBeNull();
    tap('.total');
    set({ detailsOptions: { showRefundOptToggle: true } });
    expect(fixture.componentInstance.collapsed()).toBe(true);

    const toggle = view.querySelector('ion-toggle')!;
    expect(toggle.checked).toBe(true);
    expect(toggle.textContent).toContain('€\u00a04,50');
    tap('.total');
    for (const checked of [false, true]) toggle.dispatchEvent(new CustomEvent('ionChange', { detail: { checked } }));
    expect(selected.mock.calls).toEqual([[false], [true]]);
    set({ isRefundOptSelected: false });
    expect([toggle.checked, fixture.componentInstance.collapsed()]).toEqual([false, false]);
  });
});
