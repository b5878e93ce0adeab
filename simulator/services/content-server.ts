/*
 * Builds the routes for the editorial content: pages, sliders, information boxes, questions and
 * answers, release warnings and timetable pictures. For most content a switch in the operator's
 * state is looked up first, and content that is switched off gives an empty answer of the usual
 * shape. The switches are read on each request, so a change takes effect without building the
 * routes again. Content that depends on the reader gets an edition made from the language, the
 * site's address and the Italian time of that request.
 */
import type { Context as Request } from 'hono';
import { Hono } from 'hono';
import { Language } from '../../src/config/language';
import type {
  BonusBenefitsPage,
  EditorialContentPage,
  FaqResponse,
  InfoBoxContent,
  InvitationCampaign,
  LoyaltyBenefitsContent,
  LoyaltyNotification,
  SliderContent,
} from '../../src/models/api/content-server-messages';
import { EditorialPageName } from '../../src/models/editorial/editorial-page-name';
import { Edition } from '../data/content/edition';
import { homeSlider, informationBoxes } from '../data/content/home';
import { loyaltyNotification, loyaltySlider } from '../data/content/loyalty';
import type { WrittenPage } from '../data/content/pages';
import { PAGES } from '../data/content/pages';
import { faqs } from '../data/content/support';
import { benefitsOfLevels, programmePage } from '../data/loyalty-levels';
import { releaseWarnings } from '../data/release-warnings';
import type { Operator } from '../frame/operator';
import { Slot } from '../frame/state';

/**
 * Object.hasOwn leaves out inherited names, so 'toString' isn't taken for a page. The type guard
 * is what allows the name to index PAGES and the switches.
 */
const isWritten = (name: string): name is WrittenPage => Object.hasOwn(PAGES, name);

/**
 * Which content the web site holds at the moment. The welcome slides and the banner are off at first, since
 * they would stand in the way of most tests.
 */
export const publishedContent = new Slot(() => ({
  ...(Object.fromEntries(Object.keys(PAGES).map((name) => [name, true])) as Record<WrittenPage, boolean>),
  [EditorialPageName.RULES_UPDATE]: false,
  [EditorialPageName.MASSIVE_COMMUNICATION_BANNER]: false,
  'warning-version-config': true,
  'home-slider': true,
  'loyalty-slider': true,
  'information-boxes': true,
  faq: true,
  'loyalty-notification': true,
  'invitation-campaign': false,
}));

/**
 * Taken from what the slot creates, so a switch added there is at once a name that isPublished
 * accepts.
 */
export type PublishedContent = ReturnType<typeof publishedContent.create>;

/**
 * Anything but exactly 'en' gives Italian, also 'EN' and a missing parameter.
 */
const toLanguage = (text: string | undefined): Language => (text === 'en' ? Language.EN : Language.IT);
const languageOf = (c: Request): Language => toLanguage(c.req.query('lang'));

/** The site's address, as the app reached it, before this part of the path. */
const siteOf = ({ req }: Request, path: string): string => req.url.slice(0, req.url.indexOf(path));

/**
 * The name goes into the markup as it is, so it depends on the route's pattern, which admits word
 * characters and hyphens. The times are the same for every name.
 */
const timetable = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 120" font-family="sans-serif"><rect width="320" height="120" fill="#e1f0f1"/><text x="20" y="40" font-size="20" fill="#0b5563">${name}</text><text x="20" y="72" font-size="15">08:10 · 10:40 · 13:15</text><text x="20" y="96" font-size="15">15:50 · 18:05 · 19:30</text></svg>`;

/** The editorial content of the operator's web site. */
export function contentServerRoutes(operator: Operator): Hono {
  // Looks up the state on each call instead of keeping the switches, since they may change while
  // the routes are in use.
  const isPublished = (name: keyof PublishedContent) => operator.state.of(publishedContent)[name];
  // The address is cut before the first 'api/', so a request for '/site/api/AppFAQ.aspx' keeps
  // everything up to '/site/'. The part given to siteOf must occur in the route's path: otherwise
  // indexOf gives -1 and just the last character is cut off.
  const editionFor = (c: Request) => new Edition(languageOf(c), siteOf(c, 'api/'), operator.clock.italy());

  return new Hono()
    .get('/api/AppPageContent.aspx', (c) => {
      const pagename = c.req.query('pagename') ?? '';
      const edition = editionFor(c);
      // A page that is unknown and one that is switched off look the same to the app: an empty
      // list, not an error. The name must be checked first, as isPublished accepts known names
      // only.
      const pages =
        isWritten(pagename) && isPublished(pagename) ? [{ pagename, ...PAGES[pagename](edition, edition.say) }] : [];
      return c.json<EditorialContentPage>({ pages, MD5checksum: '' });
    })
    .get('/api/AppSliderContent.aspx', (c) =>
      c.json<SliderContent>(isPublished('home-slider') ? homeSlider(editionFor(c)) : { slides: [] }),
    )
    .get('/api/AppSliderLoyaltyDashboard', (c) =>
      c.json<SliderContent>(isPublished('loyalty-slider') ? loyaltySlider(editionFor(c)) : { slides: [] }),
    )
    .get('/api/communicationBoxes', (c) =>
      c.json<InfoBoxContent>(isPublished('information-boxes') ? informationBoxes(editionFor(c)) : { contents: [] }),
    )
    .get('/api/LoyaltyNotificationContent', (c) =>
      c.json<LoyaltyNotification>(isPublished('loyalty-notification') ? loyaltyNotification(editionFor(c)) : {}),
    )
    .get('/api/getIlMioTirvoStarPage', (c) =>
      c.json<BonusBenefitsPage>(programmePage(toLanguage(c.req.query('culture')), c.req.query('customerLevel') ?? '')),
    )
    .get('/-/media/Files/app/tirvorail/localization/:name{loyalty-benefits_(?:it|en)\\.json}', (c) => {
      // Counted from the end, 'loyalty-benefits_en.json' has 'en' from -7 to -5. The route's
      // pattern lets no other ending through than 'en.json' and 'it.json'.
      const language = toLanguage(c.req.param('name').slice(-7, -5));
      // This path has no 'api/', so the address is cut before the media folder instead.
      return c.json<LoyaltyBenefitsContent>(benefitsOfLevels(language, siteOf(c, '-/media')));
    })
    .get('/api/B2CInvitationCampaign', (c) =>
      c.json<InvitationCampaign>(isPublished('invitation-campaign') ? { invitationCode: 'STAR27' } : {}),
    )
    .get('/api/AppFAQ.aspx', (c) => {
      // Without a search term this is the empty string, which every text includes, so all
      // questions are found.
      const words = (c.req.query('searchterm') ?? '').toLowerCase();
      // The term is looked for as one piece: 'lost ticket' doesn't find a text that says 'ticket
      // lost'. Question and answer are joined, so a match in either is enough.
      const found = faqs(editionFor(c)).filter(({ question, answer }) =>
        `${question} ${answer}`.toLowerCase().includes(words),
      );
      // With the switch off the list is empty whatever the search has found.
      return c.json<FaqResponse>({ faqs: isPublished('faq') ? found : [] });
    })
    .get('/~/media/Files/app/warning-version-config.json', (c) =>
      isPublished('warning-version-config') ? c.json(releaseWarnings(siteOf(c, '~/media'))) : c.notFound(),
    )
    .get('/~/media/servizio-traghetto/:language/app/:name{[\\w-]+\\.svg}', (c) =>
      c.body(timetable(c.req.param('name').replace('.svg', '')), 200, { 'content-type': 'image/svg+xml' }),
    );
}
