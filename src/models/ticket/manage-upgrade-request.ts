import type { ManageUpgradeBody } from '~/models/api/booking-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import { BaseModel } from '~/models/common/base-model';
import type { UpgradeEligibleData } from './ancillary-offers';
import { UpgradeCostType } from './ancillary-offers';

/** Asks for a better class on one journey of a ticket. */
export class ManageUpgradeRequest extends BaseModel implements Omit<ManageUpgradeBody, keyof ApiEnvelope> {
  PNR = '';
  SourceTrain = '';
  ClassOfService = '';
  DestinationTrain = '';
  CostType = UpgradeCostType.Automatic;
  Cost = '';
  SecurityString = '';

  compose(offer: UpgradeEligibleData): void {
    this.assign({
      PNR: offer.pnr,
      SourceTrain: offer.sourceTrain,
      ClassOfService: offer.classOfService,
      DestinationTrain: offer.destinationTrain || '',
      CostType: offer.costType,
      Cost: offer.linkedCost ?? String(readCost(offer)),
      SecurityString: offer.securityString ?? '',
    });
  }
}

function readCost({ costType, costLYP, costEUR }: UpgradeEligibleData): number {
  if (costType === UpgradeCostType.AutomaticLoyalty) return costLYP ?? 0;
  return costType === UpgradeCostType.Automatic ? (costEUR ?? 0) : 0;
}
