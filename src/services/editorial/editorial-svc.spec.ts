import { TestBed } from '@angular/core/testing';
import { catchError, defer, lastValueFrom, of } from 'rxjs';
import { ENV } from '~/config/env';
import { Language } from '~/config/language';
import { ErrorApi } from '~/models/api/error-api';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { lastValueInVirtualTime, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { Simulator } from '../../../simulator/simulator';
import { createSimulator } from '../../../simulator/simulator';
import { EditorialSvc } from './editorial-svc';

describe('EditorialSvc', () => {
  let simulator: Simulator;
  let editorialSvc: EditorialSvc;

  beforeEach(() => {
    simulator = createSimulator();
    simulator.content['massive-communication-banner'] = true;
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator)] });
    editorialSvc = TestBed.inject(EditorialSvc);
  });

  it('asks anew each time, in the language of that moment', async () => {
    const banner = editorialSvc.getEditorialContent(EditorialPageName.MASSIVE_COMMUNICATION_BANNER);
    const first = await lastValueFrom(banner);
    const settings = TestBed.inject(SettingsSvc);
    await settings.load();
    await settings.setValue('language', Language.EN);
    const second = await lastValueFrom(banner);

    expect([first, second].map(({ pages }) => pages[0].description)).toEqual([
      'Possibili ritardi fra Bologna e Firenze',
      'Possible delays between Bologna and Florence',
    ]);
    const checksums = simulator.log.calls.map(({ query }) => query?.['MD5checksum']);
    expect(checksums[0]).toMatch(/^0\.\d+/);
    expect(checksums[0]).not.toBe(checksums[1]);
  });

  it('gives the site in its content the address at which the app reaches it', async () => {
    const { sitecore } = ENV.api;
    const { BASE_URL_NO_PROXY } = sitecore;
    sitecore.BASE_URL_NO_PROXY = 'https://inner.example/';
    simulator.faults.add({
      at: '/',
      answer: { status: 200, body: '{"types":{"body":"<a href=\\"https://inner.example/it\\">$&</a>"}}' },
    });
    const answer = await lastValueFrom(editorialSvc.getReleaseWarningConfig());
    sitecore.BASE_URL_NO_PROXY = BASE_URL_NO_PROXY;
    expect(answer).toEqual({ types: { body: `<a href="${sitecore.BASE_URL}it">$&</a>` } });
  });

  it('gives empty lists for those that an answer lacks', async () => {
    const page = () => editorialSvc.getEditorialContent(EditorialPageName.OFFERS);
    const cases = [
      ['null', page(), { pages: [] }],
      [
        '{"pages":[{"title":"a"},{"contents":[{}]}]}',
        page(),
        { pages: [{ title: 'a', contents: [] }, { contents: [{ restrictions: [] }] }] },
      ],
      ['{"speed":500}', editorialSvc.getHomeSliderContent(), { speed: 500, slides: [] }],
      ['{"pages":[{}]}', editorialSvc.getPartnersSliderContent(), { speed: '8000', slides: [] }],
      ['{"contents":[{}]}', editorialSvc.getSitecoreInfoBoxSliderContent(), { contents: [{ restrictions: [] }] }],
      ['{"faqs":[{"question":"a"}]}', editorialSvc.getFaq(), { faqs: [{ question: 'a', categories: [] }] }],
      ['{}', editorialSvc.getFaq(), { faqs: [] }],
      ['{}', editorialSvc.getLoyaltyCommunication(), { pages: [] }],
    ] as const;
    for (const [body, stream, expected] of cases) {
      simulator.faults.add({ at: '/', times: 1, answer: { status: 200, body } });
      expect(await lastValueFrom<unknown>(stream)).toMatchObject(expected);
    }
  });

  it('leaves out malformed items only', async () => {
    const good = { title: 'good', restrictions: ['loyalty'], additionalText_a: 900 };
    const bad = [null, 'text', [], { title: {} }, { deeplink_params: ['a'] }, { restrictions: 'loyalty' }];
    const contents = [...bad, { restrictions: [null] }, good, { ...good, title: null, restrictions: '' }];
    const items = [
      { ...good, additionalText_a: '900' },
      { title: null, additionalText_a: '900', restrictions: [] },
    ];
    const page = { title: 'page', note: {}, contents };
    const cases = [
      [
        { pages: [null, page] },
        editorialSvc.getEditorialContent(EditorialPageName.OFFERS),
        { pages: [{ contents: items }] },
      ],
      [{ pages: [page] }, editorialSvc.getPartnersSliderContent(), { slides: [{}, {}] }],
      [{ slides: contents }, editorialSvc.getHomeSliderContent(), { slides: items }],
      [{ contents }, editorialSvc.getSitecoreInfoBoxSliderContent(), { contents: items }],
      [
        { faqs: [null, { question: 'a', answer: 1 }, { question: {} }] },
        editorialSvc.getFaq(),
        { faqs: [{ answer: '1' }] },
      ],
      [
        { notification: { message: 'a', style: {} } },
        editorialSvc.getLoyaltyCommunication(),
        { pages: [{ note: undefined }] },
      ],
      [{ invitationCode: 1234 }, editorialSvc.getInvitationCampaign(), { invitationCode: '1234' }],
    ] as const;
    for (const [body, stream, expected] of cases) {
      simulator.faults.add({ at: '/', times: 1, answer: { status: 200, body: JSON.stringify(body) } });
      expect(await lastValueFrom<unknown>(stream)).toMatchObject(expected);
    }
  });

  it('searches the questions for the words as they were typed', async () => {
    const { faqs } = await lastValueFrom(editorialSvc.getFaq({ searchterm: 'lounge' }));
    expect(faqs).toHaveLength(6);
    await lastValueFrom(editorialSvc.getFaq({ searchterm: 'a&b=c {LANG}' }));
    expect(simulator.log.calls.at(-1)?.query).toEqual({ lang: 'it', searchterm: 'a&b=c {LANG}' });
  });

  it('waits half a minute for a site that does not answer', async () => {
    simulator.faults.add({ at: '/', answer: 'none' });
    const wait = defer(() => {
      const begin = Date.now();
      return editorialSvc.getFaq().pipe(catchError(() => of(Date.now() - begin)));
    });
    expect(await lastValueInVirtualTime(wait)).toBe(30_000);
  });

  it('fails with the error record', async () => {
    simulator.faults.add({ at: '/', answer: 'networkGone' });
    const failure: unknown = await lastValueFrom(editorialSvc.getReleaseWarningConfig()).catch(
      (error: unknown) => error,
    );
    expect(failure).toBeInstanceOf(ErrorApi);
    expect(failure).toMatchObject({ isServerSide: false });
  });
});
