import type { EditorialContent } from '~/models/api/content-server-messages';

/** A ticket or another prize that is bought with points. */
export interface LoyaltyReward extends EditorialContent {
  /** Not a number where the editors wrote none. */
  points: number;
  labelCTA: string | undefined;
}
