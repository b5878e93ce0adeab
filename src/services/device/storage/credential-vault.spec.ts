/*
 * Saves and reads credentials through vaults that share one browser storage, then searches that
 * storage for what must not be readable there. The cases are a restart, a logout right behind a
 * login, and a browser without encryption.
 */
import { TestBed } from '@angular/core/testing';
import { inspect } from 'node:util';
import { CredentialVault } from './credential-vault';
import { KeyValueStore } from './key-value-store';

const credentials = { username: 'ada@example.com', password: 'Secret-Phrase-7' };

/** A vault as the next launch makes it. */
const newVault = () => {
  // The new injector makes a new KeyValueStore as well, so nothing can come from the memory of the
  // old one.
  TestBed.resetTestingModule();
  return TestBed.inject(CredentialVault);
};

async function everythingStored(): Promise<string> {
  const store = TestBed.inject(KeyValueStore);
  const values = await Promise.all((await store.keys()).map((key) => store.get<Record<string, unknown>>(key)));
  // inspect shows buffers as hexadecimal bytes, in which a readable password would go unnoticed;
  // as text it is found.
  const bytes = values
    .flatMap((value) => Object.values(value ?? {}))
    .filter((field) => field instanceof ArrayBuffer || ArrayBuffer.isView(field))
    .map((field) => Buffer.from(field as ArrayBuffer).toString('latin1'));
  return inspect(values, { depth: null }) + bytes.join();
}

describe('CredentialVault', () => {
  it('gives the credentials back after a restart and leaves no readable password behind', async () => {
    await newVault().save(credentials);
    expect(await newVault().read()).toEqual(credentials);

    const store = await everythingStored();
    expect(store).toContain('CryptoKey');
    expect(store).not.toMatch(/Secret|ada@/);
    const [key] = await TestBed.inject(KeyValueStore).keys();
    const sealed = await TestBed.inject(KeyValueStore).get<{ key: CryptoKey }>(key);
    await expect(crypto.subtle.exportKey('raw', sealed!.key)).rejects.toThrow();
  });

  it('is empty when it is cleared right after a save', async () => {
    const vault = newVault();
    // Both are issued before either has ended: the vault's queue must let the removal run last.
    await Promise.all([vault.save(credentials), vault.clear()]);
    expect(await vault.read()).toBeNull();
    expect(await newVault().read()).toBeNull();
  });

  it('stores nothing where the browser cannot encrypt', async () => {
    // The vault chooses its place when it is made, so the stub has to come before it.
    vi.stubGlobal('crypto', {});
    const vault = newVault();
    await vault.save(credentials);
    expect(await vault.read()).toEqual(credentials);
    expect(await TestBed.inject(KeyValueStore).keys()).toEqual([]);
    expect(await newVault().read()).toBeNull();
  });
});
