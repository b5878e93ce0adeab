import { BaseModel } from '~/models/common/base-model';
import { Currency } from '~/models/common/currency';
import type { JourneySide } from '~/models/reference/journey-enums';
import type { Carnet } from '~/models/shop/carnet';
import type { InteractionChannel, LoungeEligibleData, UpgradeEligibleData } from '~/models/ticket/ancillary-offers';
import type { Ticket } from '~/models/ticket/ticket';

/** What a session does. The comments name the intent that a sub-intent refines. */
export enum SessionIntent {
  BuyTicket = 'BuyTicket',
  EditJourney = 'EditJourney',
  EditPaxDetails = 'EditPaxDetails',
  /** Of `EditJourney`; as an intent of its own it still counts as a change of a ticket. */
  EditSeats = 'EditSeats',
  CancelAndRefund = 'CancelAndRefund',
  /** Of `EditJourney`: another time on the same day. */
  EditJourneyChangeTime = 'EditJourneyChangeTime',
  /** Of `EditJourney`: an earlier train, now. */
  EditJourneyLeaveNow = 'EditJourneyLeaveNow',
  /** Of `EditJourney`. */
  EditJourneyUpgrade = 'EditJourneyUpgrade',
  /** Of `EditJourney`. */
  EditJourneyLounge = 'EditJourneyLounge',
  /** Pays a ticket whose price was locked. */
  ConfirmFareLockTicket = 'ConfirmFareLockTicket',
  BuyProduct = 'BuyProduct',
  /** Of `BuyProduct`: a carnet for travellers. */
  BuyProductCarnetTirvo = 'BuyProductCarnetTirvo',
  /** Of `BuyProduct`: a carnet for businesses. */
  BuyProductCarnetBusiness = 'BuyProductCarnetBusiness',
}

/** The journey of a ticket that a change of time or an early departure is about. */
export enum JourneyDirection {
  Default = 0,
  Forward = 1,
  Return = 2,
}

/** What became of the customer's voucher. After a refusal the status is `NotApplied`, "_" and the back end's code. */
export enum PromoVoucherStatus {
  None = 'NONE',
  NotApplicable = 'NOT_APPLICABLE',
  Applied = 'APPLIED',
  NotApplied = 'NOT_APPLIED',
}

/** What part of the ticket the session touches. */
export interface AssetParams {
  /** The journeys that are changed, and the side of each, in the same order. */
  readonly sellKeys: readonly string[];
  readonly targetSides: readonly (JourneySide | null)[];
  readonly upgradeData?: UpgradeEligibleData;
  readonly loungeData?: LoungeEligibleData;
}

type IdentityFields = Pick<BookingIdentity, 'intent' | 'subIntent' | 'currency' | 'asset' | 'assetParams'>;

const EDITS = [SessionIntent.EditJourney, SessionIntent.EditPaxDetails, SessionIntent.EditSeats];
const EDITS_OR_CANCELLATION = [...EDITS, SessionIntent.CancelAndRefund];
const EDITS_OR_FARE_LOCK = [...EDITS, SessionIntent.ConfirmFareLockTicket];

/** What the traveller is doing, how it is paid, and on which ticket or carnet. Its questions are the booking rules' vocabulary. */
export class BookingIdentity extends BaseModel {
  readonly intent: SessionIntent | null = null;
  readonly subIntent: SessionIntent | null = null;
  readonly currency: Currency | null = null;
  /** The ticket that is changed, cancelled or paid, or the carnet that is spent. */
  readonly asset: Ticket | Carnet | null = null;
  readonly assetParams: AssetParams | null = null;

  constructor(source?: Partial<IdentityFields>) {
    super();
    this.assign(source);
  }

  // A ticket is told by its fields: importing its class would tie models to each other in a circle.
  get ticket(): Ticket | null {
    return this.asset && 'pnr' in this.asset ? this.asset : null;
  }

  get carnet(): Carnet | null {
    return this.asset && 'carnetId' in this.asset ? this.asset : null;
  }

  get assetIsTicket(): boolean {
    return this.ticket !== null;
  }

  get assetIsCarnet(): boolean {
    return this.carnet !== null;
  }

  get assetParamsHasLoungeData(): boolean {
    return !!this.assetParams?.loungeData;
  }

  get assetParamsHasUpgradeData(): boolean {
    return !!this.assetParams?.upgradeData;
  }

