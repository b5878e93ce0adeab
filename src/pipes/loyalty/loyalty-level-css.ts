import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';

@Pipe({ name: 'loyaltyLevelCss' })
export class LoyaltyLevelCssPipe implements PipeTransform {
  transform(level: string | null | undefined): string {
    return LoyaltyLevelHelper.AsCss(level ?? '');
  }
}
