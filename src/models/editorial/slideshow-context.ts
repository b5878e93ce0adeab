/** Where the pictures of a slideshow come from. */
export enum SlideshowContext {
  Home = 'home',
  Partners = 'partners',
  SitecorePromo = 'sitecore-promo',
  CarnetShop = 'carnet-shop',
  CarnetBusinessShop = 'carnet-business-shop',
}
