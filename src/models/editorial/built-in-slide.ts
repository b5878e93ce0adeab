import type { SliderSlide } from '~/models/api/content-server-messages';

/** What a slideshow shows until the operator's pictures come, and when there are none. */
export const BUILT_IN_SLIDE: SliderSlide = {
  img_smartphone_b64: './assets/img/slider-home-smartphone.jpg',
  img_tablet_b64: './assets/img/slider-home-tablet.jpg',
};
