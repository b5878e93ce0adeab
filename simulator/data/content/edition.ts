import { readFileSync } from 'node:fs';
import type { DateTime } from 'luxon';
import { Language } from '../../../src/config/language';
import type { CallToAction, DevicePictures, EditorialPage } from '../../../src/models/api/content-server-messages';

const DATE_AND_TIME = 'dd/MM/yyyy HH:mm:ss';

/** The path begins at the project's folder, since bundled tests no longer know where this file stood. */
const embed = (path: string): string =>
  `data:image/svg+xml;base64,${readFileSync(`simulator/public/site/${path}.svg`, 'base64')}`;

/** What the web site shows to readers of one language on one day. */
export class Edition {
  constructor(
    readonly language: Language,
    /** The site's address, as the app reached it; ends in "/". */
    private readonly site: string,
    private readonly now: DateTime,
  ) {}

  readonly say = (italian: string, english: string): string => (this.language === Language.EN ? english : italian);

  /** One of the drawings in the site's folder "scenes". Tablets get a wider part of it. */
  scene(name: string): DevicePictures {
    const address = `${this.site}scenes/${name}.svg`;
    return { img_smartphone_b64: address, img_tablet_b64: `${address}#svgView(viewBox(0,65,780,390))` };
  }

  /** The same inside the answer, for the welcome slides: phones get a tall drawing from the folder "welcome". */
  embeddedScene(name: string): DevicePictures {
    return { img_smartphone_b64: embed(`welcome/${name}`), img_tablet_b64: embed(`scenes/${name}`) };
  }

  /** One of the drawings with words, of which the site's folder "slides" has one for each language. */
  slide(name: string): DevicePictures {
    const address = `${this.site}slides/${name}-${this.language}.svg`;
    return { img_smartphone_b64: address, img_tablet_b64: address };
  }

  /** A text that begins with a picture. */
  illustrated(scene: string, text: string): string {
    return `<img src="${this.site}scenes/${scene}.svg" alt="">${text}`;
  }

  /** Leads to a page of the web site. Editors may write more behind its address. */
  web(page: string, more = '', type = 'external'): CallToAction {
    const folder = this.language === Language.EN ? 'en/' : '';
    return { deeplink_type: type, deeplink_params: `${this.site}${folder}${page}.html${more}` };
  }

  /** Leads to the search with both stations filled in. */
  search(from: string, to: string, more = ''): CallToAction {
    return { deeplink_type: 'booking-search', deeplink_params: `dep-stat=${from}&arr-stat=${to}${more}` };
  }

  /** "31 agosto", "31 August": the last day of a month, this one or one to come. */
  endOfMonth(ahead = 0): string {
    return this.now.plus({ months: ahead }).endOf('month').setLocale(this.language).toFormat('d MMMM');
  }

  /** From when to when something is shown, in whole days from today. Without an end the editors forgot it. */
  window(firstDay: number, lastDay?: number): { showFrom: string; showTo: string | undefined } {
    const dayAt = (days: number) => this.now.plus({ days });
    return {
      showFrom: dayAt(firstDay).startOf('day').toFormat(DATE_AND_TIME),
      showTo: lastDay === undefined ? undefined : dayAt(lastDay).endOf('day').toFormat(DATE_AND_TIME),
    };
  }
}

/** One page as the editors wrote it; its name comes from the list of all pages. */
export type Draft = (edition: Edition, say: Edition['say']) => Omit<EditorialPage, 'pagename'>;
