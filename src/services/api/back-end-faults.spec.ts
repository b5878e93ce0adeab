import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { BookingSvc } from '~/services/booking/booking-svc';
import { lastValueInVirtualTime, outcomeOf, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { Fault } from '../../../simulator/frame/faults';
import { createSimulator } from '../../../simulator/simulator';
import type { Simulator } from '../../../simulator/simulator';

interface OperationCase {
  kind: string;
  name: string;
  run: (bookingSvc: BookingSvc) => Observable<unknown>;
  repeatsOnTimeout: number;
  relogins: number;
  /** Whether a login that repairs the session replaces the app's own. */
  renewsSession?: boolean;
}

const ticket = { PNR: 'ABC123', FirstName: 'Giulia', LastName: 'Bianchi' };

const OPERATIONS: OperationCase[] = [
  {
    kind: 'a payment',
    name: 'ManagePayment',
    run: (bookingSvc) => bookingSvc.managePayment({ CustomerId: null, Payment: {} as never }),
    repeatsOnTimeout: 0,
    relogins: 0,
  },
  {
    kind: 'a finalisation',
    name: 'FinalizeBooking',
    run: (bookingSvc) => bookingSvc.finalizeBooking({ LoyaltyTransactionId: null }),
    repeatsOnTimeout: 0,
    relogins: 0,
  },
  {
    kind: 'a change of the booking',
    name: 'ManageLounge',
    run: (bookingSvc) => bookingSvc.manageLounge({ PNR: ticket.PNR } as never),
    repeatsOnTimeout: 0,
    relogins: 0,
  },
  {
    kind: 'a read',
    name: 'GetSeatAvailability',
    run: (bookingSvc) => bookingSvc.getSeatAvailability('segment'),
    repeatsOnTimeout: 1,
    relogins: 0,
  },
  {
    kind: "a read of the customer's data",
    name: 'FindBooking',
    run: (bookingSvc) => bookingSvc.findBooking(),
    repeatsOnTimeout: 0,
    relogins: 1,
    renewsSession: true,
  },
  {
    kind: 'a read in a session of its own',
    name: 'GetBooking',
    run: (bookingSvc) => bookingSvc.getBooking(ticket, { useMainSession: false }),
    repeatsOnTimeout: 1,
    relogins: 1,
  },
  {
    kind: 'a login',
    name: 'Login',
    run: ({ auth }) => auth.login(),
    repeatsOnTimeout: 0,
    relogins: 0,
  },
];

interface FaultCase {
  title: string;
  fault: Omit<Fault, 'at'>;
  repair?: 'repeatsOnTimeout' | 'relogins';
  error: Partial<ErrorApi>;
}

const timeout = { httpName: 'TimeoutError', isServerSide: false, message: 'client-side or network error' };
const unreadable = { httpName: 'HttpErrorResponse', isServerSide: false, message: 'client-side or network error' };
const lostSession = { code: 1033, isServerSide: true };

const FAULTS: FaultCase[] = [
  { title: 'one late answer', fault: { delayMs: 130_000, times: 1 }, repair: 'repeatsOnTimeout', error: timeout },
  { title: 'no answer ever', fault: { answer: 'none' }, repair: 'repeatsOnTimeout', error: timeout },
  {
    title: 'a 500 with a body',
    fault: { answer: { code: 1018, message: 'm', details: 'd' } },
    error: { code: 1018, message: 'm', details: 'd', isServerSide: true },
  },
  {
    title: 'a 500 without a body',
    fault: { answer: { status: 500 } },
    error: { code: -1, message: 'Error KDR not defined', details: '', isServerSide: true },
  },
  { title: '1033 once', fault: { answer: { code: 1033 }, times: 1 }, repair: 'relogins', error: lostSession },
  { title: '1033 for ever', fault: { answer: { code: 1033 } }, repair: 'relogins', error: lostSession },
  {
    title: 'a record of a hotspot',
    fault: { answer: { status: 200, body: '{"captive":true,"url":"https://wifi.example"}' } },
    error: { isServerSide: false },
  },
  { title: 'broken JSON', fault: { answer: 'brokenJson' }, error: unreadable },
  { title: 'the network gone', fault: { answer: 'networkGone' }, error: unreadable },
];

describe('calls to a failing back end', () => {
  let simulator: Simulator;
  let bookingSvc: BookingSvc;

  beforeEach(async () => {
    simulator = createSimulator();
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator)] });
    bookingSvc = TestBed.inject(BookingSvc);
    const { auth } = bookingSvc;
    await auth.setupStorage();
    const { username, password } = simulator.accounts[1];
    await lastValueInVirtualTime(auth.login({ username, password }));
    simulator.log.clear();
  });

  const currentSignature = () => bookingSvc.auth.currentInfo.Signature;
  const names = () => simulator.log.calls.map(({ name }) => name);

  describe.each(OPERATIONS)('$kind', ({ name, run, renewsSession = false, ...repeats }) => {
    it.each(FAULTS)('meets $title', async ({ fault, repair, error }) => {
      simulator.faults.add({ at: name, ...fault }, { at: name, answer: { status: 200, body: '{}' } });
      const signature = currentSignature();

      const outcome = await outcomeOf(run(bookingSvc));

      const allowed = repair ? repeats[repair] : 0;
      const isRepaired = allowed > 0 && fault.times === 1;
      expect(simulator.log.of(name)).toHaveLength(1 + allowed);
      expect(outcome).toEqual(isRepaired ? {} : expect.objectContaining(error));
      expect(outcome instanceof ErrorApi).toBe(!isRepaired);
      expect(currentSignature() !== signature).toBe(renewsSession && repair === 'relogins');
    });
  });

  it('repeats the same body half a second after a time-out', async () => {
    simulator.faults.add({ at: 'GetSeatAvailability', answer: 'none' });
    await outcomeOf(bookingSvc.getSeatAvailability('segment'));
    const [first, second] = simulator.log.of('GetSeatAvailability');
    expect(second.time.getTime() - first.time.getTime()).toBe(45_500);
    expect(second.body).toEqual(first.body);
  });

  it('runs an operation again half a second after a login, with the new session', async () => {
    simulator.faults.add({ at: 'FindBooking', answer: { code: 1033 } });
    await outcomeOf(bookingSvc.findBooking());
    const [first, login, second] = simulator.log.calls;
    expect(names()).toEqual(['FindBooking', 'Login', 'FindBooking']);
    expect(second.body).toEqual({ ...(first.body as object), Signature: currentSignature() });
    expect(second.time.getTime() - login.time.getTime()).toBeGreaterThanOrEqual(500);
  });

  it('gives the failure of the operation, not of the login that was to repair it', async () => {
    simulator.faults.add({ at: 'FindBooking', answer: { code: 1033 } }, { at: 'Login', answer: 'networkGone' });
    expect(await outcomeOf(bookingSvc.findBooking())).toMatchObject(lostSession);
    expect(names()).toEqual(['FindBooking', 'Login', 'FindBooking']);
  });
});
