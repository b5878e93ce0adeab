import { Hono } from 'hono';
import { Language } from '../../src/config/language';
import { NEXT_PAGES, WEB_PAGES } from '../data/web-pages';
import { htmlPage } from '../frame/html';

const STAND_IN = {
  it: '<p>Questa pagina sta al posto di quella vera: l’operatore è simulato.</p>',
  en: '<p>This page stands in for the real one: the operator is simulated.</p>',
};

const GO_ON = { it: 'Continua', en: 'Continue' };

/** The legal and help pages of one site, whose address ends in "/": in Italian, or in English below "en/". */
export const webSiteRoutes = (site: string): Hono =>
  new Hono().get(`${site}*`, (c) => {
    const [, prefix, page] = /^(?:(it|en)(?:\/|$))?(.*?)(?:\.html)?$/.exec(c.req.path.slice(site.length)) ?? [];
    const language = prefix === 'en' || c.req.query('culture') === 'en-US' ? Language.EN : Language.IT;
    const title = WEB_PAGES[page]?.[language];
    const next = NEXT_PAGES[page];
    const link = next ? `<p><a href="${site}${next}">${GO_ON[language]}</a></p>` : '';
    return title ? c.html(htmlPage(title, STAND_IN[language] + link, language)) : c.notFound();
  });
