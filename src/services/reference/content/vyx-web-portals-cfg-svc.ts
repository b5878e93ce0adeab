import { Injectable, inject } from '@angular/core';
import { ENV } from '~/config/env';
import { DateHelper } from '~/models/common/date-helper';
import type { LocalDateTime } from '~/models/common/date-helper';
import { isSameCode } from '~/models/common/is-same-code';
import { asList } from '~/models/reference/content-nodes';
import type { Station } from '~/models/reference/station';
import { isFeatureOn, isRefundedToCreditCard } from '~/models/reference/content/web-portals-config';
import type { FeatureSwitch, UberConfig, WebPortalsDocument } from '~/models/reference/content/web-portals-config';
import { StationsStorage } from '~/services/reference/stations-storage';
import { SETTINGS_XML, VyxMemorySvc } from './vyx-memory-svc';

/** Settings that the operator changes without a release. They arrive after the boot: until then everything is off. */
@Injectable({ providedIn: 'root' })
export class VyxWebPortalsCfgSvc extends VyxMemorySvc<WebPortalsDocument> {
  protected readonly contentId = ENV.vyx.wepPortalsConfig;
  protected override readonly xmlOptions = SETTINGS_XML;
  private readonly stationsStorage = inject(StationsStorage);

  override get vyxContent(): WebPortalsDocument {
    return super.vyxContent ?? {};
  }

  /** As "YYYYMMDD". */
  get lastDateWithRefundCCDisabled(): string {
    return this.config?.DisableRefundCC?.Date ?? '19701027';
  }

  /** Takes the date on which the ticket was made. */
  isRefundableWithCreditCard(created: LocalDateTime | null | undefined): boolean {
    return isRefundedToCreditCard(created, this.lastDateWithRefundCCDisabled);
  }

  get uberConfig(): UberConfig | null {
    return this.config?.Uber ?? null;
  }

  /** Minutes before the departure and after the arrival. */
  get uberTimeOffset(): { dropOffOffset: number; pickupOffset: number } {
    return {
      dropOffOffset: Number(this.uberConfig?.DropOffFormattedTimeOffset ?? 0),
      pickupOffset: Number(this.uberConfig?.PickupFormattedTimeOffset ?? 0),
    };
  }

  /** Hours: rides further ahead are booked instead of called. */
  get uberExperienceModeThreshold(): number {
    return Number(this.uberConfig?.ExperienceModeSwitchingThreshold ?? 0);
  }

  /** Those of the stations where the taxi partner drives, under the partner's names. */
  stationAvailableForUber(codes: readonly string[]): Station[] {
    return asList(this.uberConfig?.ServiceStations?.ServiceStation)
      .filter(({ code }) => codes.includes(code))
      .flatMap(({ code, name }) => {
        const station = this.stationsStorage.findStationByCode(code);
        return station ? [{ ...station, name }] : [];
      });
  }

  /** Whether loyalty points buy travel packs. */
  get isProductCarnetLoyaltyRetrievable(): boolean {
    return this.config?.RetrieveProductCarnetLoyalty ?? false;
  }

  get featuresOnOff(): FeatureSwitch[] {
    return asList(this.config?.FeatureOnOff);
  }

  /** Whether a traveller may be offered several seats along the way when no single one is free to the end. */
  get isSnakeModeEnabled(): boolean {
    const feature = this.featuresOnOff.find(({ id }) => isSameCode(id, 'snake'));
    return !!feature && isFeatureOn(feature, DateHelper.NowInItaly());
  }

  private get config(): WebPortalsDocument['WebPortalsConfig'] {
    return this.vyxContent.WebPortalsConfig;
  }
}
