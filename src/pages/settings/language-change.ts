import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin } from 'rxjs';
import type { Language } from '~/config/language';
import { DateHelper } from '~/models/common/date-helper';
import type { Place } from '~/models/reference/place';
import { isStation } from '~/models/reference/place';
import { PushManager } from '~/services/analytics/push/push-manager';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import type { StoredRecord } from '~/services/device/storage/stored-record';
import { StationSvc } from '~/services/reference/station-svc';
import { StationsStorage } from '~/services/reference/stations-storage';
import { VyxConnectionsSvc } from '~/services/reference/content/vyx-connections-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { VyxConnectionsStorage, VyxFareGridStorage } from '~/services/reference/content/vyx-storage';
import { UpdateRoute } from '~/store/booking/booking-actions';
import { storeRoute } from '~/store/booking/booking-selectors';
import { ProductShopUpdateRoute } from '~/store/shop/shop-actions';
import { storeProductShopRoute } from '~/store/shop/shop-selectors';

const CACHED_TEXTS = [
  CacheKey.MassiveCommunication,
  CacheKey.LoyaltyCommunication,
  CacheKey.LoyaltyBenefits,
  CacheKey.LoyaltyRewardsConfig,
];

/** The way back for a record. In memory it always succeeds, which is what the traveller sees. */
function wayBack<T extends object>(record: StoredRecord<T>): () => Promise<void> {
  const before = record.currentData;
  return async () => {
    if (before && record.currentData !== before) await record.merge(before).catch(() => undefined);
  };
}

/** Puts the whole app into another language: its own texts, and what the operator says in that language. */
@Injectable({ providedIn: 'root' })
export class LanguageChange {
  private readonly settings = inject(SettingsSvc);
  private readonly cacheSvc = inject(CacheSvc);
  private readonly stationSvc = inject(StationSvc);
  private readonly fareGridsSvc = inject(VyxFareGridsSvc);
  private readonly connectionsSvc = inject(VyxConnectionsSvc);
  private readonly stationsStorage = inject(StationsStorage);
  private readonly fareGridStorage = inject(VyxFareGridStorage);
  private readonly connectionsStorage = inject(VyxConnectionsStorage);
  private readonly translate = inject(TranslateService);
  private readonly pushManager = inject(PushManager);
  private readonly store = inject<Store<object>>(Store);

  /** Gives false when it failed: then everything speaks the language of before. */
  async apply(language: Language): Promise<boolean> {
    const waysBack = [
      wayBack(this.settings),
      wayBack(this.stationsStorage),
      wayBack(this.fareGridStorage),
      wayBack(this.connectionsStorage),
    ];
    try {
      // The operator is asked in the language that the settings name.
      await this.settings.merge({ language });
      this.cacheSvc.invalidate(CACHED_TEXTS);
      await firstValueFrom(this.syncReferenceData());
      await firstValueFrom(this.translate.use(language));
    } catch {
      await Promise.all(waysBack.map((goBack) => goBack()));
      // The names of the travel classes are read from the fare grid.
      await this.fareGridsSvc.setupStorage().catch(() => undefined);
      return false;
    }
    DateHelper.setLocale(language);
    this.renameChosenPlaces();
    this.pushManager.onEventChange('language');
    return true;
  }

  private renameChosenPlaces(): void {
    const renamed = <P extends Place>(place: P | null): P | null => {
      if (!place) return null;
      const found = isStation(place)
        ? this.stationSvc.findByCode(place.code)
        : this.stationsStorage.findCityByCode(place.stationCode);
      return (found as P | undefined) ?? place;
    };
    const route = this.store.selectSignal(storeRoute)();
    const shopRoute = this.store.selectSignal(storeProductShopRoute)();
    this.store.dispatch(UpdateRoute({ dep: renamed(route.dep), arr: renamed(route.arr) }));
    this.store.dispatch(ProductShopUpdateRoute({ dep: renamed(shopRoute.dep), arr: renamed(shopRoute.arr) }));
  }

  private syncReferenceData() {
    return forkJoin([this.stationSvc.sync(true), this.fareGridsSvc.sync(true), this.connectionsSvc.sync(true)]);
  }
}
