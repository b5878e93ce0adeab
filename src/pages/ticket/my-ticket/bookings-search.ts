import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { FindBookingAnswer } from '~/models/api/booking-messages';
import type { Booking } from '~/models/api/booking-records';
import { ErrorApi } from '~/models/api/error-api';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { BookingSvc } from '~/services/booking/booking-svc';

const ENOUGH_OPEN_BOOKINGS = 3;

/** Looks through the customer's bookings, page by page, for those that are still to be travelled. */
@Injectable({ providedIn: 'root' })
export class BookingsSearch {
  private readonly bookingSvc = inject(BookingSvc);
  private readonly cacheSvc = inject(CacheSvc);

  /**
   * All that was found on the way, open or not, with where to go on: 0 when nothing is left. What came before a failure
   * is not lost: only that of the first page comes as a value.
   */
  async findBookings(cursor: number, maxRequests: number): Promise<FindBookingAnswer | ErrorApi> {
    const Bookings: Booking[] = [];
    let LastId = cursor;
    for (let request = 1; request <= maxRequests; request++) {
      const answer = await this.findPage(LastId);
      if (answer instanceof ErrorApi) {
        if (request === 1) return answer;
        break;
      }
      const found = (answer.Bookings ?? []).filter(Boolean);
      Bookings.push(...found);
      LastId = answer.LastId === LastId ? 0 : answer.LastId;
      const open = Bookings.filter(({ IsClosedBooking }) => IsClosedBooking === false);
      if (!LastId || found.length === 0 || open.length >= ENOUGH_OPEN_BOOKINGS) break;
    }
    return { Bookings, LastId };
  }

  private async findPage(lastId: number): Promise<FindBookingAnswer | ErrorApi> {
    const page = this.bookingSvc.findBooking(lastId, { timeoutRetries: 1 });
    const answer = await firstValueFrom(lastId === 0 ? this.cacheSvc.get(CacheKey.Tickets, page) : page);
    if (answer instanceof ErrorApi) this.cacheSvc.invalidate([CacheKey.Tickets]);
    return answer;
  }
}
