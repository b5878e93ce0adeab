import { inject, Injectable } from '@angular/core';
import type { Journey } from '~/models/api/booking-records';
import type { MarketConnection, StationConfig } from '~/models/api/stations-messages';
import { StorageKey } from '~/models/device/storage-key';
import { isSameCode } from '~/models/common/is-same-code';
import { isSameKind } from '~/models/common/is-same-kind';
import { MarketFlow } from '~/models/reference/journey-enums';
import { prepareStations } from '~/models/reference/prepare-stations';
import type { City, PrefType, Station } from '~/models/reference/station';
import { StationClass } from '~/models/reference/station';
import { connectionsOf, stationsOf } from '~/models/reference/station-markets';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';
import { PrefStorage } from './pref-storage';

export interface StationsRecord {
  readonly stations: StationConfig | null;
  /** The operator's checksum of the list, in the language in which it was fetched. */
  readonly md5: string;
  /** When the operator last answered, in ms. */
  readonly lastSync: number;
}

const NEVER_FETCHED: StationsRecord = { stations: null, md5: '', lastSync: new Date(1970, 9, 27).getTime() };

/** The operator's list of stations, and every look-up in it. Read in a `computed` or a template, it is followed. */
@Injectable({
  providedIn: 'root',
  useFactory: () => new StationsStorage(inject(KeyValueStore), NEVER_FETCHED),
})
export class StationsStorage extends StoredRecord<StationsRecord> {
  protected readonly LOCAL_KEY = StorageKey.Stations;
  protected override readonly examples = { stations: { XmlStationInfo: { station: [{ code: '', name: '' }] } } };

  private readonly prefStorage = inject(PrefStorage);

  /** Of the list on the device; empty without one. */
  get checksum(): string {
    return (this.stationsNode && this.current()?.md5) ?? '';
  }

  get stationsNode(): StationConfig | null {
    return this.current()?.stations ?? null;
  }

  get stationsAll_tirvo(): readonly Station[] {
    return stationsOf(this.stationsNode, MarketFlow.Tirvo);
  }

  get stationsAll_whitelabel(): readonly Station[] {
    return stationsOf(this.stationsNode, MarketFlow.WhiteLabel);
  }

  get cityAll(): readonly City[] {
    return this.stationsNode?.CarnetInfo?.city ?? [];
  }

  get connections(): readonly MarketConnection[] {
    return connectionsOf(this.stationsNode);
  }

  override async load(): Promise<StationsRecord> {
    const record = await super.load();
    await this.prefStorage.load();
    return record;
  }

  prepareToSave(list: StationConfig): StationConfig {
    return prepareStations(list, (code) => this.prefStorage.findByCode(code)?.preferred);
  }

  /** The views that list the station follow at once, whatever becomes of the write. */
  async updatePreferred({ code, stationClass }: Station, preferred: PrefType): Promise<void> {
    const node = this.stationsNode;
    const market = stationClass === StationClass.WHITELABEL ? 'WhiteLabelStations' : 'XmlStationInfo';
    const stations = node?.[market]?.station ?? [];
    const index = stations.findIndex((station) => isSameCode(station.code, code));
    if (!node || index < 0) return;
    const station = stations.with(index, { ...stations[index], preferred });
    await Promise.all([
      this.setValue('stations', { ...node, [market]: { station } }),
      this.prefStorage.updateItem(code, preferred),
    ]);
  }

  /** Finds stations of the operator's own network only. */
  findStationByCode(code: string): Station | undefined {
    return this.stationsAll_tirvo.find((station) => isSameCode(station.code, code));
  }

  findCityByCode(code: string): City | undefined {
    return this.cityAll.find(({ stationCode }) => isSameCode(stationCode, code));
  }

  findCityByName(name: string): City | undefined {
    return this.cityAll.find(({ cityName }) => cityName.toLowerCase() === name.toLowerCase());
  }

  findStationByCityName(name: string): Station | null {
    const city = this.findCityByName(name);
    return (city && this.findStationByCode(city.stationCode)) ?? null;
  }

  protected override rehearse(): void {
    const isWhole =
      this.stationsNode?.XmlStationInfo.station.length !== 0 &&
      isSameKind(this.stationsAll_whitelabel, [{ code: '', name: '' }]) &&
      isSameKind(this.cityAll, [{ stationCode: '', cityName: '' }]) &&
      this.connections.every(
        ({ departureStation, arrivalStation }) => departureStation && arrivalStation.every(Boolean),
      );
    if (!isWhole) throw new Error('A part of the list is damaged');
  }

  /** Whether the whole journey runs on the operator's own network. */
  checkStationsInJourney({ Segments }: Pick<Journey, 'Segments'>): boolean {
    return Segments.every(
      ({ DepartureStation, ArrivalStation }) =>
        this.findStationByCode(DepartureStation) && this.findStationByCode(ArrivalStation),
    );
  }
}
