import { BaseModel } from '~/models/common/base-model';
import { DateHelper } from '~/models/common/date-helper';
import { JourneySide } from '~/models/reference/journey-enums';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import type { Station } from '~/models/reference/station';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { JourneyDirection } from '~/models/booking/booking-identity';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import type { Promocode, Route, SearchDates } from '~/models/booking/search/route';
import type { EmployeeOffer } from '~/models/customer/agent';
import type { ProductClass } from '~/models/booking/fares/product-catalogue';

/** Reasons to stop a search before it starts. */
export enum SearchAnomaly {
  CarnetFareRequestWithIncoherentSessionIntent = 'SearchWithCarnetFareRequestIncoherent',
}

/** What of the session a search is composed of. */
interface SearchedSession {
  readonly identity: BookingIdentity;
  readonly route: Route;
  readonly dates: SearchDates;
  readonly paxs: JourneyPaxs;
  readonly promocode: Promocode | null;
  readonly cart: { readonly identity: BookingIdentity; readonly employeeOffer: EmployeeOffer | null };
}

type DateText = string | null;

interface JourneyOperations {
  ChangeTimeJourneyDirection?: JourneyDirection;
  LeaveNowJourneyDirection?: JourneyDirection;
}

/** A staff fare, or the promotion that was made for the customer. */
interface AgentPromotion {
  EmployeeOffersType?: number;
  CustomerCredentials?: null;
  AgentPromotionId?: string;
}

const isMac = (station: Station | null) => station?.isMac?.toLowerCase() === 'true';
const directionOf = (side: JourneySide) =>
  side === JourneySide.Outbound ? JourneyDirection.Forward : JourneyDirection.Return;

/**
 * What is asked of GetAvailableTrains. The search history compares requests by their JSON:
 * the fields keep this order, and nothing of the session gets in.
 */
export class SearchRequest extends BaseModel {
  RoundTrip = false;
  DepartureStation = '';
  ArrivalStation = '';
  IntervalStartDateTime: DateText = null;
  IntervalEndDateTime: DateText = null;
  RoundTripIntervalStartDateTime: DateText = null;
  RoundTripIntervalEndDateTime: DateText = null;
  AdultNumber = 1;
  YoungNumber = 0;
  ChildNumber = 0;
  InfantNumber = 0;
  SeniorNumber = 0;
  CurrencyCode: Currency | null = Currency.Euro;
  /** Restricts the search to one travel class. */
  ProductClass: ProductClass | null = null;
  RoundtripProductClass: ProductClass | null = null;
  /** The fare of the carnet that pays. */
  ProductName: string | null = null;
  FareType: string | null = null;
  FareClassOfService: string | null = null;
  ShowFareBasisRestrictionRules = true;
  ShowNestedSSR = false;
  /** The crossing that follows or precedes the train. */
  InfoBoat: SeaConnectionInfo | null = null;
  JourneySpecialOperation: JourneyOperations | null = null;
  AncillaryService: { PetService: boolean } | null = null;
  Promocode: string | null = null;
  AgentPromotion: AgentPromotion | null = null;
  IsGuest = true;
  OverrideIntervalTimeRestriction = true;
  AvailabilityFilter = 1;
  FareClassControl = 0;
  IDPartner: string | null = null;
  /** Either station stands for several. */
  HasMac?: boolean;

  constructor(source?: Partial<SearchRequest> | null) {
    super();
    this.assign(source);
  }

  static SearchHasEmployeeOffer(request: SearchRequest): boolean {
    return request.AgentPromotion?.EmployeeOffersType != null;
  }

  static HasPromoCrmVoucher(request: SearchRequest, voucherId: string | null | undefined): boolean {
    return !!voucherId && request.AgentPromotion?.AgentPromotionId?.toLowerCase() === voucherId.toLowerCase();
  }

  static HasPromocodeTyped(request: SearchRequest): boolean {
    return !!request.Promocode;
  }

  static HasAncillaryPet(request: SearchRequest): boolean {
    return request.AncillaryService?.PetService === true;
  }

  composeFromState(state: SearchedSession): void {
    const { route, dates, paxs } = state;
    this.DepartureStation = route.dep?.code ?? '';
    this.ArrivalStation = route.arr?.code ?? '';
    this.HasMac = isMac(route.dep) || isMac(route.arr);

    this.composeDates(dates.outbound, dates.inbound);

    this.AdultNumber = paxs.adult;
    this.YoungNumber = paxs.young;
    this.ChildNumber = paxs.child;
    this.InfantNumber = paxs.infant;
    this.SeniorNumber = paxs.senior;
    if (paxs.pet > 0) this.addPetAncillary();

    this.addPromotions(state);
    this.CurrencyCode = state.identity.currency;
    this.addCarnetFare(state);
  }

  addPromotions({ promocode, cart }: SearchedSession): void {
    this.Promocode = promocode?.code ? promocode.code.trim() : null;
    if (cart.employeeOffer?.OfferType != null) {
      this.AgentPromotion = { EmployeeOffersType: cart.employeeOffer.OfferType, CustomerCredentials: null };
    }
  }

  /** Takes calendar days of the device and asks for these days in Italy. One way, the back end still wants a return: today. */
  composeDates(outbound: Date, inbound: Date | null = null): void {
    const back = inbound ?? new Date();
    this.IntervalStartDateTime = DateHelper.DateToJsonItaly(outbound, 'startOf');
    this.IntervalEndDateTime = DateHelper.DateToJsonItaly(outbound, 'endOf');
    this.RoundTripIntervalStartDateTime = DateHelper.DateToJsonItaly(back, 'startOf');
    this.RoundTripIntervalEndDateTime = DateHelper.DateToJsonItaly(back, 'endOf');
    this.RoundTrip = inbound !== null;
  }

  addChangeTime(side: JourneySide): void {
    this.JourneySpecialOperation = { ...this.JourneySpecialOperation, ChangeTimeJourneyDirection: directionOf(side) };
  }

  addLeaveNow(side: JourneySide): void {
    this.JourneySpecialOperation = { ...this.JourneySpecialOperation, LeaveNowJourneyDirection: directionOf(side) };
  }

  addPetAncillary(): void {
    this.AncillaryService = { ...this.AncillaryService, PetService: true };
  }

  addSeaConnection(info: SeaConnectionInfo | null | undefined): void {
    if (!info) return;
    this.ShowNestedSSR = true;
    this.InfoBoat = info;
  }

  /** Children and infants never travel alone. */
  validate(): boolean {
    const hasOutbound = !!this.IntervalStartDateTime && !!this.IntervalEndDateTime;
    const hasInbound = !!this.RoundTripIntervalStartDateTime && !!this.RoundTripIntervalEndDateTime;
    return (
      this.DepartureStation !== '' &&
      this.ArrivalStation !== '' &&
      hasOutbound &&
      (hasInbound || !this.RoundTrip) &&
      this.AdultNumber + this.SeniorNumber + this.YoungNumber > 0
    );
  }

  private addCarnetFare({ cart }: SearchedSession): void {
    const { carnet } = cart.identity;
    if (!carnet || !cart.identity.isSessionBuyWithCarnet()) return;
    this.ProductName = carnet.fareInfo?.fareBasis.code ?? null;
    this.ProductClass = carnet.product?.key ?? null;
    this.FareType = carnet.fareType;
  }
}
