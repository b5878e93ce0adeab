import { AppGlobals } from '~/config/app-globals';

/** The app has two editions: one for all travellers, and one for those whose firm pays. */
export const isCorporateEdition = (): boolean => AppGlobals.DOMAIN.toUpperCase() === 'EXT';
