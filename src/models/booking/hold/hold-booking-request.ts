import type { BackEndDate } from '~/models/api/booking-records';
import type { JourneyDirection } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import type { Cart } from '~/models/booking/cart/cart';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { readPassenger } from '~/models/booking/passengers/read-passengers';
import { BaseModel } from '~/models/common/base-model';
import { DateHelper } from '~/models/common/date-helper';
import type { AncillaryEditingRequests } from './ancillary-edits';
import type { AncillaryService } from './ancillary-service';
import { composeAncillaryService } from './ancillary-service';

interface HeldJourney {
  CurrencyCode: Currency | null;
  FareSellKey: string;
  JourneySellKey: string;
  Amount: null;
  SegmentSeatRequest: null;
  PassengerSeatPreference: null;
}

interface HeldPassenger {
  EmailAddress: string;
  PaxType: PaxType;
  CustomerNumber?: string;
  PaxDiscountCode?: null;
  FirstName?: string;
  LastName?: string;
  Phone?: string;
  /** Travels on this passenger's lap. */
  PassengerInfant?: { FirstName: string; LastName: string; DOB: BackEndDate };
}

interface SpecialOperation {
  IsLoyaltyGiftBooking?: boolean;
  /** Another seat along the way, when no single one is free to the end. */
  IsMultiLegSeat?: boolean;
  ChangeTimeJourneyDirection?: JourneyDirection;
  LeaveNowJourneyDirection?: JourneyDirection;
}

/** "ancillary-check" only asks which ancillaries could be added. */
export type HoldMode = 'default' | 'ancillary-check';

const PLACEHOLDER_EMAIL = 'passenger@example.com';
const PLACEHOLDER_PHONE = '123456789';

const MAY_CARRY_INFANT = [PaxType.Adult, PaxType.Senior, PaxType.Young];

/** The order in which an ancillary check lists passengers who are not known yet. */
const placeholderTypes = [
  ['adult', PaxType.Adult],
  ['young', PaxType.Young],
  ['child', PaxType.Child],
  ['senior', PaxType.Senior],
] as const;

const composePassenger = (passenger: Passenger): HeldPassenger => ({
  EmailAddress: passenger.email,
  PaxType: passenger.paxType,
  CustomerNumber: passenger.userCode_recordedInFlow || passenger.usercode,
  PaxDiscountCode: null,
  FirstName: (passenger.loyaltyGiftReceiver ?? passenger).name,
  LastName: (passenger.loyaltyGiftReceiver ?? passenger).surname,
  ...(passenger.phone && { Phone: passenger.phone }),
});

function composePlaceholders({ paxs }: Cart): HeldPassenger[] {
  return placeholderTypes.flatMap(([count, PaxType]) =>
    Array.from({ length: paxs?.[count] ?? 0 }, () => ({
      EmailAddress: PLACEHOLDER_EMAIL,
      PaxType,
      Phone: PLACEHOLDER_PHONE,
    })),
  );
}

/** Infants have no record of their own: each goes to the next passenger who may carry one. */
function seatInfants(passengers: HeldPassenger[], infants: number): HeldPassenger[] {
  const yesterday = new Date();
  yesterday.setDate(yesterday.getDate() - 1);
  const PassengerInfant = {
    FirstName: 'INFANT_NAME',
    LastName: 'INFANT_SURNAME',
    DOB: DateHelper.DateToJsonItaly(yesterday),
  };
  const carriers = passengers.filter(({ PaxType }) => MAY_CARRY_INFANT.includes(PaxType)).slice(0, infants);
  return passengers.map((passenger) => (carriers.includes(passenger) ? { ...passenger, PassengerInfant } : passenger));
}

/** What is asked of HoldBooking: the back end places the booking in the session, or changes the one that is there. */
export class HoldBookingRequest extends BaseModel {
  Journeys: HeldJourney[] = [];
  Passengers: HeldPassenger[] = [];
  /** The client sets the culture before it sends. */
  BookingContact: { DistributionOption: number; Culture: number } | null = null;
  WaiveFee = false;
  RequestFareLock = false;
  RequestFareLockID?: number;
  JourneySpecialOperation: SpecialOperation | null = null;
  AncillaryService: AncillaryService | null = null;
  RequestAncillaryService = false;
  RequestPetAncillaryService = false;
  /** The business carnet that pays. */
  AssetNumber: string | null = null;

  constructor(source?: Partial<HoldBookingRequest> | null) {
    super();
    this.assign(source);
  }

  composeFromState(cart: Cart, mode: HoldMode = 'default'): void {
    const { identity, fareLockChoice } = cart;
    const isCheck = mode === 'ancillary-check';
    const passengers = this.findPassengers(cart, isCheck);
    const composed = passengers?.map(composePassenger) ?? composePlaceholders(cart);

    this.Passengers = seatInfants(composed, cart.paxs?.infant ?? 0);
    this.Journeys = this.composeFromJourneysCart(cart);
    this.BookingContact = { DistributionOption: 1, Culture: 0 };
    if (fareLockChoice && identity.isSessionBuyTicket()) {
      this.RequestFareLock = true;
      this.RequestFareLockID = fareLockChoice.fareLockID;
    }
    if (identity.isSessionBuyWithCarnet('business')) this.AssetNumber = identity.carnet?.carnetId ?? null;
    this.addLoyaltyGift(!!passengers?.[0]?.loyaltyGiftReceiver);
    if (isCheck) {
      this.RequestAncillaryService = true;
      if (cart.paxs?.pet) this.RequestPetAncillaryService = true;
    }
  }

  composeFromJourneysCart({ identity, journeyOut, journeyIn }: Cart): HeldJourney[] {
    const isEdit = identity.isSessionEditJourney() || identity.isSessionEditPaxs();
    return [journeyOut, journeyIn]
      .filter((journey) => journey !== null)
      .map((journey) => ({
        CurrencyCode: isEdit ? Currency.Euro : identity.currency,
        FareSellKey: (journey.fareElectedOrigin ?? journey.fareElected)?.FareSellKey ?? '',
        JourneySellKey: journey.journeySellKey,
        Amount: null,
        SegmentSeatRequest: null,
        PassengerSeatPreference: null,
      }));
  }

  addAncillaries(edits: AncillaryEditingRequests): void {
    if (Object.keys(edits).length > 0) this.AncillaryService = composeAncillaryService(edits);
  }

  addSnakeMode(): void {
    this.JourneySpecialOperation = { ...this.JourneySpecialOperation, IsMultiLegSeat: true };
  }

  addLeaveNow(direction: JourneyDirection): void {
    if (this.RequestAncillaryService) return;
    this.JourneySpecialOperation = { ...this.JourneySpecialOperation, LeaveNowJourneyDirection: direction };
  }

  /** The back end takes a change of time alone: what was added before goes. */
  addChangeTime(direction: JourneyDirection): void {
    this.JourneySpecialOperation = { ChangeTimeJourneyDirection: direction };
  }

  addLoyaltyGift(isGift = true): void {
    this.JourneySpecialOperation = { IsLoyaltyGiftBooking: isGift };
  }

  /** Null while nobody knows who travels: a purchase checks its ancillaries before it asks for names. */
  private findPassengers({ identity, paxs }: Cart, isCheck: boolean): Passenger[] | null {
    if (isCheck && identity.isSessionBuyTicket()) return null;
    const passengers =
      isCheck && identity.isSessionConfirmFareLock()
        ? identity.ticket?.bookingRecord?.Passengers?.map(readPassenger)
        : paxs?.passengers;
    return passengers?.filter(({ paxType }) => paxType !== PaxType.Infant) ?? [];
  }
}
