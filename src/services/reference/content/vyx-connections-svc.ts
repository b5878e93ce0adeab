import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { LocalDateTime } from '~/models/common/date-helper';
import { findConnectionNote } from '~/models/reference/content/connection-notes';
import type { ConnectionNote, ConnectionsDocument } from '~/models/reference/content/connection-notes';
import { JourneyPlace } from '~/models/reference/journey-enums';
import { VyxConnectionsStorage } from './vyx-storage';
import { VyxStoredSvc } from './vyx-stored-svc';

/** Tells how a journey goes on where it leaves the train for a bus or a boat. */
@Injectable({ providedIn: 'root' })
export class VyxConnectionsSvc extends VyxStoredSvc<ConnectionsDocument> {
  protected readonly storage = inject(VyxConnectionsStorage);
  protected readonly contentIds = { it: ENV.vyx.connections_IT, en: ENV.vyx.connections_EN };

  sync(force = false): Observable<boolean> {
    return this.refresh(force);
  }

  /** The `place` is that of the first station; an empty record when there is nothing to tell. */
  getConnectionDescriptions(
    code: string,
    place: JourneyPlace,
    otherCode: string,
    date: LocalDateTime | null,
  ): ConnectionNote {
    const [departure, arrival] = place === JourneyPlace.Departure ? [code, otherCode] : [otherCode, code];
    return findConnectionNote(this.storage.connections, departure, arrival, date) ?? {};
  }
}
