import { Injectable, inject } from '@angular/core';
import { catchError, defer, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { AssetSearchRequest, AssetStatus } from '~/models/shop/asset-search-request';
import type { Carnet } from '~/models/shop/carnet';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { CarnetReducers } from './carnet-reducers';
import { ProductSvc } from './product-svc';

const DEFAULT_MAX_AGE_MSEC = 10_000;

/** Fetches the customer's packs of trips. Failures come as values. */
@Injectable({ providedIn: 'root' })
export class CarnetFlow {
  private readonly productSvc = inject(ProductSvc);
  private readonly cache = inject(CacheSvc);
  private readonly carnetReducers = inject(CarnetReducers);

  /** Screens that open one after the other share an answer. */
  loadByRemote_active(
    useCache = true,
    { maxAge }: { maxAge?: number } = { maxAge: DEFAULT_MAX_AGE_MSEC },
  ): Observable<readonly Carnet[] | ErrorApi> {
    return defer(() => {
      const answer = this.productSvc.retrieveProductAssetsRealTime(this.createRequest());
      return useCache ? this.cache.get(CacheKey.Carnet, answer, maxAge) : answer;
    }).pipe(
      catchError((failure: unknown) => of(this.productSvc.httpErrorMapping(failure))),
      map((answer) => {
        if (!(answer instanceof ErrorApi)) return this.carnetReducers.reduceCarnetList(answer).active;
        this.cache.invalidate([CacheKey.Carnet]);
        return answer;
      }),
    );
  }

  loadByRemote_expired(): Observable<readonly Carnet[] | ErrorApi> {
    return defer(() => this.productSvc.retrieveProductAssets(this.createRequest(AssetStatus.Inactive))).pipe(
      map((answer) => (answer instanceof ErrorApi ? answer : this.carnetReducers.reduceCarnetList(answer).inactive)),
    );
  }

  private createRequest(status?: AssetStatus): AssetSearchRequest {
    return new AssetSearchRequest().create(this.productSvc.auth.currentInfo.Agent, status);
  }
}
