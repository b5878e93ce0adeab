import { TimeFormatter } from './time-formatter';
import { UrlHelper } from './url-helper';

describe('UrlHelper', () => {
  it.each([
    ['https://www.example.com/it/offers?a=1&b=2#top', true],
    ['HTTP://example.com/', true],
    ['https://example.com/with a blank.html', true],
    ['www.example.com', false],
    ['ftp://example.com', false],
    ['javascript:alert(1)//https://example.com', false],
    ['https://EXAMPLE.COM', false],
    ['https://localhost', false],
    ['https://example.com/<script>', false],
    ['', false],
  ])('takes "%s" for an external address: %s', (url, expected) => {
    expect(UrlHelper.IsValidExternalUrl(url)).toBe(expected);
  });

  it('does without the scheme on request', () => {
    expect(UrlHelper.IsValidExternalUrl('www.example.com/offers', false)).toBe(true);
    expect(UrlHelper.IsValidExternalUrl('offers', false)).toBe(false);
  });

  it('refuses a long hostile text at once', () => {
    const start = performance.now();
    expect(UrlHelper.IsValidExternalUrl(`https://${'a.aa'.repeat(50_000)}!`)).toBe(false);
    expect(performance.now() - start).toBeLessThan(500);
  });

  it('reads lists of typed parameters', () => {
    type Param = { type: 'pnr'; value: string } | { type: 'adt'; value: number };
    const params: Param[] = [
      { type: 'adt', value: 0 },
      { type: 'pnr', value: 'ABC123' },
      { type: 'adt', value: 2 },
    ];
    const adults: number | null = UrlHelper.GetValueByType('adt', params);
    expect(adults).toBe(0);
    expect(UrlHelper.GetValueByType('pnr', params.slice(0, 1), 'none')).toBe('none');
    expect(UrlHelper.GetParamByTypes(['adt'], params)).toEqual([params[0], params[2]]);
  });

  it('splits at a separator taken literally, in any letter case', () => {
    expect(UrlHelper.SplitInsensitive('A?DLINK=b?dlink=c', '?dlink=')).toEqual(['A', 'b', 'c']);
    expect(UrlHelper.SplitInsensitive('axb', '.')).toEqual(['axb']);
  });
});

describe('TimeFormatter', () => {
  it.each([
    [0, '00:00'],
    [780, '13:00'],
    [1439, '23:59'],
    [1439.5, '24:00'],
    [59.2, '01:00'],
  ])('writes minute %s as %s', (minutes, text) => {
    expect(TimeFormatter.to(minutes)).toBe(text);
    expect(TimeFormatter.from(text)).toBe(Math.ceil(minutes));
  });
});
