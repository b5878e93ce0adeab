import { Injectable } from '@angular/core';
import { defer, finalize, of, tap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';

export enum CacheKey {
  Tickets = 'TICKETS',
  Carnet = 'CARNET',
  /** Followed by the key of a train segment. */
  SeatsAvailabilitySegmentPrefix = 'SeatsAvailabilitySegmentKey_',
  MassiveCommunication = 'MassiveCommunication',
  LoyaltyCommunication = 'LoyaltyCommunication',
  LoyaltyBenefits = 'LoyaltyBenefits',
  LoyaltyRewardsConfig = 'LoyaltyRewardsConfig',
}

const DEFAULT_MAX_AGE_MSEC = 60_000;

const beginsWith = (key: string, prefix: string) => key.toLowerCase().startsWith(prefix.toLowerCase());

/**
 * Keeps answers in memory for a short time. Any value is kept, errors that a source emits as values
 * included: whoever asks for it invalidates those.
 */
@Injectable({ providedIn: 'root' })
export class CacheSvc {
  private readonly entries = new Map<string, { value: unknown; since: number; expiry: number }>();
  /** The requests whose answers may still be kept. */
  private readonly requests = new Set<{ key: string }>();

  /** The value kept under the key while it is fresh, else the source's, which is then kept. */
  get<T>(key: string, source?: Observable<T>, maxAgeMSec?: number): Observable<T> {
    return defer(() => {
      const entry = this.entries.get(key);
      const now = Date.now();
      // From a clock that ran ahead, it would stay for as long as that.
      if (entry && entry.since <= now && now <= entry.expiry) return of(entry.value as T);
      this.entries.delete(key);
      return source
        ? this.request(key, source, maxAgeMSec)
        : throwError(() => `[Cache] Richiesta key ${key} non disponibile in cache`);
    });
  }

  set(key: string, value: unknown, maxAgeMSec?: number): void {
    const since = Date.now();
    this.entries.set(key, { value, since, expiry: since + (maxAgeMSec || DEFAULT_MAX_AGE_MSEC) });
  }

  /** Whether something is kept under the key, or under one that begins so, fresh or not. */
  has(key: string, byPrefix = false): boolean {
    return byPrefix ? [...this.entries.keys()].some((kept) => beginsWith(kept, key)) : this.entries.has(key);
  }

  /**
   * Forgets the given keys, or everything without arguments. A request under way for such a key still
   * answers its caller, but is not kept: it may belong to the customer who has just logged out.
   */
  invalidate(keys: readonly string[] = [], prefixes?: readonly string[]): void {
    const isMeant = (key: string) =>
      keys.length === 0 && !prefixes
        ? true
        : keys.includes(key) || !!prefixes?.some((prefix) => beginsWith(key, prefix));

    for (const key of this.entries.keys()) if (isMeant(key)) this.entries.delete(key);
    for (const request of this.requests) if (isMeant(request.key)) this.requests.delete(request);
  }

  private request<T>(key: string, source: Observable<T>, maxAgeMSec?: number): Observable<T> {
    const request = { key };
    this.requests.add(request);
    return source.pipe(
      tap((value) => {
        if (this.requests.has(request)) this.set(key, value, maxAgeMSec);
      }),
      finalize(() => this.requests.delete(request)),
    );
  }
}
