import { SearchRequest } from './search-request';

/** Trains don't reach a port: the request asks for those of the station where they meet the boat. */
export function askForHub(request: SearchRequest): SearchRequest {
  const { InfoBoat: boat, DepartureStation, ArrivalStation } = request;
  if (boat?.code === ArrivalStation) return new SearchRequest({ ...request, ArrivalStation: boat.stationHub });
  if (boat?.code === DepartureStation) return new SearchRequest({ ...request, DepartureStation: boat.stationHub });
  return request;
}
