import { Injectable, inject } from '@angular/core';
import type { ClassOfServiceNode, ProductClassNode } from '~/models/api/content-records-messages';
import { isSameKind } from '~/models/common/is-same-kind';
import { DataHelper } from '~/models/common/data-helper';
import type { XmlValue } from '~/models/common/xml-reader';
import { StorageKey } from '~/models/device/storage-key';
import { findConnectionNote } from '~/models/reference/content/connection-notes';
import type { ConnectionEntry, ConnectionsDocument } from '~/models/reference/content/connection-notes';
import { asList } from '~/models/reference/content-nodes';
import { fareCellsOf, indexFares, withFareLists } from '~/models/reference/content/fare-grid';
import type { FareCell, FareGridDocument } from '~/models/reference/content/fare-grid';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';
import type { VyxRecord } from './vyx-api-base';

/** A content record as it lies on the device. */
export interface StoredVyxRecord<Document> extends VyxRecord<Document | null> {
  /** The language for which it was fetched. */
  language?: string;
}

const EXAMPLES = { vyxContent: {} };
const NOTHING_YET: StoredVyxRecord<never> = { vyxContent: null, md5: '', lastSync: new Date(1970, 9, 27).getTime() };

@Injectable({ providedIn: 'root', useFactory: () => new VyxFareGridStorage(inject(KeyValueStore), NOTHING_YET) })
export class VyxFareGridStorage extends StoredRecord<StoredVyxRecord<FareGridDocument>> {
  protected readonly LOCAL_KEY = StorageKey.VyxFareGrid;
  protected override readonly examples = EXAMPLES;

  get fares(): FareCell[] {
    return fareCellsOf(this.currentData?.vyxContent);
  }

  get classesOfService(): ClassOfServiceNode[] {
    return asList(this.grid?.classOfServices?.group?.classesOfService?.classOfService);
  }

  get products(): ProductClassNode[] {
    return asList(this.grid?.productClasses?.productClass);
  }

  get datesByChannel(): { maxdateiOS: string; maxdateAndroid: string } | null {
    return this.currentData?.vyxContent?.fareGrids?.DatesbyChannel ?? null;
  }

  prepareToSave(data: string | ArrayLike<number>, isText = false): FareGridDocument {
    return withFareLists(DataHelper.ByteArray2Json<XmlValue>(data, isText)) as FareGridDocument;
  }

  protected override rehearse(): void {
    indexFares(this.fares, []);
    const parts = [
      this.fares.map(({ id }) => id),
      this.classesOfService.map(({ id }) => id),
      this.products.map(({ code }) => code),
    ];
    if (!parts.every((codes) => codes.length > 0 && isSameKind(codes, ['']))) throw new Error('A part is missing');
  }

  private get grid() {
    return this.currentData?.vyxContent?.fareGrids?.grid;
  }
}

@Injectable({ providedIn: 'root', useFactory: () => new VyxConnectionsStorage(inject(KeyValueStore), NOTHING_YET) })
export class VyxConnectionsStorage extends StoredRecord<StoredVyxRecord<ConnectionsDocument>> {
  protected readonly LOCAL_KEY = StorageKey.VyxConnections;
  protected override readonly examples = EXAMPLES;

  get connections(): ConnectionEntry[] {
    return asList(this.currentData?.vyxContent?.root?.TirvoAllianceInfos?.departure);
  }

  protected override rehearse(): void {
    findConnectionNote(this.connections, '', '', null);
  }
}
