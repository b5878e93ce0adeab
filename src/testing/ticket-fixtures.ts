import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import type { LoungeEligibleData, UpgradeEligibleData } from '~/models/ticket/ancillary-offers';
import { AncillaryKind, LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { createStation } from './booking-fixtures';

/** What one way of paying costs. */
interface Price {
  readonly eur?: number | null;
  readonly lyp?: number;
  readonly free?: boolean;
}

const createLounges = (station: string, { eur, lyp, free }: Price): LoungeEligibleData[] => {
  const offer = { pnr: 'GRD7KT', departureStations: [station], costEUR: null, costLYP: null };
  return [
    ...(eur === undefined ? [] : [{ ...offer, costType: LoungeCostType.Automatic, costEUR: eur }]),
    ...(lyp === undefined ? [] : [{ ...offer, costType: LoungeCostType.AutomaticLoyalty, costLYP: lyp }]),
    ...(free ? [{ ...offer, costType: LoungeCostType.AutomaticFree }] : []),
  ];
};

export const createUpgradeOffer = (offer: Partial<UpgradeEligibleData> = {}): UpgradeEligibleData => ({
  pnr: 'GRD7KT',
  costEUR: 30,
  costLYP: null,
  costType: UpgradeCostType.Automatic,
  classOfService: 'SP',
  sourceTrain: '9631',
  destinationTrain: '9631',
  promotionId: 'UPG-P',
  securityString: null,
  ...offer,
});

const createUpgrades = ({ eur, lyp, free }: Price): UpgradeEligibleData[] => [
  ...(eur === undefined ? [] : [createUpgradeOffer({ costEUR: eur })]),
  ...(lyp === undefined
    ? []
    : [createUpgradeOffer({ costType: UpgradeCostType.AutomaticLoyalty, costEUR: null, costLYP: lyp })]),
  ...(free ? [createUpgradeOffer({ costType: UpgradeCostType.AutomaticFree, costEUR: null })] : []),
];

/** A ticket on whose journeys, from Rome and back, a lounge and an upgrade are sold at these prices. */
export function createTicketWithOffers(prices: readonly Price[], adult = 1, benefits = 0): Ticket {
  const [rome, milan] = [
    { ...createStation('RMT'), name: 'Roma Termini' },
    { ...createStation('MC_'), name: 'Milano Centrale' },
  ];
  const [journeyOut, journeyIn = null] = prices.map((price, index) => {
    const [dep, arr] = index ? [milan, rome] : [rome, milan];
    const benefit = (type: AncillaryKind): LoyaltyBenefit => ({
      type,
      productName: '',
      remainingAvailability: benefits,
    });
    return {
      key: dep.code,
      dep,
      arr,
      loungeEligibleData: createLounges(dep.code, price),
      upgradeEligibleData: createUpgrades(price),
      loyaltyBenefitsAvailableInSA: [benefit(AncillaryKind.Lounge), benefit(AncillaryKind.Upgrade)],
    } as unknown as TicketJourney;
  });
  return new Ticket({ journeyOut, journeyIn, journeyPaxs: { ...ONE_ADULT, adult } });
}
