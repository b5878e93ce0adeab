/*
 * Checks that the message for a station is found by code and language, and that it depends on the
 * text, not on the title.
 */
import { Language } from '~/config/language';
import { findAccessFeeMessage } from './access-fee-stations';

describe('findAccessFeeMessage', () => {
  const title = [{ $: { lang: 'it' }, _: 'Titolo' }];
  // The first node has no attributes and must be skipped without an error; "EN-us" shows that case
  // and region don't matter.
  const text = [
    { _: 'no language' },
    { $: { lang: 'it' }, _: '<p>Testo</p>' },
    { $: { lang: 'EN-us' }, _: '<p>Text</p>' },
  ];
  const document = {
    AccessFeeStationList: {
      station: [
        { $: { code: 'VSL' }, title, text },
        { $: { code: 'RMT' }, title },
      ],
    },
  };

  // In English "VSL" has a text but no title, so the title is empty; "RMT" has a title but no
  // text, so there is no message.
  it.each([
    ['vsl', Language.IT, { code: 'VSL', title: 'Titolo', html: '<p>Testo</p>' }],
    ['VSL', Language.EN, { code: 'VSL', title: '', html: '<p>Text</p>' }],
    ['RMT', Language.IT, undefined],
    ['NAC', Language.IT, undefined],
  ])('at %s in "%s"', (code, language, message) => {
    expect(findAccessFeeMessage(document, code, language)).toEqual(message);
    expect(findAccessFeeMessage(null, code, language)).toBeUndefined();
  });
});
