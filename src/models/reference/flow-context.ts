/** What a screen that several flows share is used for. */
export enum FlowContext {
  BOOKING = 'booking',
  /** Sells travel packs between cities, where the others deal with stations. */
  PRODUCT_SHOP = 'product-shop',
  REALTIME = 'realTime',
}
