import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { Station } from '~/models/reference/station';
import { PrefType, StationClass } from '~/models/reference/station';
import { Popovers } from '~/services/ui/overlays/popovers';
import { StationFilterPipe } from './station-filter';
import type { PrefChange } from './station-list';
import { StationListComponent } from './station-list';

const station = (code: string, preferred?: PrefType, stationClass = StationClass.TRAIN): Station => ({
  code,
  name: code,
  stationClass,
  preferred,
});

describe('StationListComponent', () => {
  it.each([
    ['a station without a mark', undefined, PrefType.ALL, PrefType.WORK],
    ['a station marked as home', PrefType.HOME, PrefType.NO, PrefType.NO],
  ])('changes the mark of %s by its star and by its menu', async (_, mark, byStar, byMenu) => {
    const marked = station('RMT', mark);
    const open = vi.fn().mockResolvedValue({ stat: marked, pref: mark ? PrefType.NO : PrefType.WORK });
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: Popovers, useValue: { open } }],
    });
    const list = TestBed.createComponent(StationListComponent);
    list.componentRef.setInput('places', [marked]);
    list.componentRef.setInput('iconBaseCls', 'star-outline');
    list.detectChanges();
    const changes: PrefChange[] = [];
    list.componentInstance.prefChange.subscribe((change) => changes.push(change));

    const [, star, menu] = (list.nativeElement as HTMLElement).querySelectorAll('button');
    star.click();
    menu.click();
    await list.whenStable();
    expect(changes.map(({ pref }) => pref)).toEqual([byStar, byMenu]);
  });
});

describe('StationFilterPipe', () => {
  const stations = [
    station('A', PrefType.ALL),
    station('B', PrefType.WORK),
    station('C', PrefType.NO, StationClass.BUS),
    station('D', PrefType.HOME, StationClass.BOAT),
    station('E', PrefType.HOME),
  ];

  it.each([
    [{}, 'ABCDE'],
    [{ byClass: [StationClass.ALL] }, 'ABCDE'],
    [{ byClass: StationClass.BUS }, 'C'],
    [{ byClass: [StationClass.BUS, StationClass.BOAT] }, 'CD'],
    [{ byPref: PrefType.ALL }, 'DEBA'],
  ])('keeps, with %o, the stations %s', (options, expected) => {
    const kept = new StationFilterPipe().transform(stations, options);
    expect(kept.map(({ code }) => code).join('')).toBe(expected);
  });
});
