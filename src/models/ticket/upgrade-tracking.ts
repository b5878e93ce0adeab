import type { UpgradeTrackingOperation, UpgradeTrackingRecord } from '~/models/api/customer-messages';
import type { UpgradeEligibleData } from './ancillary-offers';
import { UpgradeCostType } from './ancillary-offers';

/** Tells the operator what became of an offer. */
export const createUpgradeTracking = (
  offer: UpgradeEligibleData,
  Operation: UpgradeTrackingOperation,
): UpgradeTrackingRecord => ({
  IdPromotionList: offer.promotionId,
  Operation,
  AcquisitionChannel: offer.acquisitionChannel,
  InteractionChannel: offer.interactionChannel,
  TotalUpgradeAmount: offer.costEUR ?? 0,
  PointsAmount: offer.costLYP ?? 0,
  IsLoyaltyUpgrade: offer.costType === UpgradeCostType.AutomaticLoyalty,
});
