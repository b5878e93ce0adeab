import { DateHelper } from '~/models/common/date-helper';
import type { JourneySide } from '~/models/reference/journey-enums';
import type { BestPriceSearchRefs } from './best-price-days';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { SearchRequest } from './search-request';

const NO_LAST_DAY = new Date(2727, 9, 27);

export function readBestPriceRefs(
  request: SearchRequest,
  side: JourneySide,
  identity: BookingIdentity,
): BestPriceSearchRefs {
  const { RoundTrip, IntervalStartDateTime, RoundTripIntervalEndDateTime } = request;
  const outbound = DateHelper.JsonToDate(IntervalStartDateTime, true) ?? DateHelper.NowInItaly();
  const carnet = findCarnet(identity);
  const inbound = RoundTrip ? DateHelper.JsonToDate(RoundTripIntervalEndDateTime, true) : null;
  return {
    userSearchReq: request,
    dates: { outbound, inbound },
    selectableDateMax: carnet?.endDate ?? NO_LAST_DAY,
    validDates: carnet?.validDates,
    side,
  };
}

/** The one that pays, or that has paid the ticket. */
function findCarnet({ carnet, ticket }: BookingIdentity) {
  const asset = ticket?.asset;
  return carnet ?? (asset && 'carnetId' in asset ? asset : null);
}
