/*
 * Turns the accounts passed in into named lists of faults, each aimed at the Login request of a
 * boot. That request then gets a warning about the release, a refusal of it, a page with status
 * 403 in place of an answer, or refused credentials. The last list holds one fault for each
 * account with an agent, matched by its username.
 */
import { ErrorCode } from '../../src/models/api/error-code';
import type { Account } from '../frame/account';
import type { Fault } from '../frame/faults';

const BLOCK_PAGE = `<html><head><title>Access Denied</title></head><body>
<h1>Access Denied</h1>
You don't have permission to access this server.<p>
Reference&#32;&#35;18&#46;abc123
</body></html>`;

/** The ways in which a boot can go wrong, as ready-made faults. */
export const bootScenarios = (accounts: readonly Account[]) =>
  ({
    releaseOutdated: [{ at: 'Login', warning: { code: ErrorCode.CheckVersionWarning } }],
    releaseRefused: [{ at: 'Login', answer: { code: ErrorCode.CheckVersionError } }],
    addressBlocked: [{ at: 'Login', answer: { status: 403, body: BLOCK_PAGE } }],
    /** Only the anonymous account still gets in. */
    customersRefused: accounts
      .filter(({ agent }) => agent)
      .map(({ username }) => ({
        at: 'Login',
        where: { Login: { Username: username } },
        answer: { code: ErrorCode.AuthenticationFailedWithCredentials },
      })),
  }) satisfies Record<string, readonly Fault[]>;

/**
 * The names come from the object's own keys: "satisfies" checks the faults but keeps the keys,
 * where a plain Record annotation would widen them to string.
 */
export type BootScenario = keyof ReturnType<typeof bootScenarios>;
