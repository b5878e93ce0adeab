import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import type { DeepLinkParamItem } from '~/models/ui/deep-link';
import { readDeepLinkParams } from '~/models/ui/deep-link-params';
import { createStation } from '~/testing/booking-fixtures';
import type { LinkedSearch } from './linked-search';
import { readLinkedSearch } from './linked-search';

const read = (text: string, fixed: DeepLinkParamItem[] = []): LinkedSearch =>
  readLinkedSearch([...fixed, ...readDeepLinkParams(text, (code) => createStation(code))]);

const day = (text: string): Date => new Date(`${text}T00:00:00`);

describe('a link to the search', () => {
  it.each<[string, Partial<Record<keyof LinkedSearch, unknown>>]>([
    ['dep-stat=RMT&arr-stat=MC_', { route: { dep: createStation('RMT'), arr: createStation('MC_') } }],
    ['dep-stat=RMT', { route: { dep: createStation('RMT'), arr: null } }],
    ['arr-stat=MC_', { route: undefined }],
    ['dep-date=20400620&arr-date=20400625', { dates: { outbound: day('2040-06-20'), inbound: day('2040-06-25') } }],
    ['dep-date=20400620&arr-date=20400605', { dates: { outbound: day('2040-06-20'), inbound: day('2040-06-20') } }],
    ['dep-date=20400620', { dates: { outbound: day('2040-06-20'), inbound: null } }],
    ['arr-date=20400620', { dates: undefined }],
    ['promocode=ABC', { promocode: { code: 'ABC', hidden: true } }],
    ['adt=2&chd=1', { paxs: { adult: 2, young: 0, senior: 0, child: 1, infant: 0, pet: 0, passengers: [] } }],
    ['adt=-2&chd=two', { paxs: undefined }],
    ['StartSearch=TRUE', { startsSearch: true }],
    ['startsearch=yes', { startsSearch: false }],
  ])('reads %s', (text, expected) => {
    expect(read(text)).toMatchObject(expected);
  });

  it('pays as its route says, whatever the link itself writes', () => {
    const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.LoyaltyPoint });
    const fixed = [
      { type: 'identity', value: identity },
      { type: 'adt', value: 1 },
    ] as DeepLinkParamItem[];
    expect(read('adt=3', fixed)).toMatchObject({ identity, paxs: { adult: 1 } });
    expect(read('identity=LYP').identity).toMatchObject({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });
  });
});
