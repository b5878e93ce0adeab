import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { AncillaryOffer, LOUNGE_SERVICES } from '~/components/booking/ancillaries/ancillary-offer';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import type { Currency } from '~/models/common/currency';
import type { LoungeEligibleData } from '~/models/ticket/ancillary-offers';
import { StationNamePipe } from '~/pipes/reference/station-name';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface LoungeModalParams {
  readonly loungeData: Pick<LoungeEligibleData, 'departureStations' | 'costToExpose'>;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    LoungeModalContent: LoungeModalParams;
  }
  interface WindowResults {
    LoungeModalContent: boolean;
  }
}

/** What lounges cost for a ticket that is bought already. Closes with true when the traveller takes them. */
@Component({
  selector: 'lounge-modal',
  imports: [
    AncillaryOffer,
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    SentenceCasePipe,
    StationNamePipe,
    TranslatePipe,
    TvWindowHeader,
  ],
  template: `
    <tv-window-header [heading]="'MANAGE_LOUNGE.ACCEPT' | translate | sentenceCase" (closed)="dismiss(false)" />
    <ion-content>
      @for (lounge of lounges(); track lounge.stationCode) {
        @let station = { dep: lounge.stationCode | stationName };
        <ancillary-offer
          picture="./assets/img/ancillary/lounge.svg"
          [heading]="'BOOKING.ANCILLARY.Lounge.cardTitle' | translate: station"
          [text]="'BOOKING.ANCILLARY.Lounge.cardBody' | translate: station"
          [price]="lounge.price"
          [isChosen]="true"
          [canChange]="false"
          [servicesOf]="type"
          [services]="services"
        />
      }
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <ion-button expand="block" (click)="dismiss(true)">
          {{ 'MANAGE_LOUNGE.ACCEPT' | translate | sentenceCase }}
        </ion-button>
        <ion-button expand="block" fill="clear" (click)="dismiss(false)">
          {{ 'MANAGE_LOUNGE.REJECT' | translate }}
        </ion-button>
      </ion-toolbar>
    </ion-footer>
  `,
  styles: `
    ancillary-offer {
      block-size: auto;
      margin: var(--tv-3) var(--tv-4);
    }
  `,
})
export class LoungeModalContent {
  readonly params = input.required<LoungeModalParams>();

  protected readonly type = AncillaryServiceTarget.Lounge;
  protected readonly services = LOUNGE_SERVICES;
  /** A station for which nothing was quoted has no lounge to sell. */
  protected readonly lounges = computed(() => {
    const { departureStations, costToExpose = [] } = this.params().loungeData;
    return departureStations.flatMap((stationCode) => {
      const quotation = costToExpose.find((cost) => cost.stationCode === stationCode);
      if (!quotation) return [];
      const { costTotal: amount, currency } = quotation;
      return [{ stationCode, price: { amount, currency: currency as Currency, isTotal: true } }];
    });
  });

  private readonly window = inject<OpenWindow<boolean>>(OpenWindow);

  protected dismiss(isAccepted: boolean): void {
    void this.window.close(isAccepted);
  }
}
