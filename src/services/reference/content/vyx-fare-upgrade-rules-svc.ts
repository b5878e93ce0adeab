import { Injectable } from '@angular/core';
import { ENV } from '~/config/env';
import type { FareUpgradeRulesDocument } from '~/models/reference/content/fare-upgrade-rules';
import { SETTINGS_XML, VyxMemorySvc } from './vyx-memory-svc';

/** Holds the rules for upgrades, which the ancillary flow reads. */
@Injectable({ providedIn: 'root' })
export class VyxFareUpgradeRulesSvc extends VyxMemorySvc<FareUpgradeRulesDocument> {
  protected readonly contentId = ENV.vyx.fareUpgradeRules;
  protected override readonly xmlOptions = SETTINGS_XML;
}
