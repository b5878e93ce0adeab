import type {
  InvoiceProfileMessage,
  LoyaltyTransaction,
  RetrieveCustomerAnswer,
} from '../../src/models/api/customer-messages';
import type { AgentMessage, ContactMessage } from '../../src/models/api/session-messages';
import { State } from './state';

/** What the operator keeps about a customer beyond the record that a login sends. */
export interface CustomerFile {
  record: RetrieveCustomerAnswer;
  contacts: readonly ContactMessage[];
  invoiceProfiles: readonly InvoiceProfileMessage[];
  /** Newest first. */
  movements: readonly LoyaltyTransaction[];
}

/** Somebody who can log in. Services change the customer's record when points, credit or cards change. */
export class Account {
  readonly state = new State();

  constructor(
    public username: string,
    public password: string,
    readonly description: string,
    /** Null for the anonymous account. */
    readonly agent: AgentMessage | null,
    readonly file: CustomerFile = { record: {}, contacts: [], invoiceProfiles: [], movements: [] },
  ) {}
}
