import { ENV } from '../src/config/env';
import type { HoldBookingBody } from '../src/models/api/composed-messages';
import type {
  GetAvailableTrainsAnswer,
  GetBookingAnswer,
  HoldBookingAnswer,
  ManagePaymentAnswer,
  PaymentNode,
} from '../src/models/api/booking-messages';
import type { Fare, Journey } from '../src/models/api/booking-records';
import type { ApiAnswer, ApiWarning } from '../src/models/api/envelope';
import type { LoginAnswer } from '../src/models/api/session-messages';
import { PaxType } from '../src/models/booking/passengers/pax-type';
import { PaymentCode, PaymentType } from '../src/models/booking/payment/payment-enums';
import { endOfDay, wireDate } from './frame/clock';
import { answerCardIssuer } from './payment-walk';
import type { Simulator } from './simulator';

const { booking, session } = ENV.api;

type Answer<T> = T & Partial<ApiWarning>;

export interface Choice {
  readonly journey: Journey;
  readonly fare: Fare;
}

export interface SearchOptions {
  readonly from?: string;
  readonly to?: string;
  readonly inDays?: number;
  readonly backInDays?: number;
  readonly passengers?: readonly PaxType[];
  readonly more?: object;
}

const PASSWORD = 'Simulated-1!';
const FIRST_NAMES = ['Anna', 'Ugo', 'Leo', 'Mia', 'Ada', 'Ivo', 'Eva', 'Pio', 'Lia', 'Teo'];

export const CARD: Partial<PaymentNode> = {
  PaymentMethodType: PaymentType.ExternalAccount,
  PaymentMethodCode: PaymentCode.Visa3ds,
  AccountNumber: '4111111111111111',
  AccountNumberId: 0,
  PaymentFields: [{ FieldName: 'CC::VerificationCode', FieldValue: '123' }],
  ThreeDSecureAuthReq: {
    BrowserAccept: '',
    BrowserUserAgent: '',
    IPAddress: '',
    TermUrl: ENV.api.THREEDS_TERM_URL.request,
  },
};

/** Talks to the simulated operator as the app does, for tests of the operator itself. */
export class BookingClient {
  private constructor(
    readonly simulator: Simulator,
    readonly login: LoginAnswer,
  ) {}

  static async open(simulator: Simulator, username?: string): Promise<BookingClient> {
    const { anonymous } = ENV.credentials;
    const Login = username
      ? { Username: `${username}@example.com`, Password: PASSWORD }
      : { Username: anonymous.username, Password: anonymous.password };
    const body = JSON.stringify({ Login });
    const response = await simulator.fetch(ENV.api.BASE_URL + session.login, { method: 'POST', body });
    return new BookingClient(simulator, (await response.json()) as LoginAnswer);
  }

  /** A refusal comes as its body. */
  async call<T = ApiAnswer>(path: string, body: object = {}): Promise<Answer<T>> {
    const response = await this.simulator.fetch(ENV.api.BASE_URL + path, {
      method: 'POST',
      body: JSON.stringify({ Signature: this.login.Signature, SourceSystem: 3, ...body }),
    });
    return (await response.json()) as Answer<T>;
  }

  search(options: SearchOptions = {}): Promise<Answer<GetAvailableTrainsAnswer>> {
    const { from = 'RMT', to = 'MC_', inDays = 9, backInDays, passengers = [PaxType.Adult], more } = options;
    const count = (type: PaxType) => passengers.filter((passenger) => passenger === type).length;
    const day = (days: number) => this.simulator.clock.italy().plus({ days });
    const back = day(backInDays ?? 0);
    return this.call(booking.getAvailableTrains, {
      GetAvailableTrains: {
        RoundTrip: backInDays !== undefined,
        DepartureStation: from,
        ArrivalStation: to,
        IntervalStartDateTime: wireDate(day(inDays).startOf('day').toMillis()),
        IntervalEndDateTime: wireDate(endOfDay(day(inDays))),
        RoundTripIntervalStartDateTime: wireDate(back.startOf('day').toMillis()),
        RoundTripIntervalEndDateTime: wireDate(endOfDay(back)),
        AdultNumber: count(PaxType.Adult),
        YoungNumber: count(PaxType.Young),
        ChildNumber: count(PaxType.Child),
        SeniorNumber: count(PaxType.Senior),
        InfantNumber: 0,
        CurrencyCode: 'EUR',
        ShowFareBasisRestrictionRules: true,
        ...more,
      },
    });
  }

  /** The fare with this code on the day's first trains, one for each side. */
  async choose(code: string, options?: SearchOptions): Promise<Choice[]> {
    const { JourneyDateMarkets } = await this.search(options);
    return (JourneyDateMarkets ?? []).map(({ Journeys }) => {
      for (const journey of Journeys ?? []) {
        const fare = journey.Segments[0].Fares?.find(({ FareBasisCode }) => FareBasisCode === code);
        if (fare) return { journey, fare };
      }
      throw new Error(`No train sells ${code}`);
    });
  }

  hold(
    choices: readonly Choice[],
    passengers: readonly PaxType[] = [PaxType.Adult],
    more: Partial<HoldBookingBody> = {},
  ): Promise<Answer<HoldBookingAnswer>> {
    return this.call(booking.holdBooking, {
      Journeys: choices.map(({ journey, fare }) => ({
        CurrencyCode: 'EUR',
        JourneySellKey: journey.JourneySellKey,
        FareSellKey: fare.FareSellKey,
      })),
      Passengers: passengers.map((type, index) => ({
        PaxType: type,
        FirstName: FIRST_NAMES[index],
        LastName: 'Rossi',
        EmailAddress: 'rossi@example.com',
      })),
      ...more,
    });
  }

  pay(payment: Partial<PaymentNode>): Promise<Answer<ManagePaymentAnswer>> {
    const Expiration = wireDate(this.simulator.clock.italy().plus({ months: 12 }).toMillis());
    return this.call(booking.managePayment, {
      CustomerId: null,
      Payment: { PaymentAccountType: -1, PaymentID: -1, Expiration, ...payment },
    });
  }

  /** With the issuer's page on the way. */
  async payByCard(decision: 'Confirm' | 'Refuse' = 'Confirm', card = CARD): Promise<Answer<ManagePaymentAnswer>> {
    const first = await this.pay(card);
    const page = first.Payment?.ThreeDSecureAuthRes?.ValidationTDSPaReq;
    if (!page) return first;
    const ThreeDSecureAcsResponse = await answerCardIssuer(this.simulator, page, decision);
    return this.pay({ ...card, ThreeDSecureAuthReq: null, ThreeDSecureAcsResponse });
  }

  readTicket(PNR: string, FirstName = 'Anna', LastName = 'Rossi'): Promise<Answer<GetBookingAnswer>> {
    return this.call(booking.getBooking, { PNR, FirstName, LastName });
  }
}