  isSessionBuy(): boolean {
    return this.hasIntent([SessionIntent.BuyTicket, SessionIntent.BuyProduct]);
  }

  isSessionBuyTicket(currency?: Currency | null): boolean {
    return this.intent === SessionIntent.BuyTicket && this.isPaidIn(currency);
  }

  isSessionBuyProduct(currency?: Currency | null): boolean {
    return this.intent === SessionIntent.BuyProduct && this.isPaidIn(currency);
  }

  isSessionBuyCarnetTirvo(currency?: Currency | null): boolean {
    return this.isSessionBuyProduct(currency) && this.subIntent === SessionIntent.BuyProductCarnetTirvo;
  }

  isSessionBuyCarnetBusiness(): boolean {
    return this.isSessionBuyProduct() && this.subIntent === SessionIntent.BuyProductCarnetBusiness;
  }

  isSessionBuyWithLYP(intent = SessionIntent.BuyTicket): boolean {
    return this.intent === intent && this.currency === Currency.LoyaltyPoint;
  }

  isSessionBuyWithCarnet(kind: 'all' | 'business' | 'consumer' = 'all'): boolean {
    if (!this.carnet || !this.isSessionBuyTicket(Currency.Carnet)) return false;
    return kind === 'all' || kind === (this.carnet.isBusiness ? 'business' : 'consumer');
  }

  isSessionEditOrCancel(): boolean {
    return this.hasIntent(EDITS_OR_CANCELLATION);
  }

  /** Counts the payment of a locked price too, but no cancellation. */
  isSessionEditTicket(currency?: Currency | null): boolean {
    return this.hasIntent(EDITS_OR_FARE_LOCK) && this.isPaidIn(currency);
  }

  /** An upgrade or a lounge for a ticket that is otherwise left as it is. */
  isSessionEditAncillaryStandalone(currency?: Currency | null): boolean {
    const isAncillary =
      this.subIntent === SessionIntent.EditJourneyUpgrade || this.subIntent === SessionIntent.EditJourneyLounge;
    return isAncillary && this.isSessionEditTicket(currency);
  }

  /** A ticket bought with points whose change costs money. Takes the currency in which the change is quoted. */
  isSessionEditTicketLYPWithFee(quotationCurrency: Currency): boolean {
    return (
      this.isSessionEditJourney() &&
      this.ticket?.currency === Currency.LoyaltyPoint &&
      quotationCurrency === Currency.Euro
    );
  }

  isSessionEditJourney(currency?: Currency | null): boolean {
    return this.intent === SessionIntent.EditJourney && this.isPaidIn(currency);
  }

  isSessionEditJourneyChangeTime(currency?: Currency | null): boolean {
    return this.isSessionEditJourney(currency) && this.subIntent === SessionIntent.EditJourneyChangeTime;
  }

  isSessionEditJourneyLeaveNow(): boolean {
    return this.isSessionEditJourney() && this.assetIsTicket && this.subIntent === SessionIntent.EditJourneyLeaveNow;
  }

  isSessionEditJourneyUpgrade(channel: InteractionChannel | null = null): boolean {
    if (!this.isSessionEditJourney() || this.subIntent !== SessionIntent.EditJourneyUpgrade) return false;
    return channel === null || this.assetParams?.upgradeData?.interactionChannel === channel;
  }

  isSessionEditJourneyLounge(channel: InteractionChannel | null = null): boolean {
    if (!this.isSessionEditJourney() || this.subIntent !== SessionIntent.EditJourneyLounge) return false;
    return channel === null || this.assetParams?.loungeData?.interactionChannel === channel;
  }

  isSessionEditJourneyChangeSeats(): boolean {
    return this.isSessionEditJourney() && this.subIntent === SessionIntent.EditSeats;
  }

  isSessionEditPaxs(currency?: Currency | null): boolean {
    return this.intent === SessionIntent.EditPaxDetails && this.isPaidIn(currency);
  }

  isSessionCancelAndRefund(): boolean {
    return this.intent === SessionIntent.CancelAndRefund;
  }

  isSessionConfirmFareLock(): boolean {
    return this.intent === SessionIntent.ConfirmFareLockTicket && this.ticket?.isTicketWithFareLock === true;
  }

  private hasIntent(intents: readonly SessionIntent[]): boolean {
    return this.intent !== null && intents.includes(this.intent);
  }

  private isPaidIn(currency?: Currency | null): boolean {
    return !currency || this.currency === currency;
  }
}
