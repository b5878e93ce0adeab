import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import { DateHelper } from '~/models/common/date-helper';
import { TextsPipe } from './texts-pipe';

function read(value: Date | string | number): Date | null {
  if (typeof value !== 'string') return new Date(value);
  if (value.startsWith('/Date(')) return DateHelper.JsonToDate(value);
  // Without a time, a date would be read as midnight in Greenwich.
  return new Date(/^\d{4}-\d\d-\d\d$/.test(value) ? `${value}T00:00` : value);
}

/** A date, its text or its time stamp, in a pattern such as "ddd DD MMM". */
@Pipe({ name: 'dateFormat', pure: false })
export class DateFormatPipe extends TextsPipe implements PipeTransform {
  transform(value: Date | string | number | null | undefined, format = 'DD/MM/YYYY', inItalyTz = false): string {
    return this.remember([value, format, inItalyTz], () => {
      const date = value ? read(value) : null;
      return DateHelper.DateToFormat(date && inItalyTz ? DateHelper.maintainItalyHHmmssInLocal(date) : date, format);
    });
  }
}
