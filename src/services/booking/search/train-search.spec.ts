import { TestBed } from '@angular/core/testing';
import { toArray } from 'rxjs';
import type { Journey } from '~/models/api/booking-records';
import { ErrorCode } from '~/models/api/error-code';
import { SearchRequest } from '~/models/booking/search/search-request';
import { DateHelper } from '~/models/common/date-helper';
import { JourneySide } from '~/models/reference/journey-enums';
import type { AuthSvc } from '~/services/customer/auth-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { lastValueInVirtualTime, outcomeOf, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { createFareForTwo, createTrain } from '~/testing/train-fixtures';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import { TrainSearch } from './train-search';

describe('TrainSearch', () => {
  let simulator: Simulator;
  let auth: AuthSvc;
  let trainSearch: TrainSearch;

  beforeEach(async () => {
    simulator = createSimulator();
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator)] });
    trainSearch = TestBed.inject(TrainSearch);
    auth = trainSearch.auth;
    await auth.setupStorage();
    await lastValueInVirtualTime(auth.autologin());
    simulator.log.clear();
  });

  const answer = (at: string, body: object = {}) =>
    simulator.faults.add({ at, answer: { status: 200, body: JSON.stringify(body) } });
  const names = () => simulator.log.calls.map(({ name }) => name);

  it('searches again in a new session, and gives the request as it was sent', async () => {
    simulator.faults.add({ at: 'GetAvailableTrains', times: 1, answer: { code: ErrorCode.InvalidSessionToken } });
    answer('GetAvailableTrains', { Signature: 'renewed', JourneyDateMarkets: [] });
    const request = new SearchRequest({ DepartureStation: 'RMT' });
    Object.freeze(request);
    const outcome = await outcomeOf(trainSearch.getAvailableTrains(request, { invalidSessionRetries: 1 }));

    expect(names()).toEqual(['GetVYXContent', 'GetAvailableTrains', 'Login', 'GetAvailableTrains']);
    const [refused, sent] = simulator.log.of('GetAvailableTrains').map(({ body }) => body as Record<string, unknown>);
    expect(sent['Signature']).toMatch(/\w/);
    expect(sent['Signature']).not.toBe(refused['Signature']);
    expect(outcome).toMatchObject({ answer: { JourneyDateMarkets: [] }, searchReq: sent['GetAvailableTrains'] });
    expect(sent['GetAvailableTrains']).toMatchObject({ DepartureStation: 'RMT', ShowNestedSSR: true });
    expect(auth.currentInfo.Signature).toBe('renewed');
  });

  it('searches only with a fare grid, which is fetched once for all, and tells when it does not come', async () => {
    await TestBed.inject(VyxFareGridsSvc).setupStorage();
    answer('GetAvailableTrains');
    const search = () => outcomeOf(trainSearch.getAvailableTrains(new SearchRequest()));
    simulator.faults.add({ at: 'GetVYXContent', times: 1, answer: { status: 500 } });
    expect(await search()).toMatchObject({ code: ErrorCode.VyxContentNotRetrieved });
    expect(names()).toEqual(['GetVYXContent']);

    simulator.log.clear();
    await Promise.all([search(), search()]);
    await search();
    expect(names()).toEqual(['GetVYXContent', ...Array<string>(3).fill('GetAvailableTrains')]);
  });

  it.each<[string, () => Promise<unknown>]>([
    ['opened', () => outcomeOf(auth.login())],
    ['left', () => auth.forgetCustomer()],
  ])('never mixes the session of a late answer into the one that was %s since', async (_, change) => {
    await TestBed.inject(VyxFareGridsSvc).setupStorage();
    await lastValueInVirtualTime(TestBed.inject(VyxFareGridsSvc).sync());
    simulator.faults.add({
      at: 'GetAvailableTrains',
      delayMs: 1000,
      answer: { status: 200, body: '{"Signature":"old"}' },
    });
    const search = outcomeOf(trainSearch.getAvailableTrains(new SearchRequest()));
    await change();
    const { Signature } = auth.currentInfo;
    await search;
    expect(auth.currentInfo.Signature).toBe(Signature);
  });

  it('prices the days as their answers come, and leaves out those that fail', async () => {
    await TestBed.inject(VyxFareGridsSvc).setupStorage();
    await lastValueInVirtualTime(TestBed.inject(VyxFareGridsSvc).sync());
    const sell = (...prices: number[]) =>
      createTrain('T', { fares: prices.map((price) => createFareForTwo('F', price, { FareBasisCode: 'SBAS' })) });
    // One fare that lacks its code hides no other.
    const odd = createTrain('T', { fares: [createFareForTwo('F', 10, { FareBasisCode: null as never })] });
    const sold = [sell(50), odd, sell(39.9), sell()];
    const answerOn = (day: Date, delayMs: number, Journeys?: Journey[]) =>
      simulator.faults.add({
        at: 'GetAvailableTrains',
        where: { GetAvailableTrains: { IntervalStartDateTime: DateHelper.DateToJsonItaly(day, 'startOf') } },
        delayMs,
        answer: Journeys
          ? { status: 200, body: JSON.stringify({ JourneyDateMarkets: [{ DepartureStation: 'MC_', Journeys }] }) }
          : { code: 1033 },
      });
    const days = [10, 11, 12, 13].map((date) => new Date(2026, 5, date));
    answerOn(days[0], 2000, sold);
    answerOn(days[1], 1000, [sell()]);
    answerOn(days[2], 50_000, sold);
    answerOn(days[3], 0);

    const request = new SearchRequest({ DepartureStation: 'RMT', ArrivalStation: 'MC_' });
    Object.freeze(request);
    const requests = days.map((day) => ({ key: String(day.getDate()), dates: [day, null] as const }));
    const prices = trainSearch.getBestPrices(request, requests, JourneySide.Inbound).pipe(toArray());
    expect(await lastValueInVirtualTime(prices)).toEqual([
      { key: '11', price: -1 },
      { key: '10', price: 39.9 },
      { key: '12', price: 39.9 },
    ]);
    expect(names().filter((name) => name !== 'GetVYXContent')).toEqual(Array(4).fill('GetAvailableTrains'));
  });
});
