import type { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';

/**
 * The operator gives no such ticket, and says so by a number of its own. What a server or a hotspot on the way answers,
 * and a session that could not be renewed, tell nothing of the ticket.
 */
export const isTicketRefused = ({ code }: ErrorApi): boolean =>
  Number(code) > 0 && code !== ErrorCode.InvalidSessionToken;
