import type { EditorialContent } from '~/models/api/content-server-messages';

/** What the page about one item of the operator's content is opened with. */
export interface ContentDetailParams {
  readonly content?: EditorialContent;
  readonly isTablet?: boolean;
  /** Whether an action for travellers without an account is hidden from customers. */
  readonly applyCTAVisibilityRule?: boolean;
  readonly isAnonymous?: boolean;
}

/** Customers are not asked to sign up; whatever else the item leads to is for them too. */
export const contentDetailFor = (
  content: EditorialContent,
  reader: Pick<ContentDetailParams, 'isTablet' | 'isAnonymous'>,
): ContentDetailParams => ({
  content,
  ...reader,
  applyCTAVisibilityRule: content.deeplink_type?.includes('customer-upsert') ?? false,
});
