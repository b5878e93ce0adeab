import { Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { SolutionData } from '~/models/booking/ancillaries/ancillary-solutions';
import { readUpgrade } from '~/models/booking/ancillaries/read-upgrade';
import { UpgradeClassOfService } from '~/models/booking/fares/upgrade-mapping';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { PaxTypeMapper } from '~/models/booking/passengers/pax-type-mapper';
import { StationNamePipe } from '~/pipes/reference/station-name';
import { AncillaryCardBase } from './ancillary-card-base';
import type { OfferPrice, OfferService } from './ancillary-offer';
import { AncillaryOffer } from './ancillary-offer';

const FAST_TRACK: OfferService = { icon: 'fast-track', key: 'FAST_TRACK' };

const SERVICES: Readonly<Partial<Record<UpgradeClassOfService, readonly OfferService[]>>> = {
  [UpgradeClassOfService.SP]: [FAST_TRACK, { icon: 'seat', key: 'SEAT' }, { icon: 'snack', key: 'SNACK' }],
  [UpgradeClassOfService.PC]: [
    { icon: 'lounge-tirvo', key: 'LOUNGE_ACCESS' },
    FAST_TRACK,
    { icon: 'food-premium', key: 'CATERING_QUILLOR' },
    { icon: 'extra-spazio', key: 'COMFORTABLE_ARMCHAIR_QUILLOR' },
  ],
};

/** A better class on a journey, for the difference of the fares. */
@Component({
  selector: 'ancillary-upgrade-card',
  imports: [AncillaryOffer, StationNamePipe, TranslatePipe],
  template: `
    @if (upgrade(); as upgrade) {
      @let segment = ssrInfo().data.segment;
      @let texts =
        {
          dep: segment.DepartureStation | stationName,
          arr: segment.ArrivalStation | stationName,
          prod: upgrade.info.productClass,
        };
      <ancillary-offer
        [picture]="'./assets/img/product-compare/' + upgrade.info.productClassCode.toLowerCase() + '-smartphone.jpg'"
        [heading]="'BOOKING.ANCILLARY.ProductUpgrade.cardTitle' | translate: texts"
        [text]="'BOOKING.ANCILLARY.ProductUpgrade.cardBody' | translate: texts"
        [price]="price()"
        [isChosen]="isSsrSelected()"
        [servicesOf]="upgrade.info.productClass"
        [services]="services()"
        (toggled)="toggle()"
      />
    }
  `,
})
export class AncillaryUpgradeCardComponent extends AncillaryCardBase<
  AncillaryServiceTarget.ProductUpgrade,
  SolutionData[AncillaryServiceTarget.ProductUpgrade]
> {
  readonly type = AncillaryServiceTarget.ProductUpgrade;

  protected readonly upgrade = computed(() => readUpgrade(this.ssrInfo().data, this.passengers()));
  protected readonly services = computed(() => {
    const code = this.upgrade()?.info.classOfServiceCode;
    return (code && SERVICES[code]) ?? [];
  });
  protected readonly editData = computed(() => {
    const { segment, upgrade } = this.ssrInfo().data;
    return {
      segmentKey: segment.SegmentSellKey,
      upgradedFareCOS: upgrade.UpgradeClassOfService,
      amount: this.upgrade()?.amount ?? 0,
    };
  });
  protected readonly price = computed<OfferPrice>(() =>
    this.isSsrSelected()
      ? { amount: this.ssrInfo().data.upgrade.Amount, isTotal: true }
      : { amount: this.editData().amount, isPerPerson: PaxTypeMapper.PassengerWithSeatsTotal(this.passengers()) > 1 },
  );
}
