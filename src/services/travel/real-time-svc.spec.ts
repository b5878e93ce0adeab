import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ErrorApi } from '~/models/api/error-api';
import { RealTimeRequest, RealTimeSearchType } from '~/models/travel/real-time-request';
import { AuthSvc } from '~/services/customer/auth-svc';
import { lastValueInVirtualTime, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { RealTimeSvc } from './real-time-svc';

const TRAIN = new RealTimeRequest({ trainNumber: '9951', searchType: RealTimeSearchType.TRAIN });

async function ask(request: RealTimeRequest) {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const auth = TestBed.inject(AuthSvc);
  await auth.setupStorage();
  await auth.setStorage({ Signature: 'sent' });
  TestBed.inject(RealTimeSvc).getTirvoRealTime(request).subscribe();
  return {
    auth,
    call: TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/RetrieveTirvoRealTime')),
  };
}

it.each([
  ['a train', TRAIN, { Leg: null, TrainSchedule: { TrainNumber: '9951' } }],
  [
    'a route',
    new RealTimeRequest({
      searchType: RealTimeSearchType.ROUTE,
      stationFrom: { code: 'MC_' } as never,
      stationTo: { code: 'RMT' } as never,
    }),
    { Leg: { ArrivalStation: 'RMT', DepartureStation: 'MC_' }, TrainSchedule: null },
  ],
  ['everything', new RealTimeRequest(), { Leg: null, TrainSchedule: null }],
])('asks for %s', async (_, request, body) => {
  const { call } = await ask(request);
  expect(call.request.body).toEqual({ Signature: 'sent', ...body, SourceSystem: 3 });
});

it.each<[string, (auth: AuthSvc) => unknown, string | null]>([
  ['keeps the new session token', () => undefined, 'renewed'],
  [
    'keeps it after another call has brought one',
    (auth) => auth.setStorage({ Signature: 'of another call' }),
    'renewed',
  ],
  ['leaves the token alone after a logout', (auth) => auth.forgetCustomer(), null],
  ['leaves it alone once the session was emptied', (auth) => auth.clearSession().subscribe(), 'sent'],
])('%s', async (_, meanwhile, kept) => {
  const { auth, call } = await ask(TRAIN);
  await meanwhile(auth);
  call.flush({ Signature: 'renewed' });
  expect(auth.currentInfo.Signature).toBe(kept);
});

it.each([
  [0, false],
  [1, true],
])('asks for a train in a lost session, with %i logins', async (invalidSessionRetries, isAnswered) => {
  TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd()] });
  const auth = TestBed.inject(AuthSvc);
  await auth.setupStorage();
  await auth.setStorage({ Signature: 'lost' });
  const answer = TestBed.inject(RealTimeSvc).getTirvoRealTime(TRAIN, { invalidSessionRetries });
  const outcome = lastValueInVirtualTime(answer).catch((failure: unknown) => failure);
  expect((await outcome) instanceof ErrorApi).toBe(!isAnswered);
  expect(auth.currentInfo.Signature !== 'lost').toBe(isAnswered);
});

it('ignores an answer without a token', async () => {
  const { auth, call } = await ask(TRAIN);
  call.flush({ Signature: '' });
  expect(auth.currentInfo.Signature).toBe('sent');
});

it.each([
  [{ searchType: RealTimeSearchType.TRAIN, trainNumber: 0 }, false],
  [{ searchType: RealTimeSearchType.TRAIN, trainNumber: '0' }, true],
  [{ searchType: RealTimeSearchType.ROUTE, stationFrom: { code: 'MC_' } as never }, false],
  [{}, true],
])('tells whether %j can be asked: %s', (fields, isValid) => {
  expect(new RealTimeRequest(fields).validate()).toBe(isValid);
});
