import type {
  AncillaryRuleSolution,
  AncillarySolutionMap,
  AncillarySolutions,
} from '~/models/booking/ancillaries/ancillary-solutions';
import { LoyaltyBenefitMng } from '~/models/booking/ancillaries/loyalty-benefit-mng';
import type { ProductUpgrade } from '~/models/booking/ancillaries/product-upgrade-rules';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { Currency } from '~/models/common/currency';
import { LoyaltyBenefitStatus } from '~/models/loyalty/loyalty-benefit-status';
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import { createFare } from './booking-fixtures';

export const createOffer = <Data>(data: Data, journeySellKey = 'OUT'): AncillaryRuleSolution<Data> => ({
  data,
  journeySellKey,
});

/** An upgrade from Rome to Milan: its class of service, what it costs an adult, and everybody together. */
export function createUpgrade(UpgradeClassOfService: string, perAdult: number, Amount: number): ProductUpgrade {
  const [initialFare, finalFare] = [40, 40 + perAdult].map((price) =>
    createFare('', { prices: { [PaxType.Adult]: price } }),
  );
  const DeltaInfo = { initialFare, finalFare, delta: Amount, deltaPerc: 45 };
  return {
    segment: { SegmentSellKey: 'OUT', DepartureStation: 'RMT', ArrivalStation: 'MC_', AvailableUpgrades: [] },
    upgrade: { UpgradeClassOfService, AvailableCount: 9, Amount, DeltaInfo },
  };
}

export const createLoungeBenefit = (status: LoyaltyBenefitStatus, remainingAvailability: number, seats: number) =>
  new LoyaltyBenefitMng(
    { productName: '', type: AncillaryKind.Lounge, remainingAvailability, multiPax: true },
    status,
    seats,
  );

export const createSolutions = (
  solution: AncillarySolutionMap,
  changes: Partial<AncillarySolutions> = {},
): AncillarySolutions => ({
  solution,
  warns: [],
  flowExtraInfo: {},
  isSnakeMode: false,
  identity: new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro }),
  benefit: new LoyaltyBenefitMng(null, LoyaltyBenefitStatus.None, 1),
  ...changes,
});
