import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { Language } from '~/config/language';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { JourneySide } from '~/models/reference/journey-enums';
import { loadTexts } from '~/services/ui/translations';
import { createStation } from '~/testing/booking-fixtures';
import { SearchRecapComponent } from './search-recap';

describe('SearchRecapComponent', () => {
  const route = { dep: createStation('ROMA'), arr: createStation('MILANO') };
  const dates = { outbound: new Date(2026, 5, 12), inbound: new Date(2026, 5, 14) };
  const paxs = { ...ONE_ADULT, adult: 2, senior: 1, child: 1, infant: 1, pet: 1 };
  const nobody = { ...ONE_ADULT, adult: 0 };

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation(Language.IT, await loadTexts(Language.IT));
    translate.use(Language.IT);
  });

  function show(inputs: object) {
    const fixture = TestBed.createComponent(SearchRecapComponent);
    const set = (values: object) => {
      for (const [name, value] of Object.entries(values)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
    };
    set(inputs);
    const texts = (selector: string) =>
      [...(fixture.nativeElement as HTMLElement).querySelectorAll(selector)].map((element) =>
        element.textContent?.trim().replace(/\s+/g, ' '),
      );
    return { set, texts };
  }

  it.each([
    ['there and back', { route, dates, paxs }, ['ROMA', 'MILANO'], '4 Passeggeri Andata 12 giu Ritorno 14 giu'],
    ['one way', { route, dates: { ...dates, inbound: null }, paxs }, ['ROMA', 'MILANO'], '4 Passeggeri Andata 12 giu'],
    ['without an arrival', { route: { ...route, arr: null }, dates }, ['ROMA', ''], 'Andata 12 giu Ritorno 14 giu'],
    ['for nobody yet', { route, dates, paxs: nobody }, ['ROMA', 'MILANO'], 'Andata 12 giu Ritorno 14 giu'],
  ])('sums up a search %s', (_, inputs, ends, rest) => {
    const { texts } = show(inputs);
    expect(texts('strong')).toEqual(ends);
    expect(texts('p:not(.route)').join(' ')).toBe(rest);
  });

  it.each([
    [JourneySide.Outbound, ['Andata 12 giu']],
    [JourneySide.Inbound, ['Ritorno 14 giu']],
    [undefined, []],
  ])('marks the day of the side being booked: %s', (side, marked) => {
    expect(show({ dates, side }).texts('.selectedData')).toEqual(marked);
  });

  it('keeps what it knew when the page has it no more', () => {
    const { set, texts } = show({ route, dates, paxs });
    const before = texts('p');
    set({ route: null, dates: null, paxs: null });
    expect(texts('p')).toEqual(before);
  });
});
