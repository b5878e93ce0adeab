import { TestBed } from '@angular/core/testing';
import { AppGlobals } from '~/config/app-globals';
import { NO_PROMOCODE } from '~/models/booking/booking-state';
import { SearchFilter } from '~/models/booking/search/search-filter';
import { SearchRequest } from '~/models/booking/search/search-request';
import { SearchHistoryStorage } from './search-history-storage';
import { SearchHistorySvc } from './search-history-svc';

describe('SearchHistorySvc', () => {
  let svc: SearchHistorySvc;
  const search = (ArrivalStation: string) =>
    svc.saveSearch(new SearchRequest({ ArrivalStation }), NO_PROMOCODE, new SearchFilter());
  const arrivals = () => svc.getSearchHistory().map(({ req }) => req.ArrivalStation);

  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['Date'] });
    svc = TestBed.inject(SearchHistorySvc);
    await svc.setupStorage();
  });

  afterEach(async () => {
    await svc.cleanHistory();
    vi.useRealTimers();
  });

  it('keeps the newest searches, each once, also for the next launch', async () => {
    const codes = Array.from({ length: AppGlobals.SEARCH_HISTORY_LIMIT + 1 }, (_, index) => `S${index}`);
    for (const code of [...codes, codes[3]]) {
      vi.advanceTimersByTime(1);
      search(code);
    }
    expect(arrivals()).toEqual(codes.slice(1).reverse());

    await svc.setupStorage();
    expect(arrivals()).toEqual(codes.slice(1).reverse());
    await svc.cleanHistory();
    expect(arrivals()).toEqual([]);
  });

  it('passes over an entry that cannot be read', async () => {
    const search = { req: '{"ArrivalStation":"MC_"}', promocode: '{}', filter: '{}' };
    const history = [
      { key: 3, search },
      { key: 2, search: { ...search, filter: '{"orderBy":' } },
      { key: 1, search: { ...search, req: '{"ArrivalStation":"RMT"}' } },
    ];
    await TestBed.inject(SearchHistoryStorage).setValue('history', history);
    expect(arrivals()).toEqual(['MC_', 'RMT']);
  });
});
