import { HoursRange, OrderBy, SearchFilter } from './search-filter';

const at = (hours: number, minutes: number) => new Date(2026, 5, 10, hours, minutes, 40);

describe('SearchFilter', () => {
  it('keeps its stored form', () => {
    const text = JSON.stringify(new SearchFilter({ flexFaresOnly: true, businessProdsOnly: true }));
    expect(text).toBe(
      '{"businessProducts":["P","C"],"orderBy":"Time","hoursRange":"00:00|23:59","productClasses":["P","C"],' +
        '"noStopOnly":false,"_flexFaresOnly":true,"_businessProdsOnly":true}',
    );
    const restored = new SearchFilter(JSON.parse(text) as Partial<SearchFilter>);
    expect(restored.flexFaresOnly).toBe(true);
    restored.businessProdsOnly = false;
    expect(restored.productClasses).toEqual(['S', 'T', 'P', 'C', 'S1', 'S2']);
  });

  it.each<[string, Partial<SearchFilter>, boolean]>([
    ['nothing', {}, true],
    ['the order', { orderBy: OrderBy.Price }, false],
    ['flexible fares', { flexFaresOnly: true }, false],
    ['business products', { businessProdsOnly: true }, false],
  ])('differs from the default by %s', (_, fields, isEqual) => {
    expect(SearchFilter.AreEqual(new SearchFilter(fields), new SearchFilter())).toBe(isEqual);
  });

  it('is not the same as no filter', () => {
    expect([SearchFilter.AreEqual(null, new SearchFilter()), SearchFilter.AreEqual(null, undefined)]).toEqual([
      false,
      true,
    ]);
  });

  it('includes both ends of its hours', () => {
    const filter = new SearchFilter({ hoursRange: HoursRange.Afternoon });
    const times = [at(12, 59), at(13, 0), at(19, 0), at(19, 1)];
    expect(times.map((time) => filter.isInHoursRange(time))).toEqual([false, true, true, false]);
  });
});
