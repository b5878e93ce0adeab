import { inject, Injectable } from '@angular/core';
import type { Credentials } from '~/models/customer/credentials';
import { StorageKey } from '~/models/device/storage-key';
import { Platform } from '../platform';
import { KeyValueStore } from './key-value-store';
import { NativePlugins } from '~/services/device/native-plugins';
import { TaskQueue } from '~/models/common/task-queue';

/** Where a secret text is kept; an absent one reads as empty. */
interface SecretPlace {
  read(): Promise<string>;
  write(text: string): Promise<void>;
}

/**
 * Keeps the customer's user name and password, always together and never readable in any storage. A phone has a
 * protected store for it; a browser keeps them encrypted, or, on an insecure address, only until the page is closed.
 */
@Injectable({ providedIn: 'root' })
export class CredentialVault {
  // A browser that pretends to be a phone keeps its own way: the pretended phone would show the password in its list.
  private readonly place = inject(Platform).is('capacitor')
    ? phonePlace(inject(NativePlugins))
    : globalThis.crypto?.subtle
      ? encryptedPlace(inject(KeyValueStore))
      : memoryPlace();
  /** Encrypting takes a moment: without turns, a logout could be overtaken by the login before it. */
  private readonly turns = new TaskQueue();

  save(credentials: Credentials): Promise<void> {
    return this.turns.add(() => this.place.write(JSON.stringify(credentials)));
  }

  async read(): Promise<Credentials | null> {
    const text = await this.turns.add(() => this.place.read());
    return text ? (JSON.parse(text) as Credentials) : null;
  }

  clear(): Promise<void> {
    return this.turns.add(() => this.place.write(''));
  }
}

function phonePlace(native: NativePlugins): SecretPlace {
  const key = 'credentials';
  return {
    // The plugin also fails for a key that was never written.
    read: () =>
      native.call<{ value: string }>('SecureStoragePlugin', 'get', { key }).then(
        ({ value }) => value,
        () => '',
      ),
    write: (value) => native.call('SecureStoragePlugin', 'set', { key, value }),
  };
}

interface Sealed {
  /** The browser uses it, but gives it out to nobody. */
  key: CryptoKey;
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

function encryptedPlace(storage: KeyValueStore): SecretPlace {
  const name = 'AES-GCM';
  return {
    async read() {
      const sealed = await storage.get<Sealed>(StorageKey.Vault);
      if (!sealed) return '';
      const { key, iv, data } = sealed;
      try {
        return new TextDecoder().decode(await crypto.subtle.decrypt({ name, iv }, key, data));
      } catch {
        // The browser no longer has the key, as after a move to a new phone: the customer logs in again.
        return '';
      }
    },
    async write(text) {
      if (!text) return storage.remove(StorageKey.Vault);
      const key = await crypto.subtle.generateKey({ name, length: 256 }, false, ['encrypt', 'decrypt']);
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = await crypto.subtle.encrypt({ name, iv }, key, new TextEncoder().encode(text));
      await storage.set(StorageKey.Vault, { key, iv, data } satisfies Sealed);
    },
  };
}

function memoryPlace(): SecretPlace {
  let secret = '';
  return {
    read: () => Promise.resolve(secret),
    write: (text) => {
      secret = text;
      return Promise.resolve();
    },
  };
}
