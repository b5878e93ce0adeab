import { Component } from '@angular/core';
import { EditorialEntry } from '~/components/editorial/sections/editorial-entry';
import { EditorialFold } from '~/components/editorial/sections/editorial-fold';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { EditorialTop } from '~/components/editorial/sections/editorial-top';
import type { EditorialPage } from '~/models/api/content-server-messages';

const drawing =
  'data:image/svg+xml,' +
  encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 200"><path fill="#d9e6e3" d="M0 0h300v200H0z"/><circle cx="220" cy="70" r="28" fill="#ffb077"/><path fill="#0b5563" d="M0 140q80-60 160-20t140-20v100H0z"/></svg>',
  );

/** The pieces of pages that show the operator's content; the page itself is an `editorial-frame`. */
@Component({
  selector: 'gallery-editorials',
  imports: [EditorialEntry, EditorialFold, EditorialMarkup, EditorialTop],
  template: `
    <h2 class="tv-section-title">The operator's content</h2>
    <editorial-top [page]="page" />
    <editorial-entry card [of]="page.contents[0]" />
    <editorial-fold heading="There and back in a day"><editorial-markup [html]="offer" /></editorial-fold>
  `,
})
export class GalleryEditorials {
  protected readonly offer = `<img src="${drawing}" alt=""><p>The way back costs <b>half</b> on the same day.</p><ul><li>From Monday to Friday</li><li>In Kelvra and Ombrisk</li></ul>`;
  protected readonly page: EditorialPage = {
    title: 'Timetables of our trains',
    img_smartphone_b64: drawing,
    img_tablet_b64: drawing,
    contents: [
      { title: 'Roma – Napoli', description: '38 trains a day, the first at 06:05', deeplink_name: 'See the trains' },
      { title: 'Milano – Venezia', description: 'With a stop in Verona', deeplink_name: 'See the trains' },
      { title: 'Torino – Salerno', description: 'Through the whole country without a change' },
      { title: 'Bologna – Bari', description: 'Eight trains a day' },
    ].map((item) => ({ ...item, deeplink_type: item.deeplink_name && 'home' })),
  };
}
