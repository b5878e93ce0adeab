import { ENV } from '~/config/env';
import { sanitizeDrawing, sanitizeMarkup } from './markup';

const site = ENV.api.sitecore.BASE_URL;

describe('sanitizeMarkup', () => {
  it.each([
    ['a script', 'a<script>alert(1)</script>', 'a'],
    [
      'an event handler',
      '<img src="https://a.example/x.png" onerror="alert(1)">',
      '<img src="https://a.example/x.png">',
    ],
    ['a script address', '<a href="javascript:alert(1)">a</a>', '<a>a</a>'],
    ['an empty address', '<a href="">a</a><img src="">', '<a>a</a><img>'],
    ['a hidden script address', '<a href="java&#9;script:alert(1)">a</a>', '<a>a</a>'],
    ['a script in a drawing', '<svg><a xlink:href="javascript:alert(1)"><path d="M0 0"></path></a></svg>', null],
    ['a handler in a drawing', '<svg onload="alert(1)"><path d="M0 0"></path></svg>', null],
    ['a page in a page', 'a<iframe src="https://other.example"></iframe>', 'a'],
    ['a form', '<form action="https://other.example">Card<input name="pan"><button>Send</button></form>', 'CardSend'],
    ['a style sheet', 'a<style>ion-footer { display: none }</style>', 'a'],
    ['the style sheet of a drawing', '<svg><style>ion-footer { display: none }</style></svg>', '<svg></svg>'],
    ['a document in an address', '<a href="data:text/html,<script>alert(1)</script>">a</a>', '<a>a</a>'],
    [
      'a style that leaves its place',
      '<p style="position: fixed; z-index: 9; margin-top: -99vh; color: red;">a</p>',
      '<p style="color: red;">a</p>',
    ],
  ])('drops %s', (_name, html, expected) => {
    const result = sanitizeMarkup(html);
    if (expected !== null) expect(result).toBe(expected);
    expect(result).not.toMatch(/alert|on\w+=|javascript/i);
  });

  it.each([
    '<b>Bold</b><br><span style="color: red;">red</span>',
    '<div style="display: flex; justify-content: center; align-items: center; gap: 8px;"><b>a</b><b>b</b></div>',
    '<div style="overflow-x: auto;"><table style="min-width: 600px;"></table></div>',
    '<div style="position: relative;"><img src="data:image/png;base64,AAAA" alt=""><b style="position: absolute; bottom: 8px;">a</b></div>',
    '<svg viewBox="0 0 9 9"><g style="fill: red;"><path d="M0 0"></path></g></svg>',
  ])('keeps %s', (html) => {
    expect(sanitizeMarkup(html)).toBe(html);
  });

  it('lets links open beside the app, also from a drawing or a part of a picture', () => {
    const tab = { target: '_blank', rel: 'noopener noreferrer' };
    const page = document.createElement('div');
    page.innerHTML = sanitizeMarkup(
      '<a href="https://a.example" target="_self">a</a><svg><a href="12"></a><a xlink:href="3"></a></svg>' +
        '<map name="m"><area href="4"></map>',
    );
    const links = [...page.querySelectorAll('a, area')];
    expect(links).toHaveLength(4);
    for (const link of links) {
      expect({ target: link.getAttribute('target'), rel: link.getAttribute('rel') }).toEqual(tab);
    }
  });

  it.each([
    ['https://a.example/x', 'https://a.example/x'],
    ['/it/offers?a=1#b', `${site}it/offers?a=1#b`],
    ['offers', `${site}offers`],
    ['#b', `${site}#b`],
    ['//a.example/x', `${new URL(site).protocol}//a.example/x`],
    ['/\\a.example/x', `${site}/a.example/x`],
    ['tel:+39 02', 'tel:+39 02'],
  ])('leads from "%s" to the operator’s site, unless it names another place', (address, target) => {
    expect(sanitizeMarkup(`<a href="${address}">a</a>`)).toContain(`href="${target}"`);
    expect(sanitizeMarkup(`<svg><a xlink:href="${address}"></a></svg>`)).toContain(`xlink:href="${target}"`);
    expect(sanitizeDrawing('<svg><a href="12"></a></svg>')).toContain('href="12"');
  });

  it('gives an empty text for none', () => {
    expect(sanitizeMarkup(undefined)).toBe('');
  });
});
