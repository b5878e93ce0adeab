import { Injectable, inject } from '@angular/core';
import { ENV } from '~/config/env';
import type { AgentMessage } from '~/models/api/session-messages';
import { Agent } from '~/models/customer/agent';
import type { AuthInfo } from '~/models/customer/auth-info';
import type { Credentials } from '~/models/customer/credentials';
import { StorageKey } from '~/models/device/storage-key';
import { CredentialVault } from '~/services/device/storage/credential-vault';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';

const ANONYMOUS = ENV.credentials.anonymous;

export const DEFAULT_AUTH_INFO: AuthInfo = {
  Agent: null,
  Signature: null,
  Credentials: { username: ANONYMOUS.username },
};

/** The record as it lies on the device. Earlier releases kept the password in it. */
type StoredAuthInfo = Omit<AuthInfo, 'Agent' | 'Credentials'> & {
  Agent: AgentMessage | null;
  Credentials: Partial<Credentials> | null;
};

/**
 * Keeps the session record, and apart from it, in the device's protected store, the customer's password.
 * The anonymous account's password is a setting of the installation and is kept nowhere.
 */
@Injectable({ providedIn: 'root', useFactory: () => new AuthStorage(inject(KeyValueStore), DEFAULT_AUTH_INFO) })
export class AuthStorage extends StoredRecord<AuthInfo> {
  protected readonly LOCAL_KEY = StorageKey.AuthInfo;

  private readonly vault = inject(CredentialVault);
  private account?: Credentials;

  /** The last account that logged in, with its password. */
  get credentials(): Credentials {
    return this.account ?? ANONYMOUS;
  }

  async keepCredentials({ username, password }: Credentials): Promise<void> {
    const { account } = this;
    if (account?.username === username && account.password === password) return;
    this.account = { username, password };
    await this.protect(this.account);
  }

  protected override async read(): Promise<AuthInfo | null> {
    const stored = (await this.storage.get<StoredAuthInfo>(this.LOCAL_KEY)) ?? null;
    if (!stored) return null;
    this.account ??= await this.findAccount(stored);
    return {
      ...stored,
      Agent: stored.Agent && new Agent(stored.Agent),
      Credentials: { username: this.account.username },
    };
  }

  /** A record without a customer is anonymous, whatever name it holds: a logout may have been cut short. */
  private async findAccount({ Agent: customer, Credentials: account }: StoredAuthInfo): Promise<Credentials> {
    if (!customer || !account?.username) return ANONYMOUS;
    const { username, password } = account;
    if (password) {
      await this.protect({ username, password });
      return { username, password };
    }
    const kept = await this.vault.read().catch(() => null);
    // Without its password the customer's login is refused, and the app asks for it.
    return kept?.username === username ? kept : { username, password: '' };
  }

  /** Should the protected store fail, the next launch asks for the password: it is never kept another way. */
  private async protect(account: Credentials): Promise<void> {
    const isAnonymous = account.username === ANONYMOUS.username;
    await (isAnonymous ? this.vault.clear() : this.vault.save(account)).catch(() => undefined);
  }
}
