import { DataHelper } from './data-helper';

const bytes = (text: string) => Array.from(new TextEncoder().encode(text));

describe('DataHelper', () => {
  const xml = `
    <?xml version="1.0" encoding="utf-16"?>
    <Stations version="2" open="TRUE">
      <!-- a note -->
      <Station code="RM0"> Roma &amp; più </Station>
      <Station code="MI0"><name> Milano </name><open>False</open><notes/></Station>
      <hub><![CDATA[<b>Bologna</b>]]></hub>
    </Stations>`;

  it.each([
    [
      'single values',
      {},
      {
        $: { version: '2', open: 'TRUE' },
        Station: [
          { $: { code: 'RM0' }, _: 'Roma & più' },
          { $: { code: 'MI0' }, name: 'Milano', open: 'False', notes: '' },
        ],
        hub: '<b>Bologna</b>',
      },
    ],
    [
      'always lists',
      { alwaysLists: true },
      {
        $: { version: '2', open: 'TRUE' },
        Station: [
          { $: { code: 'RM0' }, _: 'Roma & più' },
          { $: { code: 'MI0' }, name: ['Milano'], open: ['False'], notes: [''] },
        ],
        hub: ['<b>Bologna</b>'],
      },
    ],
    [
      'merged attributes and booleans',
      { mergeAttributes: true, booleans: true },
      {
        version: '2',
        open: true,
        Station: [
          { code: 'RM0', _: 'Roma & più' },
          { code: 'MI0', name: 'Milano', open: false, notes: '' },
        ],
        hub: '<b>Bologna</b>',
      },
    ],
  ])('reads a document with %s', (_, options, expected) => {
    expect(DataHelper.ByteArray2Json(bytes(xml), false, options)).toEqual({ Stations: expected });
  });

  it('reads a text, and keeps its white space on request', () => {
    expect(DataHelper.ByteArray2Json('<a> b </a>', true)).toEqual({ a: 'b' });
    expect(DataHelper.ByteArray2Json('<a> b </a>', true, { trim: false })).toEqual({ a: ' b ' });
  });

  it.each(['<a><b></a>', '<a>', 'no markup', ''])('fails on the damaged document "%s"', (text) => {
    expect(() => DataHelper.ByteArray2Json(bytes(text))).toThrow(/\w+/);
  });

  it('decodes numeric entities only', () => {
    expect(DataHelper.DecodeHTMLEntities('L&#39;app &#232; ferma &amp; &#x27; &#;')).toBe(
      "L'app è ferma &amp; &#x27; &#;",
    );
  });

  it.each([
    ['', '817291a8f1e8016693e975b1cba61ab9'],
    ['__string_empty__', '817291a8f1e8016693e975b1cba61ab9'],
    ['perché 🚄 '.repeat(9), '688fd35d93119c5fb51a09821972528c'],
    ['a', '0cc175b9c0f1b6a831c399e269772661'],
    ['message digest', 'f96b697d7cb7938d525a2f31aaf161d0'],
    ['abcdefghijklmnopqrstuvwxyz', 'c3fcd3d76192e4007dfb496cca67e13b'],
    ['ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789', 'd174ab98d277d9f5a5611c2c9f419d9f'],
    ['1234567890'.repeat(8), '57edf4a22be3c955ac49da2e2107b67a'],
  ])('digests "%s"', (text, digest) => {
    expect(DataHelper.Md5HashStr(text)).toBe(digest);
  });
});
