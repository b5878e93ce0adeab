import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NO_PROMOCODE } from '~/models/booking/booking-state';
import { SearchFilter } from '~/models/booking/search/search-filter';
import { SearchRequest } from '~/models/booking/search/search-request';
import type { SearchHistoryItem } from '~/services/booking/search/search-history-storage';
import { StationSvc } from '~/services/reference/station-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { SearchHistoryModal } from './search-history-modal';

describe('SearchHistoryModal', () => {
  const close = vi.fn();
  const NAMES: Record<string, string> = { RMT: 'Roma Termini', MC_: 'Milano Centrale' };
  const item = (DepartureStation: string, ArrivalStation: string): SearchHistoryItem => ({
    req: new SearchRequest({ DepartureStation, ArrivalStation }),
    promocode: NO_PROMOCODE,
    filter: new SearchFilter(),
  });
  const history = [item('RMT', 'MC_'), item('OLD', 'RMT'), item('MC_', 'RMT')];

  function show(items: SearchHistoryItem[]): HTMLElement {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: OpenWindow, useValue: { close } },
        { provide: StationSvc, useValue: { findByCode: (code: string) => code in NAMES && { name: NAMES[code] } } },
      ],
    });
    const fixture = TestBed.createComponent(SearchHistoryModal);
    fixture.componentRef.setInput('params', { history: items });
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  }

  beforeEach(() => void close.mockReset());

  it('names the routes, by its code where a station is gone, and gives the one picked', () => {
    const rows = [...show(history).querySelectorAll<HTMLElement>('.tv-row')];
    expect(rows.map((row) => [...row.querySelectorAll('span')].map((end) => end.textContent.trim()))).toEqual([
      ['Roma Termini', 'Milano Centrale'],
      ['OLD', 'Roma Termini'],
      ['Milano Centrale', 'Roma Termini'],
    ]);
    rows[2].click();
    expect(close).toHaveBeenCalledExactlyOnceWith({ data: history[2], pos: 3 });
  });

  it('says that there are none, and closes with null', () => {
    const view = show([]);
    expect(view.querySelector('tv-message')?.textContent).toContain('BOOKING.SEARCH.NO_RECENT_SEARCHES');
    view.querySelector<HTMLElement>('tv-window-header button')?.click();
    expect(close).toHaveBeenCalledExactlyOnceWith(null);
  });
});
