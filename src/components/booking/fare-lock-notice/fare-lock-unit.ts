import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { TextsPipe } from '~/pipes/ui/texts-pipe';

/** The word after the time that is left of a price lock: "hour", "days". */
@Pipe({ name: 'fareLockUnit', pure: false })
export class FareLockUnitPipe extends TextsPipe implements PipeTransform {
  transform({ holdUntilExposed, asDays }: Pick<FareLockChoice, 'holdUntilExposed' | 'asDays'>): string {
    return this.remember([holdUntilExposed, asDays], () =>
      this.texts.oneOrMore(holdUntilExposed, '{{WORD}}', asDays ? 'UNITS.DAY' : 'UNITS.HOUR'),
    );
  }
}
