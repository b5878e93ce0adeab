import { sanitizeMarkup } from './markup';

describe('sanitizeMarkup', () => {
  it.each([
    ['a script', 'a<script>alert(1)</script>', 'a'],
    ['an event handler', '<img src="x.png" onerror="alert(1)">', '<img src="x.png">'],
    ['a script address', '<a href="javascript:alert(1)">a</a>', '<a>a</a>'],
    ['a hidden script address', '<a href="java&#9;script:alert(1)">a</a>', '<a>a</a>'],
    ['a script in a drawing', '<svg><a xlink:href="javascript:alert(1)"><path d="M0 0"></path></a></svg>', null],
    ['a handler in a drawing', '<svg onload="alert(1)"><path d="M0 0"></path></svg>', null],
    ['a page in a page', 'a<iframe src="https://other.example"></iframe>', 'a'],
    ['a form', '<form action="https://other.example">Card<input name="pan"><button>Send</button></form>', 'CardSend'],
    ['a style sheet', 'a<style>ion-footer { display: none }</style>', 'a'],
    ['the style sheet of a drawing', '<svg><style>ion-footer { display: none }</style></svg>', '<svg></svg>'],
    ['a document in an address', '<a href="data:text/html,<script>alert(1)</script>">a</a>', '<a>a</a>'],
  ])('drops %s', (_name, html, expected) => {
    const result = sanitizeMarkup(html);
    if (expected !== null) expect(result).toBe(expected);
    expect(result).not.toMatch(/alert|on\w+=|javascript/i);
  });

  it.each([
    '<b>Bold</b><br><span style="color: red;">red</span>',
    '<img src="data:image/png;base64,AAAA" alt="">',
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
    expect(links.map((a) => a.getAttribute('href') ?? a.getAttribute('xlink:href'))).toEqual([
      'https://a.example',
      '12',
      '3',
      '4',
    ]);
    for (const link of links) {
      expect({ target: link.getAttribute('target'), rel: link.getAttribute('rel') }).toEqual(tab);
    }
  });

  it('gives an empty text for none', () => {
    expect(sanitizeMarkup(undefined)).toBe('');
  });
});
