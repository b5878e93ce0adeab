import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { lastValueFrom } from 'rxjs';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import { Currency } from '~/models/common/currency';
import { BookingSvc } from '~/services/booking/booking-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { VyxFareUpgradeRulesSvc } from '~/services/reference/content/vyx-fare-upgrade-rules-svc';
import { storeBooking } from '~/store/booking/booking-selectors';
import { putTrainInCart } from '~/testing/cart-with-train';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import { AncillaryFlow } from './ancillary-flow';

describe('AncillaryFlow', () => {
  let simulator: Simulator;
  let ancillaryFlow: AncillaryFlow;
  let bookingSvc: BookingSvc;
  let cart: Cart;

  beforeEach(async () => {
    simulator = createSimulator();
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator), provideStoreWithEffects()] });
    ancillaryFlow = TestBed.inject(AncillaryFlow);
    bookingSvc = TestBed.inject(BookingSvc);
    await TestBed.inject(AuthSvc).setupStorage();
    await lastValueFrom(TestBed.inject(AuthSvc).login());
    await lastValueFrom(TestBed.inject(VyxFareUpgradeRulesSvc).sync());
    cart = await putTrainInCart(TestBed.inject(Store).selectSignal(storeBooking)().cart);
  });

  const hold = () => {
    const request = new HoldBookingRequest();
    request.composeFromState(cart);
    return bookingSvc.holdBooking(request);
  };
  const sentHolds = () => simulator.log.of('HoldBooking').map(({ status }) => status);

  it('asks the back end, which knows the rules', async () => {
    const { solution, warns, flowExtraInfo } = await lastValueFrom(ancillaryFlow.getAvailableSolutions(cart));
    expect(solution.Lounge?.outbound).toMatchObject([{ data: { LoungeStation: 'RMT' } }]);
    expect(solution.RefundOption?.outbound).toHaveLength(1);
    expect([solution.Lounge?.inbound, solution.Pet, warns]).toEqual([undefined, {}, []]);
    expect(flowExtraInfo.tirvoStarRegistrationRules?.powerOn).toBe(true);
  });

  it('never lets a check that was given up replace the booking', async () => {
    simulator.faults.add({ at: 'HoldBooking', times: 1, delayMs: 200 });
    const check = ancillaryFlow.getAvailableSolutions(cart).subscribe();
    await vi.waitFor(() => expect(sentHolds()).toEqual([undefined]));
    check.unsubscribe();
    hold().subscribe().unsubscribe();
    await lastValueFrom(hold());
    // The check has come to its end, and the hold that nobody waited for was never sent.
    expect(sentHolds()).toEqual([200, 200]);
    const { Booking } = await lastValueFrom(bookingSvc.getBookingFromState());
    expect(Booking.Passengers).toMatchObject([{ FirstName: 'Ada' }]);
  });

  it('goes on after a check that failed', async () => {
    simulator.faults.add({ at: 'HoldBooking', times: 1, answer: { code: 1004 } });
    await expect(lastValueFrom(ancillaryFlow.getAvailableSolutions(cart))).rejects.toMatchObject({ code: 1004 });
    await expect(lastValueFrom(hold())).resolves.toHaveProperty('Booking');
  });

  const { BuyTicket, EditPaxDetails, CancelAndRefund } = SessionIntent;
  it.each([
    ['a purchase', BuyTicket, Currency.Euro, null, true],
    ['a locked price', BuyTicket, Currency.Euro, {} as FareLockChoice, false],
    ['a purchase in points', BuyTicket, Currency.LoyaltyPoint, null, false],
    ['a changed ticket', EditPaxDetails, Currency.Euro, null, true],
    ['a cancellation', CancelAndRefund, Currency.Euro, null, false],
  ])('knows whether it has something for %s', (_, intent, currency, fareLockChoice, isPermitted) => {
    const session = new Cart({ identity: new BookingIdentity({ intent, currency }), fareLockChoice });
    expect(ancillaryFlow.arePermitted(session)).toBe(isPermitted);
  });
});
