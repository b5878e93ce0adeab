import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { PaxType } from '~/models/booking/passengers/pax-type';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { TextsPipe } from '~/pipes/ui/texts-pipe';

/** They pay an adult's price where a fare has none for them. */
const PAYING_AS_ADULTS: readonly string[] = [PaxType.Senior, PaxType.Child];

/** What the passengers of one type pay for a journey: "€ 49,90 x 2". */
@Pipe({ name: 'paxFarePrice', pure: false })
export class PaxFarePricePipe extends TextsPipe implements PipeTransform {
  transform(
    journey: Pick<JourneyView, 'fareElected'> | null | undefined,
    paxType: string,
    count: number,
    identity: Pick<BookingIdentity, 'currency'> | null | undefined,
  ): string {
    const currency = identity?.currency;
    return this.remember([journey, paxType, count, currency], () => {
      const fareOf = (type: string) => journey?.fareElected?.PaxFares?.find(({ PaxType }) => PaxType === type);
      const fare = fareOf(paxType) ?? (PAYING_AS_ADULTS.includes(paxType) ? fareOf(PaxType.Adult) : undefined);
      if (!fare) return paxType === PaxType.Infant ? String(this.texts.getItemByKey('BOOKING.FREE')) : '';
      const price = this.write(fare.DiscountedPaxFarePrice, currency);
      return count > 1 ? `${price} x ${count}` : price;
    });
  }

  private write(price: number, currency: string | null | undefined): string {
    const symbol = this.texts.getCurrencyByCode(currency)?.symbol ?? '';
    return currency === Currency.Euro ? `${symbol} ${price.toFixed(2).replace('.', ',')}` : `${price} ${symbol}`;
  }
}
