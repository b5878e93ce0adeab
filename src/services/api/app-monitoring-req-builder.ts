import { Currency } from '~/models/common/currency';
import type { BookingState } from '~/models/booking/booking-state';
import { IsWhiteLabelCtx } from '~/models/booking/rules/route-kinds';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { DateHelper } from '~/models/common/date-helper';
import type { AuthInfo } from '~/models/customer/auth-info';
import { JourneySide } from '~/models/reference/journey-enums';
import { ApiBase } from './api-base';
import type { AppMonitoringProblem } from './app-monitoring-problem';

/** As the lines write them: a field without a value reads "undefined" or "null". */
type LineFields = Record<string, string | number | boolean | null | undefined>;

interface SearchLog extends LineFields {
  MachineId: string;
  StazPartenza: string | undefined;
  StazArrivo: string | undefined;
}

/** What a fare line repeats from the journey that was chosen before it. */
type LowestFare = Record<'faremin' | 'farecodemin' | 'pricemin', string | number | undefined>;

const FLOWS: Partial<Record<Currency, string>> = {
  [Currency.Euro]: 'standard',
  [Currency.Carnet]: 'carnet',
  [Currency.LoyaltyPoint]: 'loyalty',
};

const sideOf = (isOutbound: boolean) => (isOutbound ? JourneySide.Outbound : JourneySide.Inbound);

function findJourney(isOutbound: boolean, { cart }: BookingState): JourneyView {
  const journey = isOutbound ? cart.journeyOut : cart.journeyIn;
  if (!journey) throw new Error('No journey was chosen');
  return journey;
}

const nameFare = ({ fareElected, productElected }: JourneyView) =>
  `${fareElected?.ClassOfServiceName} in ${productElected?.name}`;

/** Builds the lines of the monitoring service, and remembers what joins them. */
export class AppMonitoringReqBuilder {
  private static searchId = 0;
  private static lastSearch: SearchLog | null = null;
  private static readonly lowestFares: Partial<Record<JourneySide, LowestFare>> = {};

  /** Joins a search with the choices that follow it. Set to 0, it is drawn anew when next read. */
  static get CurrentASID(): number {
    return (this.searchId ||= Math.round(Math.random() * 999));
  }

  static set CurrentASID(searchId: number) {
    this.searchId = searchId;
  }

  /** The fields of the last search line. */
  static get CurrentSearchLog(): SearchLog | null {
    return this.lastSearch;
  }

  /** The name of the app's edition in the lines. */
  static get AppName(): string {
    return ApiBase.IsZolvenaCtx() ? 'AppTirvoZol' : 'AppTirvo';
  }

  static getMachineID(session: AuthInfo): string {
    return session.SessionId?.replaceAll('-', '') ?? '__not_available';
  }

  /** Joins a booking, as a comment on it, with the lines. */
  static CommentForFinalize(session?: AuthInfo | null): string {
    const machineId = session ? this.getMachineID(session) : (this.lastSearch?.MachineId ?? 'not found');
    return `ASID:${machineId}-${this.CurrentASID}`;
  }

  static GetSearchApiReq({ route, dates, paxs }: BookingState, session: AuthInfo): string {
    this.CurrentASID = 0;
    const isPartners = IsWhiteLabelCtx(route.dep, route.arr);
    this.lastSearch = {
      MachineId: this.getMachineID(session),
      DataAndata: DateHelper.DateToFormat(dates.outbound),
      DataRitorno: DateHelper.DateToFormat(dates.inbound),
      StazPartenza: route.dep?.code,
      StazArrivo: route.arr?.code,
      ...(isPartners && { StazPartenzaNome: route.dep?.name, StazArrivoNome: route.arr?.name }),
      RicercaCtx: isPartners ? 'WhiteLabelAPP' : 'TirvoApp',
      AR: dates.inbound !== null,
      ADT: paxs.adult,
      SNR: paxs.senior,
      YNG: paxs.young,
      CHD: paxs.child,
      asid: this.CurrentASID,
      tipo: 'ricerca',
    };
    return this.writeLine(this.lastSearch);
  }

  static GetGridApiReq(isOutbound: boolean, state: BookingState, session: AuthInfo): string {
    const journey = findJourney(isOutbound, state);
    const lowestFare = {
      faremin: nameFare(journey),
      farecodemin: journey.fareElected?.FareBasisCode,
      pricemin: journey.amountElected,
    };
    const fields = this.describeChoice(isOutbound, state, session, lowestFare);
    this.lowestFares[sideOf(isOutbound)] = lowestFare;
    return this.writeLine({ ...fields, tipo: 'griglia' });
  }

  static GetFareApiReq(isOutbound: boolean, state: BookingState, session: AuthInfo): string {
    const journey = findJourney(isOutbound, state);
    return this.writeLine({
      ...this.describeChoice(isOutbound, state, session, this.lowestFares[sideOf(isOutbound)]),
      price: journey.amountElected,
      fare: nameFare(journey),
      farecode: journey.fareElected?.FareBasisCode,
      class: journey.productElected?.name,
      tipo: 'fare',
    });
  }

  static ParseErrorApiReq(problem: AppMonitoringProblem, details: string, session: AuthInfo): string {
    this.CurrentASID = 0;
    return this.writeLine({
      MachineId: this.getMachineID(session),
      Allarme: true,
      Problem: problem,
      Error: details,
      asid: this.CurrentASID,
      tipo: 'error',
    });
  }

  private static describeChoice(
    isOutbound: boolean,
    state: BookingState,
    session: AuthInfo,
    lowestFare: LowestFare | undefined,
  ): LineFields {
    const { identity, promocode, searchReq } = state;
    const { depTime, arrTime, itinerary } = findJourney(isOutbound, state);
    if (!this.lastSearch || !searchReq) throw new Error('Nothing was searched for');
    const { StazPartenza, StazArrivo } = this.lastSearch;
    const { AdultNumber, ChildNumber, SeniorNumber, YoungNumber } = searchReq;
    return {
      MachineId: this.getMachineID(session),
      DataPartenza: DateHelper.DateToFormat(depTime),
      TrainNumber: itinerary.firstSegment[0]?.trainNumber,
      StazPartenza: isOutbound ? StazPartenza : StazArrivo,
      StazArrivo: isOutbound ? StazArrivo : StazPartenza,
      OraPartenza: `${DateHelper.DateToFormat(depTime, 'HH:mm')}-${DateHelper.DateToFormat(arrTime, 'HH:mm')}`,
      change: !identity.isSessionBuy(),
      paxcount: AdultNumber + ChildNumber + SeniorNumber + YoungNumber,
      faremin: lowestFare?.faremin,
      farecodemin: lowestFare?.farecodemin,
      tipoflusso: identity.currency ? FLOWS[identity.currency] : undefined,
      pricemin: lowestFare?.pricemin,
      canale: this.AppName,
      promocode: promocode?.code || null,
      asid: this.CurrentASID,
    };
  }

  /** The fields in the order given and as they are: the service that reads the lines knows no escaping. */
  private static writeLine(fields: LineFields): string {
    const pairs = Object.entries(fields).map(([name, value]) => `${name}=${value}`);
    return `${DateHelper.fromTimestampToFormat(Date.now(), 'DD/MM/YYYY HH:mm:ss:SSS')}-${pairs.join('&')}`;
  }
}
