import { inject, Injectable } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import type { Promocode } from '~/models/booking/search/route';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import type { SearchRequest } from '~/models/booking/search/search-request';
import type { FieldsOf } from '~/models/common/base-model';
import { isSameKind } from '~/models/common/is-same-kind';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';

/** A search as it was asked for. */
export interface SearchHistoryItem {
  readonly req: FieldsOf<SearchRequest>;
  readonly promocode: Promocode;
  readonly filter: FieldsOf<SearchFilter>;
}

interface SearchHistoryEntry {
  /** When it was saved, in ms since the epoch. */
  readonly key: number;
  /** Each part as JSON. */
  readonly search: Readonly<Record<keyof SearchHistoryItem, string>>;
}

interface SearchHistoryRecord {
  readonly history: readonly SearchHistoryEntry[] | null;
}

/** Null for an entry that cannot be read: the others are still worth showing. */
function readEntry({ search }: SearchHistoryEntry): SearchHistoryItem | null {
  try {
    const item = {
      req: JSON.parse(search.req) as SearchHistoryItem['req'],
      promocode: JSON.parse(search.promocode) as SearchHistoryItem['promocode'],
      filter: JSON.parse(search.filter) as SearchHistoryItem['filter'],
    };
    return isSameKind(item, { req: {}, promocode: {}, filter: {} }) ? item : null;
  } catch {
    return null;
  }
}

/** The last searches made on this device, newest first, each one once. */
@Injectable({
  providedIn: 'root',
  useFactory: () => new SearchHistoryStorage(inject(KeyValueStore), { history: null }),
})
export class SearchHistoryStorage extends StoredRecord<SearchHistoryRecord> {
  protected readonly LOCAL_KEY = StorageKey.SearchHistory;
  protected override readonly examples = { history: [{ search: {} }] };

  get history(): readonly SearchHistoryEntry[] {
    return this.current()?.history ?? [];
  }

  getSearchHistory(): SearchHistoryItem[] {
    return this.history.map(readEntry).filter((item) => item !== null);
  }

  /** A search that is known keeps its place. */
  async saveHistory(req: SearchRequest, promocode: Promocode, filter: SearchFilter): Promise<void> {
    const text = JSON.stringify(req);
    if (this.history.some(({ search }) => search.req === text)) return;
    const search = { req: text, promocode: JSON.stringify(promocode), filter: JSON.stringify(filter) };
    const history = [{ key: Date.now(), search }, ...this.history];
    await this.setValue('history', history.slice(0, AppGlobals.SEARCH_HISTORY_LIMIT));
  }

  cleanHistory(): Promise<void> {
    return this.setValue('history', []);
  }
}
