import { Injectable, inject } from '@angular/core';
import { map, of, switchMap, tap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { VyxContentResponse } from '~/models/api/content-records-messages';
import { ErrorApi } from '~/models/api/error-api';
import { findDrawingId } from '~/models/booking/seats/train-mapping';
import type { TrainMapping } from '~/models/booking/seats/train-mapping';
import { DataHelper } from '~/models/common/data-helper';
import { AssetsSvc } from '~/services/reference/assets-svc';
import { VyxApiBase } from '~/services/reference/content/vyx-api-base';

/** Fetches the drawings of coaches, and keeps them as long as the app runs. */
@Injectable({ providedIn: 'root' })
export class SeatMapVYXSvc extends VyxApiBase<string> {
  private readonly staticResourcesService = inject(AssetsSvc);
  private readonly drawings = new Map<string, string>();
  private mapping: TrainMapping | null = null;

  /** The coach as SVG, from outside: it must be sanitised before it is shown. A failure comes as a value. */
  getCompartmentSVG(equipmentType: string, suffix: string | null, coach: string): Observable<string | ErrorApi> {
    return this.loadMapping().pipe(
      switchMap((mapping) => {
        const id = findDrawingId(mapping, equipmentType, suffix, coach);
        return id === 0
          ? throwError(() => new ErrorApi({ message: 'SVG_CONTENT_ID_INVALID' }))
          : this.loadDrawing(id, coach);
      }),
      this.failureAsValue(),
    );
  }

  protected override read(data: VyxContentResponse['Data']): string {
    const drawing = DataHelper.ByteArray2Xml(data);
    if (!drawing) throw new Error('The drawing is empty');
    return drawing;
  }

  private loadMapping(): Observable<TrainMapping> {
    return this.mapping
      ? of(this.mapping)
      : this.staticResourcesService.getTrainMapping().pipe(tap((mapping) => (this.mapping = mapping)));
  }

  private loadDrawing(id: number, coach: string): Observable<string> {
    const key = `${id}-${coach}`;
    const held = this.drawings.get(key);
    if (held) return of(held);
    return this.fetch(id).pipe(
      switchMap((answer) => this.readRecord(answer)),
      map(({ vyxContent }) => vyxContent),
      tap((drawing) => this.drawings.set(key, drawing)),
    );
  }
}
