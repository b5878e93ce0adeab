import { Component } from '@angular/core';
import { of } from 'rxjs';
import { InformativeBoxesComponent } from '~/components/editorial/informative-boxes/informative-boxes';
import { SlideshowComponent } from '~/components/editorial/slideshow/slideshow';
import type { InfoBoxContent, SliderContent } from '~/models/api/content-server-messages';
import { SlideshowContext } from '~/models/editorial/slideshow-context';
import { EditorialSvc } from '~/services/editorial/editorial-svc';

const HILLS = './assets/img/slider-home-smartphone.jpg';
const STATION = './assets/img/promotion-crm-smartphone.jpg';

const slides: SliderContent = {
  speed: 8000,
  slides: [HILLS, STATION, HILLS].map((img_smartphone_b64, index) => ({
    img_smartphone_b64,
    img_tablet_b64: img_smartphone_b64,
    deeplink_type: 'home',
    deeplink_name: `Offer ${index + 1}`,
  })),
};

const always = { showFrom: '01/01/2020', showTo: '31/12/2099', restrictions: [], deeplink_type: 'home' };

const boxes: InfoBoxContent = {
  contents: [
    { ...always, img: HILLS, type: 'Offer', title: 'Weekend', text_a: '-30%', text_b: 'Saturday and Sunday' },
    { ...always, img: STATION, title: 'Lounge', text_b: 'Wait in comfort' },
    { ...always, title: 'Night trains', text_b: 'A box without a picture, and with <b>markup</b>' },
    { ...always, img: HILLS, title: 'Your points', text_b: 'See the rewards' },
  ],
};

/** What the operator shows on Home. */
@Component({
  selector: 'gallery-home',
  imports: [InformativeBoxesComponent, SlideshowComponent],
  providers: [
    {
      provide: EditorialSvc,
      useValue: {
        getHomeSliderContent: () => of(slides),
        getPartnersSliderContent: () => of({ slides: slides.slides.slice(0, 1) }),
        getSitecoreInfoBoxSliderContent: () => of(boxes),
      },
    },
  ],
  template: `
    <h2 class="tv-section-title">The operator's pictures</h2>
    <slideshow />
    <slideshow [context]="contexts.Partners" />
    <informative-boxes />
  `,
})
export class GalleryHome {
  protected readonly contexts = SlideshowContext;
}
