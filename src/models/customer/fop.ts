import type { FopMessage } from '~/models/api/session-messages';

/** A form of payment that the customer has saved. */
export type Fop = FopMessage;
