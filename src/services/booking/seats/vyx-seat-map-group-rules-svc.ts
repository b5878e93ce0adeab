import { Injectable } from '@angular/core';
import { defer, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { SeatGroupRuleNode, SeatGroupRulesDocument } from '~/models/api/content-records-messages';
import type { SeatGroupRule } from '~/models/booking/seats/seat-records';
import { GROUP_NOT_MAPPED, SeatGroupClass } from '~/models/booking/seats/seat-vocabulary';
import { isExpired } from '~/models/common/is-expired';
import { asList } from '~/models/reference/content-nodes';
import { SETTINGS_XML, VyxMemorySvc } from '~/services/reference/content/vyx-memory-svc';

const CLASSES: Readonly<Record<string, SeatGroupClass>> = {
  standard: SeatGroupClass.Standard,
  tavolino: SeatGroupClass.StandardTable,
  premium: SeatGroupClass.Premium,
  'premium-xl': SeatGroupClass.PremiumXL,
};

/** Knows what the operator calls each group of seats, and how it is drawn. */
@Injectable({ providedIn: 'root' })
export class VyxSeatMapGroupRulesSvc extends VyxMemorySvc<SeatGroupRulesDocument> {
  protected readonly contentId = ENV.vyx.seatMapGroupRules;
  protected override readonly xmlOptions = SETTINGS_XML;

  /** The rules, fetched first when they are missing or too old. */
  get currentInfo(): Observable<SeatGroupRulesDocument | null> {
    return defer(() => (this.isSyncExpired ? this.sync() : of(true))).pipe(map(() => this.vyxContent));
  }

  get isSyncExpired(): boolean {
    return this.lastSync === null || isExpired(this.lastSync, ENV.vyx.expirationMSec);
  }

  get groupRuleNode(): SeatGroupRuleNode[] {
    return asList(this.vyxContent?.seatGroupRules?.seatGroupRule);
  }

  /** The first that names the group. */
  groupFeeRuleByCode(group: number): SeatGroupRule | null {
    const rule = this.groupRuleNode.find(({ Codice }) => Codice.split(',').some((code) => Number(code) === group));
    return rule
      ? { code: rule.Codice, description: rule.Descrizione, css: CLASSES[rule.Css] ?? GROUP_NOT_MAPPED }
      : null;
  }
}
