import { inject, Injectable } from '@angular/core';
import type { Promocode } from '~/models/booking/search/route';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import type { SearchRequest } from '~/models/booking/search/search-request';
import { SearchHistoryStorage } from './search-history-storage';
import type { SearchHistoryItem } from './search-history-storage';

/** The searches that the traveller can run again. */
@Injectable({ providedIn: 'root' })
export class SearchHistorySvc {
  private readonly storage = inject(SearchHistoryStorage);

  async setupStorage(): Promise<void> {
    await this.storage.load();
  }

  /** Nobody waits for it: a search goes on when the device cannot keep it. */
  saveSearch(req: SearchRequest, promocode: Promocode, filter: SearchFilter): void {
    this.storage.saveHistory(req, promocode, filter).catch(() => undefined);
  }

  getSearchHistory(): SearchHistoryItem[] {
    return this.storage.getSearchHistory();
  }

  cleanHistory(): Promise<void> {
    return this.storage.cleanHistory();
  }
}
