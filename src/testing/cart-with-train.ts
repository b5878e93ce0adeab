import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import type { Cart } from '~/models/booking/cart/cart';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { SearchRequest } from '~/models/booking/search/search-request';
import { TrainSearch } from '~/services/booking/search/train-search';
import { createJourneyView } from './booking-fixtures';

const DAYS_AHEAD = 21;

const createAdult = (name: string, passengerNumber: number): Passenger => ({
  name,
  surname: 'Rossi',
  email: `${name.toLowerCase()}@example.com`,
  phone: '+39 320 0000000',
  paxType: PaxType.Adult,
  usercode: '',
  passengerNumber,
});

/** The cart with the day's first train from Rome, or a later one, as it is before a hold: searched for and with named adults. */
export async function putTrainInCart(
  cart: Cart,
  ArrivalStation = 'MC_',
  names: readonly string[] = ['Ada'],
  position = 0,
): Promise<Cart> {
  const request = new SearchRequest({ DepartureStation: 'RMT', ArrivalStation, AdultNumber: names.length });
  const day = new Date();
  day.setDate(day.getDate() + DAYS_AHEAD);
  request.composeDates(day);
  const { answer } = await lastValueFrom(TestBed.inject(TrainSearch).getAvailableTrains(request));
  const journey = answer.JourneyDateMarkets?.[0].Journeys?.[position];
  const fareElected = journey?.Segments[0].Fares?.[0];
  if (!journey || !fareElected) throw new Error(`The simulated operator sells no train to ${ArrivalStation}`);
  const paxs = { ...ONE_ADULT, adult: names.length, passengers: names.map(createAdult) };
  return cart.with({ journeyOut: createJourneyView(journey, { fareElected }), paxs });
}
