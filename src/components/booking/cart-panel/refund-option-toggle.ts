import type { Signal } from '@angular/core';
import { Component, computed, DestroyRef, inject, output, signal } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { AncillaryCard, AncillaryEventMsg } from '~/models/booking/ancillaries/ancillary-events';
import { AncillaryEvents } from '~/models/booking/ancillaries/ancillary-events';
import type { RefundOptionSolutions } from '~/models/booking/ancillaries/refund-option';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { AncillaryRefundOptHelper } from '~/services/booking/ancillary-refund-opt-helper';
import { EventsMng } from '~/services/ui/events-mng';
import { StackView } from '~/services/ui/navigation/stack-view';
import { Popovers } from '~/services/ui/overlays/popovers';
import { PopoverInfoComponent } from '~/shared/ui/popover-info';

/** The card on the passengers page that has the option to sell. It shows nothing itself. */
export interface RefundOptionCard extends AncillaryCard {
  readonly type: AncillaryServiceTarget.RefundOption;
  /** The page on which it stands. Another of the same kind may lie under it. */
  readonly page: StackView;
  /** The option may also be taken out again where the booking is paid. */
  readonly isSelected: Signal<boolean>;
  dispatchAction(selected: boolean): void;
}

type Offer = AncillaryEventMsg<RefundOptionSolutions, RefundOptionCard>;

declare module '~/services/ui/events-mng' {
  interface EventPayloads {
    [AncillaryEvents.AvailabilityStatus]: Offer | AncillaryEventMsg;
  }
}

const READING_TIME_MSEC = 10_000;

const isRefundOption = (message: Offer | AncillaryEventMsg): message is Offer =>
  message.instance.type === AncillaryServiceTarget.RefundOption && !!message.data;

/** Sells the refund option once the passengers page has one to offer. */
@Component({
  selector: 'refund-option-toggle',
  imports: [IonToggle, SafeHtmlPipe, TranslatePipe, TvIcon],
  template: `
    @if (refundOptVM(); as vm) {
      <ion-toggle
        labelPlacement="end"
        justify="start"
        [checked]="isRefundOptSelected()"
        (ionChange)="offer()?.instance.dispatchAction($event.detail.checked)"
      >
        <span [innerHTML]="vm.mainText | safeHtml"></span>
      </ion-toggle>
      <button
        type="button"
        class="tv-icon-button"
        [attr.aria-label]="'BOOKING.ANCILLARY.RefundOption.MORE_INFO' | translate"
        (click)="openMoreInfo(vm.tooltipText, $event)"
      >
        <tv-icon name="info" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 0 100%;
      align-items: center;
      font: var(--tv-text-label);
      font-weight: 400;
    }
    /* a phone on its side has no height for a line more */
    @media (max-height: 30rem) {
      :host {
        flex: 1 1 14rem;
      }
    }
    ion-toggle {
      flex: 1;
    }
    button {
      margin-inline-end: calc(-1 * var(--tv-3));
    }
    /* a phone on its side has room beside the total, and none above it */
    @media (max-height: 30rem) and (min-width: 40rem) {
      :host {
        flex: 4 0 16rem;
      }
    }
  `,
})
export class RefundOptionToggle {
  readonly offered = output();

  private readonly helper = inject(AncillaryRefundOptHelper);
  private readonly popovers = inject(Popovers);
  private readonly language = inject(TranslateService).currentLang;

  protected readonly offer = signal<Offer | null>(null);
  protected readonly isRefundOptSelected = computed(() => this.offer()?.instance.isSelected() ?? false);
  protected readonly refundOptVM = computed(() => {
    const offer = this.offer();
    this.language();
    return offer && this.helper.getLabelsAndDataByPageCtx(offer.data, 'StepPassengers');
  });

  constructor() {
    const page = inject(StackView);
    const offers = inject(EventsMng).subscribe(AncillaryEvents.AvailabilityStatus, (message) => {
      if (isRefundOption(message) && message.instance.page === page) this.take(message);
    });
    inject(DestroyRef).onDestroy(() => offers.unsubscribe());
  }

  protected openMoreInfo(mainText: string, event: Event): void {
    const infoObj = { autoDismissMSec: READING_TIME_MSEC, mainText };
    void this.popovers.open(PopoverInfoComponent, { infoObj }, event);
  }

  private take(offer: Offer): void {
    this.offer.set(offer);
    this.offered.emit();
  }
}
