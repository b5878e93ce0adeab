import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { TextsPipe } from '~/pipes/ui/texts-pipe';

/** "2 Adults, 1 Child", or "2 adt, 1 chd" with the form "short". Pets are not counted. */
@Pipe({ name: 'paxTypesSummary', pure: false })
export class PaxTypesSummaryPipe extends TextsPipe implements PipeTransform {
  transform(paxs: Partial<JourneyPaxs> | null | undefined, form?: string): string {
    return this.remember([paxs, form], () => {
      const counts: [PaxType, number | undefined][] = [
        [PaxType.Adult, paxs?.adult],
        [PaxType.Senior, paxs?.senior],
        [PaxType.Young, paxs?.young],
        [PaxType.Child, paxs?.child],
        [PaxType.Infant, paxs?.infant],
      ];
      return counts
        .map(([type, count]) => this.texts.oneOrMore(count, '{{VAL}} {{WORD}}', `BOOKING.${type}`, form))
        .filter(Boolean)
        .join(', ');
    });
  }
}
