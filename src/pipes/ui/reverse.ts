import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';

@Pipe({ name: 'reverse' })
export class ReversePipe implements PipeTransform {
  transform<Item>(list: readonly Item[] | null | undefined): Item[] {
    return (list ?? []).toReversed();
  }
}
