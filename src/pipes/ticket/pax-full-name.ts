import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { Passenger } from '~/models/booking/passengers/passengers';

@Pipe({ name: 'paxFullName' })
export class PaxFullNamePipe implements PipeTransform {
  transform(
    passengers: readonly Pick<Passenger, 'passengerNumber' | 'name' | 'surname'>[] | null | undefined,
    passengerNumber: number,
  ): string {
    const passenger = passengers?.find((one) => one.passengerNumber === passengerNumber);
    return passenger ? `${passenger.name} ${passenger.surname}` : '';
  }
}
