import type { Booking, Fare, Journey, PassengerFee, Segment, ServiceCharge } from '~/models/api/booking-records';
import { ChargeType } from '~/models/booking/charges/fee-code';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { TransportType } from '~/models/booking/journeys/side-view';
import { DateHelper } from '~/models/common/date-helper';
import type { Station } from '~/models/reference/station';
import { StationClass } from '~/models/reference/station';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';

/** Records of the back end and what the app makes of them, with just enough in them to book. */

export const createStation = (code: string, stationClass = StationClass.TRAIN): Station => ({
  code,
  name: code,
  stationClass,
});

/** A back-end date from Italy's clock, such as "2026-06-10 09:30". */
export const atItalyTime = (text: string): string =>
  DateHelper.DateToJsonItaly(DateHelper.FormatToDate(text, 'YYYY-MM-DD HH:mm') ?? new Date(NaN));

interface FareOptions {
  prices?: Partial<Record<PaxType, number>>;
  /** For each passenger. */
  promotionDiscount?: number;
  classOfService?: string;
}

export function createFare(FareSellKey: string, options: FareOptions = {}): Fare {
  const { prices = { [PaxType.Adult]: 40, [PaxType.Child]: 20 }, promotionDiscount, classOfService = 'SA' } = options;
  return {
    FareSellKey,
    FareBasisCode: 'BASE',
    ProductClass: ProductClass.Kelvra,
    ClassOfService: classOfService,
    ClassOfServiceName: 'Low Cost',
    DiscountedFarePrice: Object.values(prices).reduce((sum, price) => sum + price, 0),
    FullFarePrice: 100,
    PaxFares: Object.entries(prices).map(([type, price]) => ({
      PaxType: type as PaxType,
      DiscountedPaxFarePrice: price,
      FullPaxFarePrice: price,
      DiscountedPaxPrice: price,
      BookingServiceCharges: promotionDiscount
        ? [{ ChargeType: ChargeType.PromotionDiscount, ChargeCode: 'SUMMER', Amount: promotionDiscount }]
        : [],
    })),
  };
}

/** A segment from one station to the next for each pair of codes, all at the same fare. */
export function createJourney(
  JourneySellKey: string,
  codes: string[],
  fare = createFare(`${JourneySellKey}-fare`),
): Journey {
  const Segments = codes.slice(1).map((ArrivalStation, index): Segment => {
    const ride = { DepartureStation: codes[index], ArrivalStation, STD: '/Date(0+0000)/', STA: '/Date(0+0000)/' };
    return {
      ...ride,
      SegmentSellKey: `${JourneySellKey}-${index}`,
      TrainNumber: `99${index}`,
      RFITrainNumber: `99${index}`,
      NoStopTrain: false,
      OneStopTrain: false,
      Legs: [ride],
      Fare: fare,
    };
  });
  return { JourneySellKey, Segments };
}

/** The view of a journey as the results make it: of several segments, its changes list the first and the last. */
export function createJourneyView(pristine: Journey, changes: Partial<JourneyView> = {}): JourneyView {
  const { Segments } = pristine;
  const ends = Segments.length > 1 ? [Segments[0], Segments[Segments.length - 1]] : [Segments[0]];
  const time = new Date(2026, 5, 10, 9);
  const dep = createStation(Segments[0].DepartureStation);
  const arr = createStation(Segments[Segments.length - 1].ArrivalStation);
  return {
    pristine,
    journeySellKey: pristine.JourneySellKey,
    segmentKey: Segments[0].SegmentSellKey,
    dep,
    arr,
    depTime: time,
    arrTime: time,
    duration: '',
    isNonStop: false,
    isOneStop: false,
    changes: {
      num: Segments.length - 1,
      type: TransportType.Train,
      sequence: ends.map((segment) => ({
        stationClass: StationClass.TRAIN,
        departureStation: segment.DepartureStation,
        arrivalStation: segment.ArrivalStation,
        trainNumber: Number(segment.TrainNumber),
        trainNumberRFI: Number(segment.RFITrainNumber),
        STD: segment.STD,
        STA: segment.STA,
        segmentKey: segment.SegmentSellKey,
      })),
    },
    itinerary: {
      firstSegment: [
        { depTime: time, station: dep },
        { depTime: time, station: arr },
      ],
      firstSegment_hasAfterMidnightDep: false,
      firstSegment_hasAfterMidnightArr: false,
      hasAfterMidnightArrival: false,
    },
    isBestPriceOfDay: false,
    seatsNotAvailable: false,
    paxTypeExposed: PaxType.Adult,
    fareElected: Segments[0].Fare,
    ...changes,
  };
}

export const createFee = (
  route: string,
  CreatedDate: string,
  ...BookingServiceCharges: ServiceCharge[]
): PassengerFee => ({ TrainReference: `20260610 TI 9900 ${route}`, CreatedDate, BookingServiceCharges });

/** A booking of one adult, number 0, and one child, number 1. */
export function createBooking(
  Journeys: Journey[],
  changes: Partial<Booking> = {},
  fees: PassengerFee[][] = [],
): Booking {
  const passengers: [string, PaxType][] = [
    ['Anna', PaxType.Adult],
    ['Leo', PaxType.Child],
  ];
  return {
    PNR: 'ABC123',
    ModifiedDate: atItalyTime('2026-06-01 10:00'),
    BookingSum: { BalanceDue: 0, TotalCost: 0 },
    Journeys,
    Passengers: passengers.map(([FirstName, type], PassengerNumber) => ({
      PassengerNumber,
      PaxType: type,
      FirstName,
      LastName: 'Rossi',
      CustomerNumber: null,
      EmailAddress: null,
      PassengerFees: fees[PassengerNumber] ?? [],
    })),
    ...changes,
  };
}

export const createTicketJourney = (journey: Journey): TicketJourney => {
  const { dep, arr, depTime, arrTime, journeySellKey } = createJourneyView(journey);
  const fareElected = journey.Segments[0].Fare ?? createFare('');
  return { key: journeySellKey, dep, arr, depTime, arrTime, fareElected } as TicketJourney;
};

/** A ticket with only the fields that a test needs. */
export const createTicket = (fields: Partial<Ticket>): Ticket => ({ pnr: 'ABC123', ...fields }) as Ticket;
