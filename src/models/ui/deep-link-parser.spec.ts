import { ENV } from '~/config/env';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { DeepLinkFormat } from './deep-link';
import { DeepLinkParser } from './deep-link-parser';
import { DeepLinkUrls } from './deep-link-urls';

const [site] = ENV.deeplinkMultiDomain.campaigns;
const [tickets] = ENV.deeplinkMultiDomain.operative;
const short = `https://${DeepLinkUrls.attributionHost}/x1`;

const { OnelinkMe, TirvorailSem, TirvoRailSeo, TirvoRailDem, TirvoOperative } = DeepLinkFormat;

describe('DeepLinkParser', () => {
  it.each([
    [`${site}/it/advertising?dlink=booking-search&adt=2`, TirvorailSem, 'dlink=booking-search&adt=2'],
    [`${site.toUpperCase()}/EN/Advertising?DLink=amex`, TirvorailSem, 'dlink=amex'],
    [`${site}/it/promo-week`, TirvorailSem, 'dlink='],
    [`${site}/it/offerta-business`, TirvoRailSeo, 'dlink=orvantis'],
    [`${site}/it/offerte-treno/promo-vado-e-torno?utm=1`, TirvoRailSeo, 'dlink=tirvo-offers'],
    [`${site}/it/offerta-business?dlink=tirvo-go%26adt=1`, TirvoRailSeo, 'dlink=tirvo-go&adt=1'],
    [`${site}/login`, TirvoRailDem, 'dlink=my-profile&'],
    [
      `${tickets}/manage_upgrade.aspx?PNR=ABC123&ts=1&cs=2&tc=3&c=4&s=5%3D`,
      TirvoOperative,
      'dlink=manage-upgrade-ext&PNR=ABC123&ts=1&cs=2&tc=3&c=4&s=5=',
    ],
    [
      `${tickets}/booking_modifica_recuperabiglietto.aspx?pnr=A&firstname=Maria%20Pia&lastname=B`,
      TirvoOperative,
      'dlink=ticket-loader-ext&pnr=A&firstname=Maria Pia&lastname=B',
    ],
    [`${short}?af_dp=tirvorailapp://dlink__home||pnr__AB&af_web=1`, OnelinkMe, 'dlink__home||pnr__AB'],
  ])('recognises %s', (address, format, data) => {
    expect(DeepLinkParser.GetDeepLinkInfo(address)).toEqual({ format, data });
  });

  it.each([
    ['nothing', ''],
    ['another page of the site', `${site}/it/contatti`],
    ['a page under a promotion', `${site}/it/offerta-business/extra`],
    ['a missing parameter', `${tickets}/manage_upgrade.aspx?pnr=ABC123&ts=1&cs=2&tc=3&c=4`],
    ['a damaged query', `${tickets}/Customer_Account_Corporate_Conferma.aspx?token=%E0%A4%A`],
    ['a damaged promotion', `${site}/it/offerta-business?dlink=%`],
    ['a short link without a target', `${short}?af_web=1`],
    ['a short link to another app', `${short}?af_dp=otherapp://dlink__home`],
    ['an empty short link', `${short}?af_dp=tirvorailapp://`],
  ])('does not follow %s', (_, address) => {
    expect(DeepLinkParser.GetDeepLinkInfo(address)).toBeNull();
  });

  it("writes the search for the partners' site", () => {
    const route = { dep: { code: 'AAA' }, arr: { code: 'BBB' } };
    const paxs = { ...ONE_ADULT, adult: 2, child: 1, pet: 1 };
    const dates = { outbound: new Date(2026, 2, 9), inbound: null };
    const start = `${ENV.deeplinkMultiDomain.whitelabel.domain}/it/whitelabel-app?dep-stat=AAA&arr-stat=BBB`;
    const counts = 'adt=2&yng=0&chd=1&inf=0&snr=0';

    expect(DeepLinkParser.BuildOperativeUrlForWhitelabel(route, dates, paxs, null, 'IT')).toBe(
      `${start}&dep-date=20260309&${counts}&startsearch=true`,
    );
    const both = { ...dates, inbound: new Date(2026, 2, 10) };
    const promotion = { code: 'A&B=1 ' };
    expect(DeepLinkParser.BuildOperativeUrlForWhitelabel(route, both, paxs, promotion, 'it')).toBe(
      `${start}&dep-date=20260309&arr-date=20260310&${counts}&promocode=A%26B%3D1%20&startsearch=true`,
    );
  });
});
