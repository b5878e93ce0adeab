/** How an upgrade is paid. The numbers differ from those of a lounge. */
export enum UpgradeCostType {
  Fixed = 0,
  Percentage = 1,
  /** In euro. */
  Automatic = 2,
  /** In loyalty points. */
  AutomaticLoyalty = 3,
  /** Granted by a loyalty benefit. */
  AutomaticFree = 4,
}

/** How a lounge is paid. The numbers differ from those of an upgrade. */
export enum LoungeCostType {
  Automatic = 0,
  AutomaticLoyalty = 1,
  AutomaticFree = 2,
}

/** What a loyalty benefit covers. */
export enum AncillaryKind {
  Upgrade = 0,
  Lounge = 1,
}

/** Where the traveller met an offer. */
export enum InteractionChannel {
  Ios = 0,
  Android = 1,
  Email = 2,
}

/** What the pages that sell an offer add to it. */
interface OfferSession {
  acquisitionChannel?: InteractionChannel;
  interactionChannel?: InteractionChannel;
  /** The back end's quotation, in the offer's own currency. */
  bookingSum?: { balanceDue: number; totalCost: number };
}

/** An upgrade that can be added to a ticket. */
export interface UpgradeEligibleData extends OfferSession {
  pnr: string;
  costEUR: number | null;
  costLYP: number | null;
  costType: UpgradeCostType;
  classOfService: string;
  sourceTrain: string;
  destinationTrain: string;
  promotionId: string | null;
  /** Only in an offer that came by link. */
  securityString: string | null;
  /** The price as a link writes it: the security string is made for this very text. */
  linkedCost?: string | null;
  /** For each passenger. */
  costToExpose?: number;
}

/** Lounge access that can be added to a ticket. */
export interface LoungeEligibleData extends OfferSession {
  pnr: string;
  departureStations: string[];
  costEUR: number | null;
  costLYP: number | null;
  costType: LoungeCostType;
  costToExpose?: LoungeCost[];
}

export interface LoungeCost {
  stationCode: string;
  currency: string;
  cost: number;
  costTotal: number;
}
