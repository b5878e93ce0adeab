import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';

/** No amount stays none, so that it isn't shown as 0. */
@Pipe({ name: 'abs' })
export class AbsPipe implements PipeTransform {
  transform<None extends null | undefined = never>(value: number | None): number | None {
    return value == null ? value : Math.abs(value);
  }
}
