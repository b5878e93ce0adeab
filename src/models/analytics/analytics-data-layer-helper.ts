import type { BookingState } from '~/models/booking/booking-state';
import type { SearchRequest } from '~/models/booking/search/search-request';
import { DateHelper } from '~/models/common/date-helper';
import type { AuthInfo } from '~/models/customer/auth-info';
import { AnalyticsEventParam } from './analytics-event';
import { DataLayer } from './analytics-report';
import type { ReportBundle } from './analytics-report';
import type { AnalyticsSnapshot } from './analytics-snapshot';
import { AnalyticsUserProperty } from './analytics-user-property';
import { AnalyticsValue } from './analytics-value';
import { longDate, requestRouteText } from './route-text';

/** What events tell of the traveller and of the route: while nothing is searched, of the one that was searched last. */
export class AnalyticsDataLayerHelper {
  private lastSearchReq: SearchRequest | null = null;

  createBundle(dataLayer: DataLayer | undefined, { booking, auth }: AnalyticsSnapshot): ReportBundle {
    switch (dataLayer) {
      case DataLayer.UserAndRoute:
        return this.createUserAndRouteBundle(booking, auth);
      case DataLayer.All:
        return this.createAllDataLayerBundle(booking, auth);
      case DataLayer.UserAndDates:
        return this.createRouteSearchBundle(booking, auth);
      case DataLayer.Login:
        return this.createLoginBundle(auth);
      default:
        return {};
    }
  }

  getUserData({ Agent }: AuthInfo): ReportBundle {
    return {
      [AnalyticsUserProperty.LOGGATO]: Agent ? AnalyticsValue.YesCapitalized : AnalyticsValue.NoCapitalized,
      [AnalyticsUserProperty.USER_TIRVOSTAR_CODE]: Agent?.CustomerId ?? '',
    };
  }

  getRoute(booking: BookingState): ReportBundle {
    const { searchReq, route } = booking;
    const isSearched = !!searchReq && searchReq.DepartureStation + searchReq.ArrivalStation !== '';
    if (isSearched) this.lastSearchReq = searchReq;

    const request = this.lastSearchReq;
    const dates = isSearched || route.dep ? sessionDates(booking) : requestDates(request);
    return {
      [AnalyticsEventParam.ROUTE]: request ? requestRouteText(request) : '',
      [AnalyticsEventParam.DEPARTURE_DATE_OUTBOUND]: request ? longDate(dates.outbound) : '',
      [AnalyticsEventParam.DEPARTURE_DATE_INBOUND]: request ? longDate(dates.inbound) : '',
    };
  }

  createUserAndRouteBundle(booking: BookingState, auth: AuthInfo): ReportBundle {
    const { [AnalyticsEventParam.ROUTE]: route } = this.getRoute(booking);
    return { [AnalyticsEventParam.ROUTE]: route, ...this.getUserData(auth) };
  }

  createAllDataLayerBundle(booking: BookingState, auth: AuthInfo): ReportBundle {
    return { ...this.getRoute(booking), ...this.getUserData(auth) };
  }

  createRouteSearchBundle(booking: BookingState, auth: AuthInfo): ReportBundle {
    const { [AnalyticsEventParam.ROUTE]: _, ...dates } = this.getRoute(booking);
    return { ...this.getUserData(auth), ...dates };
  }

  /** Whoever logs in has not searched yet. */
  createLoginBundle(auth: AuthInfo): ReportBundle {
    this.lastSearchReq = null;
    const { [AnalyticsUserProperty.LOGGATO]: isLogged } = this.getUserData(auth);
    return { [AnalyticsEventParam.ROUTE]: '', [AnalyticsUserProperty.LOGGATO]: isLogged };
  }
}

interface Departures {
  readonly outbound: Date | null;
  readonly inbound: Date | null;
}

/** Of the trains where they are chosen. */
function sessionDates({ dates, cart }: BookingState): Departures {
  return {
    outbound: cart.journeyOut?.depTime ?? dates.outbound,
    inbound: dates.inbound && (cart.journeyIn?.depTime ?? dates.inbound),
  };
}

function requestDates(request: SearchRequest | null): Departures {
  const back = request?.RoundTrip ? request.RoundTripIntervalStartDateTime : null;
  return {
    outbound: DateHelper.JsonToDate(request?.IntervalStartDateTime, true),
    inbound: DateHelper.JsonToDate(back, true),
  };
}
