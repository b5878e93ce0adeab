import type { Visibility } from '~/models/api/content-server-messages';

/** The words by which editors restrict an item to some travellers. */
export enum EditorialAudience {
  Guest = 'anonymous',
  /** Every customer. */
  LoyaltyAll = 'loyalty',
}

/** Chooses what the content server sends for the traveller who reads it. */
export const EditorialFilter = {
  /** The items for everybody and those for the audience. What is for every customer is also for those of one level. */
  GetContentsByFilterLevel<Item extends Pick<Visibility, 'restrictions'>>(
    items: readonly Item[] | null | undefined,
    audience: EditorialAudience,
  ): Item[] {
    const words: string[] =
      audience === EditorialAudience.Guest ? [audience] : [EditorialAudience.LoyaltyAll, audience];
    return (items ?? []).filter(
      ({ restrictions }) => !restrictions?.length || restrictions.some((word) => words.includes(word.toLowerCase())),
    );
  },
};
