import { Subject, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { CacheKey, CacheSvc } from './cache-svc';

describe('CacheSvc', () => {
  let cache: CacheSvc;
  const read = (source: Observable<unknown> | undefined, maxAgeMSec?: number, key: string = CacheKey.Tickets) => {
    const seen: unknown[] = [];
    cache.get(key, source, maxAgeMSec).subscribe({ next: (value) => seen.push(value), error: (e) => seen.push(e) });
    return seen;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    cache = new CacheSvc();
  });
  afterEach(() => vi.useRealTimers());

  it('gives the kept value up to its last millisecond, then asks again', () => {
    expect(read(of('old'), 1000)).toEqual(['old']);
    vi.advanceTimersByTime(1000);
    expect(read(of('new'))).toEqual(['old']);
    vi.advanceTimersByTime(1);
    expect(read(undefined)).toEqual(['[Cache] Richiesta key TICKETS non disponibile in cache']);
    expect(read(of('new'), 0)).toEqual(['new']);
    vi.advanceTimersByTime(60_000);
    expect(read(undefined)).toEqual(['new']);
  });

  it('keeps nothing of a source that fails', () => {
    expect(read(throwError(() => 'down'))).toEqual(['down']);
    expect(cache.has(CacheKey.Tickets)).toBe(false);
  });

  it('forgets keys, prefixes in any case, or everything', () => {
    const segment = `${CacheKey.SeatsAvailabilitySegmentPrefix}AA-1`;
    const fill = () => [CacheKey.Tickets, CacheKey.Carnet, segment].forEach((key) => cache.set(key, key));
    const kept = () => [CacheKey.Tickets, CacheKey.Carnet, segment].filter((key) => cache.has(key));

    fill();
    cache.invalidate([], []);
    expect(kept()).toHaveLength(3);
    cache.invalidate([CacheKey.Tickets], ['seatsavailability']);
    expect(kept()).toEqual([CacheKey.Carnet]);
    expect(cache.has(CacheKey.SeatsAvailabilitySegmentPrefix, true)).toBe(false);
    fill();
    cache.invalidate();
    expect(kept()).toEqual([]);
  });

  it('does not keep the late answer of a customer who has logged out for the next one', () => {
    const ticketsOfA = new Subject<string>();
    const carnetsOfA = new Subject<string>();
    const seenByA = read(ticketsOfA);
    read(carnetsOfA, undefined, CacheKey.Carnet);

    cache.invalidate([CacheKey.Tickets]);
    ticketsOfA.next('tickets of A');
    carnetsOfA.next('carnets of A');

    expect(seenByA).toEqual(['tickets of A']);
    expect(read(of('tickets of B'))).toEqual(['tickets of B']);
    expect(read(undefined, undefined, CacheKey.Carnet)).toEqual(['carnets of A']);
  });
});
