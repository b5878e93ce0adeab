/** The pages that the app asks the content server for. */
export enum EditorialPageName {
  MASSIVE_COMMUNICATION_BANNER = 'massive-communication-banner',
  RULES_UPDATE = 'rules-update',
}
