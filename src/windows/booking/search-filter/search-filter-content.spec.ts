import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import { HoursRange, OrderBy, SearchFilter } from '~/models/booking/search/search-filter';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import type { SearchFilterParams } from './search-filter-content';
import { SearchFilterContent } from './search-filter-content';

describe('SearchFilterContent', () => {
  const close = vi.fn<(filter: SearchFilter) => void>();

  async function open(params?: SearchFilterParams) {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: OpenWindow, useValue: { close } }],
    });
    const fixture = TestBed.createComponent(SearchFilterContent);
    if (params) fixture.componentRef.setInput('params', params);
    await fixture.whenStable();
    const all = (selector: string) => [...(fixture.nativeElement as HTMLElement).querySelectorAll(selector)];
    return {
      all,
      change: (control: Element, detail: object) => control.dispatchEvent(new CustomEvent('ionChange', { detail })),
      press: (handle: Element, key: string) => handle.dispatchEvent(new KeyboardEvent('keydown', { key })),
      shownHours: async () => {
        await fixture.whenStable();
        return all('[role="slider"]').map((handle) => handle.getAttribute('aria-valuetext'));
      },
    };
  }

  const givenBack = (): SearchFilter => close.mock.lastCall![0];

  beforeEach(() => void close.mockReset());

  it('gives a copy with all changes, whichever button closes it', async () => {
    const filters = new SearchFilter({ flexFaresOnly: true, businessProdsOnly: true });
    const { all, change, press, shownHours } = await open({ filters });
    const [order, hours] = all('ion-segment');
    change(order, { value: OrderBy.Price });
    change(hours, { value: HoursRange.Afternoon });
    expect(await shownHours()).toEqual(['13:00', '19:00']);
    press(all('[role="slider"]')[1], 'ArrowRight');
    const [noStop, kelvra] = all('ion-toggle');
    change(noStop, { checked: true });
    change(kelvra, { checked: true });

    for (const selector of ['tv-window-header ion-buttons[slot="end"] button', 'ion-footer ion-button']) {
      all(selector)[0].dispatchEvent(new Event('click'));
      expect(givenBack()).toEqual(
        Object.assign(new SearchFilter(filters), {
          orderBy: OrderBy.Price,
          hoursRange: '13:00|19:30',
          noStopOnly: true,
          productClasses: [ProductClass.Kelvra, ProductClass.Faldeno, ProductClass.Quillor],
        }),
      );
    }
    expect(filters.orderBy).toBe(OrderBy.Time);
  });

  it('takes every restriction away, one that it does not show too', async () => {
    const filters = new SearchFilter({ hoursRange: '06:30|21:00', flexFaresOnly: true });
    const { all, shownHours } = await open({ filters, settingsUI: { showProducts: false } });
    expect(await shownHours()).toEqual(['06:30', '21:00']);
    expect(all('ion-toggle')).toHaveLength(1);
    all('tv-window-header ion-button')[0].dispatchEvent(new Event('click'));
    expect(await shownHours()).toEqual(['00:00', '23:59']);
    expect(close).not.toHaveBeenCalled();
    all('ion-footer ion-button')[0].dispatchEvent(new Event('click'));
    expect(givenBack()).toEqual(new SearchFilter());
    expect(SearchFilter.AreEqual(givenBack(), filters)).toBe(false);
  });
});
