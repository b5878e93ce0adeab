import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { TextsPipe } from '~/pipes/ui/texts-pipe';

/** How many travellers pay, which infants don't. With the key "BOOKING.PAX" in words: "3 Passengers". */
@Pipe({ name: 'payingPaxCount', pure: false })
export class PayingPaxCountPipe extends TextsPipe implements PipeTransform {
  transform(paxs: Partial<JourneyPaxs> | null | undefined): number;
  transform(paxs: Partial<JourneyPaxs> | null | undefined, key: string): string;
  transform(paxs: Partial<JourneyPaxs> | null | undefined, key?: string): number | string {
    const { adult = 0, young = 0, child = 0, senior = 0 } = paxs ?? {};
    const count = adult + young + child + senior;
    return key ? this.remember([count, key], () => this.texts.oneOrMore(count, '{{VAL}} {{WORD}}', key)) : count;
  }
}
