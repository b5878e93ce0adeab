import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { SolutionData } from '~/models/booking/ancillaries/ancillary-solutions';
import type { BenefitUxRecap, LoyaltyBenefitMng } from '~/models/booking/ancillaries/loyalty-benefit-mng';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { PaxTypeMapper } from '~/models/booking/passengers/pax-type-mapper';
import { StationNamePipe } from '~/pipes/reference/station-name';
import { AncillaryCardBase } from './ancillary-card-base';
import type { OfferPrice } from './ancillary-offer';
import { AncillaryOffer, LOUNGE_SERVICES } from './ancillary-offer';

const INCLUDED: Readonly<Partial<Record<BenefitUxRecap['action'], string>>> = {
  included: 'BOOKING.ANCILLARY.ACTIONS.included',
  includedWithAddPax: 'BOOKING.ANCILLARY.ACTIONS.includedWithPax',
};

/** The lounge of the station where a journey begins. */
@Component({
  selector: 'ancillary-lounge-card',
  imports: [AncillaryOffer, StationNamePipe, TranslatePipe],
  template: `
    @let station = { dep: ssrInfo().data.LoungeStation | stationName };
    <ancillary-offer
      picture="./assets/img/ancillary/lounge.svg"
      [heading]="'BOOKING.ANCILLARY.Lounge.cardTitle' | translate: station"
      [text]="'BOOKING.ANCILLARY.Lounge.cardBody' | translate: station"
      [price]="price()"
      [included]="includedKey() && (includedKey() | translate)"
      [isChosen]="isSsrSelected()"
      [canChange]="canChange()"
      [servicesOf]="type"
      [services]="services"
      (toggled)="toggle()"
    />
  `,
})
export class AncillaryLoungeCardComponent extends AncillaryCardBase<
  AncillaryServiceTarget.Lounge,
  SolutionData[AncillaryServiceTarget.Lounge]
> {
  readonly type = AncillaryServiceTarget.Lounge;

  readonly benefit = input<LoyaltyBenefitMng | null>(null);

  protected readonly services = LOUNGE_SERVICES;
  protected readonly editData = computed(() => ({ station: this.ssrInfo().data.LoungeStation }));
  private readonly benefitMode = computed(() => {
    const benefit = this.benefit();
    const action = benefit?.getBenefitUxRecap().action ?? 'none';
    const { LoungeStation, Amount } = this.ssrInfo().data;
    // Once the accesses are used up, the next lounge costs what it costs everybody.
    const isPaid = action === 'selectable' && Amount > 0 && !benefit?.coversLounge(LoungeStation);
    return isPaid ? 'none' : action;
  });
  protected readonly includedKey = computed(() => INCLUDED[this.benefitMode()] ?? '');
  /** Nobody adds or removes what costs nothing anyway. */
  protected readonly canChange = computed(() => this.benefitMode() === 'selectable' || this.ssrInfo().data.Amount > 0);
  protected readonly price = computed<OfferPrice | null>(() => {
    if (this.benefitMode() !== 'none') return null;
    const { Amount } = this.ssrInfo().data;
    const seats = PaxTypeMapper.PassengerWithSeatsTotal(this.passengers());
    return this.isSsrSelected()
      ? { amount: Amount * seats, isTotal: true }
      : { amount: Amount, isPerPerson: seats > 1 };
  });
}
