import { signal } from '@angular/core';
import { map, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { XmlOptions } from '~/models/common/xml-reader';
import { VyxApiBase } from './vyx-api-base';
import type { VyxRecord } from './vyx-api-base';

/** Attributes beside the children, and real booleans: for documents that are settings rather than texts. */
export const SETTINGS_XML: XmlOptions = { mergeAttributes: true, booleans: true };

/** A content record that is fetched at every launch and kept in memory only. */
export abstract class VyxMemorySvc<Document> extends VyxApiBase<Document> {
  protected abstract readonly contentId: number;
  private readonly record = signal<VyxRecord<Document> | null>(null);

  /** The last document that could be read. */
  get vyxContent(): Document | null {
    return this.record()?.vyxContent ?? null;
  }

  /** When it came, in milliseconds since 1970. */
  protected get lastSync(): number | null {
    return this.record()?.lastSync ?? null;
  }

  /** Fetches the document; emits once. */
  sync(): Observable<true> {
    return this.fetch(this.contentId).pipe(
      switchMap((answer) => this.readRecord(answer)),
      map((record) => {
        this.record.set(record);
        return true;
      }),
    );
  }
}
