import type { ByLanguage, Language } from '../../src/config/language';
import type { EditorialPage } from '../../src/models/api/content-server-messages';

interface Slide {
  /** A drawing in the site's folder of slides, which has one for each language. */
  readonly picture: string;
  readonly name: ByLanguage;
  /** A place in the app. */
  readonly leadsTo?: string;
}

const CARNET: Slide = {
  picture: 'carnet',
  name: { it: 'Dieci viaggi, un solo Carnet', en: 'Ten trips, one Travel Pack' },
};
const POINTS: Slide = {
  picture: 'points',
  name: { it: 'Parti gratis con i tuoi punti', en: 'Travel free with your points' },
  leadsTo: 'booking-search-lyp',
};

const SLIDESHOWS: Readonly<Record<string, readonly Slide[]>> = {
  'carnet-shop-slideshow': [CARNET, POINTS],
  'carnet-business-slideshow': [CARNET],
};

/** The pages of the web site that are nothing but slides. The pictures need the site's own address. */
export function slideshowPage(pagename: string, language: Language, site: string): EditorialPage | undefined {
  const contents = SLIDESHOWS[pagename]?.map(({ picture, name, leadsTo }) => {
    const address = `${site}slides/${picture}-${language}.svg`;
    return {
      img_smartphone_b64: address,
      img_tablet_b64: address,
      deeplink_type: leadsTo,
      deeplink_name: name[language],
    };
  });
  return contents && { pagename, contents };
}
