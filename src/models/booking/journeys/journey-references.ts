import type { FareGridLookup } from '~/models/booking/fares/fare-filters';
import type { LocalDateTime } from '~/models/common/date-helper';
import type { ConnectionNote } from '~/models/reference/content/connection-notes';
import type { JourneyPlace } from '~/models/reference/journey-enums';
import type { Station } from '~/models/reference/station';

/** What the operator publishes about stations, fares and connections, as far as a journey needs it. */
export interface JourneyReferences {
  readonly fareGrid: FareGridLookup;
  findStation(code: string): Station | undefined;
  /** The place is that of the first station; an empty note when there is nothing to tell. */
  findConnectionNote(code: string, place: JourneyPlace, otherCode: string, date: LocalDateTime): ConnectionNote;
}
