import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { StepperButtonComponent } from '~/components/ui/stepper-button';
import { TvIcon } from '~/components/ui/tv-icon';
import { canAddPax, changePaxCount } from '~/models/booking/passengers/change-pax-count';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { IsTrainBusRoute, IsWhiteLabelCtx } from '~/models/booking/rules/route-kinds';
import { CommonHelper } from '~/models/common/common-helper';
import { EmployeeOffersType } from '~/models/reference/employee-offer-cls-of-svc';
import type { Station } from '~/models/reference/station';
import type { ComponentEvent } from '~/models/ui/component-event';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { Windows } from '~/services/ui/overlays/windows';

/** What the panel asks of the search form: whether something is chosen that keeps dogs at home. */
export interface PaxSearchForm {
  readonly value: {
    readonly loyaltySelected?: boolean | null;
    readonly isBuyWithCarnet?: boolean | null;
    /** -1 for public fares. A select gives it as text. */
    readonly employeeOfferType?: number | string | null;
  };
}

/** How many travel. The host stores what `update` gives and binds it back. */
@Component({
  selector: 'pax-selector-pnl',
  imports: [IonButton, SentenceCasePipe, StepperButtonComponent, TranslatePipe, TvIcon],
  templateUrl: './pax-selector-pnl.html',
  styleUrl: './pax-selector-pnl.css',
})
export class PaxSelectorPnlComponent {
  readonly stationFrom = input<Station | null>(null);
  readonly stationTo = input<Station | null>(null);
  readonly searchFormRef = input<PaxSearchForm>();
  readonly paxsData = input<Partial<JourneyPaxs> | null>(null);
  readonly update = output<ComponentEvent<JourneyPaxs, PaxSelectorPnlComponent>>();

  readonly jpData = computed<JourneyPaxs>(() => ({ ...ONE_ADULT, adult: 0, ...this.paxsData() }));

  protected readonly paxType = PaxType;
  protected readonly canAddAdult = computed(
    () => !this.isRouteComplete() || canAddPax(this.jpData(), PaxType.Adult, this.isWhitelabelCtx()),
  );
  private readonly isRouteComplete = computed(() => this.stationFrom() !== null && this.stationTo() !== null);
  private readonly isWhitelabelCtx = computed(() => IsWhiteLabelCtx(this.stationFrom(), this.stationTo()));

  private readonly alertUI = inject(AlertUI);
  private readonly windows = inject(Windows);
  private isModalOpen = false;

  getPaxsTot(paxs = this.jpData(), withPet = false): number {
    return paxs.adult + this.countOthers(paxs, withPet);
  }

  getPaxNrNoAdt(withPet = false): number {
    return this.countOthers(this.jpData(), withPet);
  }

  onDataChangeRequest(count: number, type: PaxType): void {
    if (this.applyMarketMandatoryRule()) {
      this.emitEvent(changePaxCount(this.jpData(), type, count, this.isWhitelabelCtx()));
    }
  }

  async openDetails(): Promise<void> {
    if (this.isModalOpen || !this.applyMarketMandatoryRule()) return;
    this.isModalOpen = true;
    try {
      const modal = await this.windows.open(
        NavPages.BOOKING_PAX_SELECTOR_MODAL,
        {
          paxs: this.jpData(),
          isWhitelabelCtx: this.isWhitelabelCtx(),
          isTrainAndBus: IsTrainBusRoute(this.stationFrom(), this.stationTo()),
          isPetSelectable: this.isPetSelectable(),
        },
        { cssClass: 'tv-modal-fit pax-selector-modal' },
      );
      const paxs = await modal.willClose;
      if (paxs) this.emitEvent(paxs);
    } finally {
      this.isModalOpen = false;
    }
  }

  /** The limits depend on the route. */
  applyMarketMandatoryRule(showToast = true): boolean {
    if (!this.isRouteComplete() && showToast) {
      this.alertUI.showToast('ROUTE_COMPLETE_MANDATORY', 'BOOKING', { cssClass: 'toast-promocode-kdr code-invalid' });
    }
    return this.isRouteComplete();
  }

  emitEvent(paxs: JourneyPaxs): void {
    this.update.emit({ payload: { ...paxs, passengers: [] }, emitter: this });
  }

  private isPetSelectable(): boolean {
    const { loyaltySelected, isBuyWithCarnet, employeeOfferType } = this.searchFormRef()?.value ?? {};
    const staffOffer = CommonHelper.GetEnumByValue(EmployeeOffersType, Number(employeeOfferType ?? -1));
    return !loyaltySelected && !isBuyWithCarnet && staffOffer === null;
  }

  private countOthers({ young, senior, child, infant, pet }: JourneyPaxs, withPet: boolean): number {
    return young + senior + child + infant + (withPet ? pet : 0);
  }
}
