import type { DevicePictures } from '~/models/api/content-server-messages';

/** The one made for this kind of device; where editors gave only the other, that. */
export const pictureFor = (of: DevicePictures, isTablet: boolean): string | undefined =>
  isTablet ? of.img_tablet_b64 || of.img_smartphone_b64 : of.img_smartphone_b64 || of.img_tablet_b64;
