/*
 * Checks the content that the simulator serves: links and pictures must lead somewhere, pages must
 * answer to their names, and search, dates and faults must take effect. Requests go through
 * simulator.fetch with the URL templates of the configuration, so those are tested too. Every test
 * gets a newly created simulator, whose switches, clock and faults it may then change directly.
 */
import { existsSync } from 'node:fs';
import { ENV } from '~/config/env';
import type {
  CallToAction,
  EditorialContentPage,
  FaqResponse,
  InfoBoxContent,
  SliderContent,
} from '~/models/api/content-server-messages';
import { UrlHelper } from '~/models/common/url-helper';
import { findRoute } from '~/models/ui/deep-link-routes';
import type { Simulator } from './simulator';
import { createSimulator } from './simulator';

const { sitecore } = ENV.api;

let simulator: Simulator;
beforeEach(() => (simulator = createSimulator()));

describe.each(['it', 'en'])('content in "%s"', (language) => {
  async function read<Answer>(path: string): Promise<Answer> {
    const response = await simulator.fetch(sitecore.BASE_URL + path.replace('{LANG}', language));
    return (await response.json()) as Answer;
  }
  const readPage = (name: string) =>
    read<EditorialContentPage>(sitecore.appPageContent.url.replace('{PAGENAME}', name));

  it('leads only to places that exist, and shows only pictures that exist', async () => {
    // A page that is switched off answers with an empty list, and its links would go unchecked.
    for (const name of simulator.pages) simulator.content[name as keyof typeof simulator.content] = true;
    const answers = [
      ...(await Promise.all(simulator.pages.map(readPage))),
      ...(await Promise.all(
        [sitecore.sliderHome, sitecore.sliderPromo, sitecore.sliderInfoBox].map(({ url }) => read<object>(url)),
      )),
    ];

    const actions: CallToAction[] = [];
    const pictures = new Set<string>();
    // JSON.stringify serves as a tree walk: its replacer sees each nested value, and returning
    // that value makes it descend further. The text it produces is not used.
    JSON.stringify(answers, (_key, value: unknown) => {
      if (typeof value === 'object' && value && 'deeplink_type' in value) actions.push(value as CallToAction);
      if (typeof value === 'string')
        for (const [, path] of value.matchAll(/\/site\/([\w/-]+\.svg)/g)) pictures.add(path);
      return value;
    });

    const lost: string[] = [];
    for (const { deeplink_type: type = '', deeplink_params: params = '' } of actions) {
      if (type.trim().toLowerCase() !== 'external') {
        if (!findRoute(type)) lost.push(type);
        continue;
      }
      // Only the part before the first '|#|' is the address: of 'a|#|b', just 'a' is fetched. The
      // placeholder is filled with a sample number first.
      const address = params.split('|#|')[0].replace('[codice-utente]', '1000482615');
      const { ok } = await simulator.fetch(address);
      if (!ok || !UrlHelper.IsValidExternalUrl(address)) lost.push(address);
    }
    expect(actions.length).toBeGreaterThan(60);
    // one that older releases of the app do not know
    expect(lost).toEqual(['tirvo-magazine']);
    // Without this minimum, a pattern that matched nothing would let the next check pass on an
    // empty list.
    expect(pictures.size).toBeGreaterThan(20);
    expect([...pictures].filter((path) => !existsSync(`${import.meta.dirname}/public/site/${path}`))).toEqual([]);
  });

  it('names each page as it was asked for, and has none under another name', async () => {
    for (const name of ['offerte', 'viaggiare-tirvo-c', 'amex-b'])
      expect((await readPage(name)).pages.map(({ pagename }) => pagename)).toEqual([name]);
    // Plain objects inherit toString, so a bare lookup by name would find something here.
    expect(await readPage('toString')).toMatchObject({ pages: [] });
    simulator.content.offerte = false;
    expect(await readPage('offerte')).toMatchObject({ pages: [] });
  });

  it('finds questions by a word', async () => {
    const found = async (word: string) =>
      (await read<FaqResponse>(`${sitecore.faq.url}&searchterm=${word}`)).faqs.length;
    expect([await found('Lounge'), await found('dragon')]).toEqual([6, 0]);
  });

  it('is always of today', async () => {
    simulator.clock.stopAt('2031-01-31T22:30:00Z');
    const { contents } = await read<InfoBoxContent>(sitecore.sliderInfoBox.url);
    expect(contents[0]).toMatchObject({ showFrom: '01/01/2031 00:00:00', showTo: '01/04/2031 23:59:59' });
    const { pages } = await readPage('offerte');
    // The clock stands at 31 January and February 2031 has 28 days, so the text must name the
    // 28th.
    expect(pages[0].contents[0].description).toContain(language === 'it' ? '28 febbraio' : '28 February');
  });
});

it('fails for one page alone', async () => {
  // The where clause narrows the fault to this pagename; 'partner' and the home slider must still
  // answer.
  simulator.faults.add({ at: '/', where: { pagename: 'offerte' }, answer: { status: 500 } });
  const statusOf = async (name: string) =>
    (await simulator.fetch(`${sitecore.BASE_URL}api/AppPageContent.aspx?lang=it&pagename=${name}`)).status;
  expect([await statusOf('offerte'), await statusOf('partner')]).toEqual([500, 200]);
  const slider = await simulator.fetch(sitecore.BASE_URL + sitecore.sliderHome.url);
  expect(((await slider.json()) as SliderContent).slides.length).toBeGreaterThan(2);
});
