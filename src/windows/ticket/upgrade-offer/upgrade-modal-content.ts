/*
 * Offers the holder of a bought ticket one better class, with its picture, price and services, and
 * closes with a yes or no. What is shown is computed from `upgradeData`, mostly by way of its
 * class of service, with a fallback for a class that isn't known. Each step of the traveller,
 * seeing, accepting or refusing, goes through `report`, which tells both the analytics and the
 * customer service. The answer is reported before the window closes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { OfferService } from '~/components/booking/ancillaries/ancillary-offer';
import { AncillaryOffer } from '~/components/booking/ancillaries/ancillary-offer';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import { AnalyticsAncillaryAction } from '~/models/analytics/analytics-value';
import { UpgradeTrackingOperation } from '~/models/api/customer-messages';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import { UpgradeClassOfService, UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import type { UpgradeEligibleData } from '~/models/ticket/ancillary-offers';
import { createUpgradeTracking } from '~/models/ticket/upgrade-tracking';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface UpgradeModalParams {
  readonly upgradeData: UpgradeEligibleData;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    UpgradeModalContent: UpgradeModalParams;
  }
  interface WindowResults {
    UpgradeModalContent: boolean;
  }
}

/**
 * Shared by two of the classes below; the third has an armchair with a text of its own.
 */
const ARMCHAIR: OfferService = { icon: 'armchair', key: 'COMFORTABLE_ARMCHAIR' };

/**
 * Keyed by plain strings, because the class comes with the offer and may be one without an entry.
 * `Partial` makes the type admit that, so a reader has to handle undefined.
 */
const SERVICES: Readonly<Partial<Record<string, readonly OfferService[]>>> = {
  [UpgradeClassOfService.SP]: [
    { icon: 'fast-track', key: 'FAST_TRACK' },
    ARMCHAIR,
    { icon: 'catering-dedicato', key: 'CATERING' },
  ],
  [UpgradeClassOfService.SX]: [ARMCHAIR],
  [UpgradeClassOfService.PC]: [
    { icon: 'lounge-seat', key: 'LOUNGE_ACCESS' },
    { icon: 'monitor', key: 'TABLET', note: 'TABLET_DESC' },
    { icon: 'armchair', key: 'COMFORTABLE_ARMCHAIR_QUILLOR' },
    { icon: 'catering-dedicato', key: 'CATERING_QUILLOR' },
  ],
};

/** A better class for a ticket that is bought already. Closes with true when the traveller takes it. */
@Component({
  selector: 'upgrade-modal',
  imports: [AncillaryOffer, IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvSheetHeader],
  template: `
    @let target = { class: productTargetName() };
    <div class="tv-modal-body">
      <tv-sheet-header [heading]="'MANAGE_UPGRADE.TITLE' | translate: target" (closed)="dismiss(false)" />
      <p [innerHTML]="'MANAGE_UPGRADE.DETAIL' | translate: target | safeHtml"></p>
      <h2 class="tv-sr-only">{{ 'BOOKING.ANCILLARY.ProductUpgrade.Standalone.serviceHead' | translate }}</h2>
      <ancillary-offer
        [picture]="picture()"
        [heading]="productTargetName()"
        [price]="price()"
        [isChosen]="true"
        [canChange]="false"
        [servicesOf]="services().length ? productTargetName() : ''"
        [services]="services()"
      />
      <ion-button expand="block" (click)="dismiss(true)">
        {{ 'MANAGE_UPGRADE.ACCEPT' | translate | sentenceCase }}
      </ion-button>
      <ion-button expand="block" fill="clear" (click)="dismiss(false)">
        {{ 'MANAGE_UPGRADE.REJECT' | translate }}
      </ion-button>
    </div>
  `,
  styles: `
    p {
      margin: 0 0 var(--tv-4);
      font: var(--tv-text-body);
    }
    ancillary-offer {
      block-size: auto;
      margin-block-end: var(--tv-4);
    }
    ion-button {
      margin: var(--tv-2) 0 0;
    }
  `,
})
export class UpgradeModalContent {
  readonly params = input.required<UpgradeModalParams>();

  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly customerSvc = inject(CustomerSvc);
  private readonly window = inject<OpenWindow<boolean>>(OpenWindow);

  private readonly upgradeData = computed(() => this.params().upgradeData);
  /**
   * Undefined for a class without a mapping, hence the `?.` and the fallbacks where it is read.
   */
  private readonly info = computed(() => UpgradeMapping.getUpgradeInfo(this.upgradeData().classOfService));
  /** Of a class that the app doesn't know, its code. */
  protected readonly productTargetName = computed(() => this.info()?.productClass ?? this.upgradeData().classOfService);
  /**
   * Without a mapping the picture is that of Kelvra, while the name falls back to the bare code,
   * so the two needn't match. The file names are in lower case: a code `AB` would give
   * `ab-smartphone.jpg`.
   */
  protected readonly picture = computed(() => {
    const code = this.info()?.productClassCode ?? ProductClass.Kelvra;
    return `./assets/img/product-compare/${code.toLowerCase()}-smartphone.jpg`;
  });
  /**
   * The code is put in upper case for this lookup only; `info` gets it as it came. With an empty
   * list the template also passes an empty `servicesOf`.
   */
  protected readonly services = computed(() => SERVICES[this.upgradeData().classOfService.toUpperCase()] ?? []);
  /**
   * A cost of 0 counts as no price, just like a missing one. A cost of 15 gives an amount of 15
   * per person.
   */
  protected readonly price = computed(() => {
    const { costToExpose: amount } = this.upgradeData();
    return amount ? { amount, isPerPerson: true } : null;
  });

  /**
   * Runs when the opening transition has ended, so the offer is reported as seen once it is on the
   * screen, and again if the view is entered again.
   */
  ionViewDidEnter(): void {
    this.report(AnalyticsAncillaryAction.ShowOffer, UpgradeTrackingOperation.View);
  }

  /**
   * The cross in the header and the reject button both come here with false, so closing by the
   * cross is reported as a refusal too.
   */
  protected dismiss(isAccepted: boolean): void {
    if (isAccepted) this.report(AnalyticsAncillaryAction.AgreeOffer, UpgradeTrackingOperation.Confirm);
    else this.report(AnalyticsAncillaryAction.RefuseOffer, UpgradeTrackingOperation.Cancel);
    void this.window.close(isAccepted);
  }

  /** Nobody waits for it. */
  private report(
    action: Parameters<AnalyticsSvc['trackEventAncillaryUpgrade']>[0],
    operation: UpgradeTrackingOperation,
  ): void {
    // `void` marks the promise as left alone on purpose. The second report is an observable, which
    // may do nothing until someone subscribes, so the empty `subscribe()` has to stay. Both
    // reports of a visit describe the same `upgradeData` and differ in the operation.
    void this.analyticsSvc.trackEventAncillaryUpgrade(action);
    this.customerSvc.trackingUpgrade(createUpgradeTracking(this.upgradeData(), operation)).subscribe();
  }
}
