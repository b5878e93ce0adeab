// STUB
export enum SlideshowContext {
  SitecorePromo = 'sitecore-promo',
  Partners = 'partners',
}
