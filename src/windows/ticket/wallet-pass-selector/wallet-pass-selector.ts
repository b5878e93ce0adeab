/*
 * Lets the traveller tick passengers for each journey that is still ahead and closes with the list
 * of ticks. The journeys and passengers are computed from the ticket in the params. `onPaxChange`
 * keeps the ticks in `passengersSelected`, which `submitRequest` hands to `dismiss`.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { DateHelper } from '~/models/common/date-helper';
import type { Ticket } from '~/models/ticket/ticket';
import { findJourneysAhead } from '~/models/ticket/ticket-progress';
import type { WalletPassSelection } from '~/models/ticket/ticket-sharing-config';
import { StationNamePipe } from '~/pipes/reference/station-name';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface WalletPassSelectorParams {
  readonly model?: Ticket;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    WalletPassSelector: WalletPassSelectorParams;
  }
  interface WindowResults {
    WalletPassSelector: readonly WalletPassSelection[];
  }
}

/** Whose passes for which journey go into the wallet. Closes with what was ticked, in that order. */
@Component({
  selector: 'wallet-pass-selector',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    SentenceCasePipe,
    StationNamePipe,
    TranslatePipe,
    TvCheck,
    TvIcon,
    TvWindowHeader,
  ],
  templateUrl: './wallet-pass-selector.html',
  styleUrl: './wallet-pass-selector.css',
})
export class WalletPassSelector {
  /**
   * May stay empty: without a ticket both lists are empty and nothing can be ticked.
   */
  readonly params = input<WalletPassSelectorParams>({});

  protected readonly model = computed(() => this.params().model);
  /** Those still to depart. */
  protected readonly journeysAvailable = computed(() => {
    // The clock is not a signal, so passing time alone doesn't renew the list; a new ticket does.
    const ticket = this.model();
    return ticket ? findJourneysAhead(ticket, DateHelper.NowInItaly()) : [];
  });
  protected readonly passengers = computed(() => this.model()?.journeyPaxs?.passengers ?? []);
  /**
   * Writable like a plain signal, but emptied when another ticket arrives, so ticks for one ticket
   * never end up with the next.
   */
  protected readonly passengersSelected = linkedSignal<Ticket | undefined, readonly WalletPassSelection[]>({
    source: this.model,
    computation: () => [],
  });

  private readonly window = inject<OpenWindow<readonly WalletPassSelection[]>>(OpenWindow);

  /**
   * A tick is known by `id` and `key` together, since the same passenger appears under each
   * journey. The old entry is dropped first, so no pair is listed twice and a renewed tick goes to
   * the end: from [0 OUT, 1 IN], unticking and ticking 0 OUT gives [1 IN, 0 OUT].
   */
  protected onPaxChange(id: number, key: string, passenger: Passenger, { checked }: HTMLInputElement): void {
    this.passengersSelected.update((selected) => {
      const others = selected.filter((entry) => entry.id !== id || entry.key !== key);
      return checked ? [...others, { id, key, passenger }] : others;
    });
  }

  protected submitRequest(): void {
    this.dismiss(this.passengersSelected());
  }

  /**
   * Without an argument it closes with undefined, which the opener can tell from a list.
   */
  protected dismiss(selected?: readonly WalletPassSelection[]): void {
    void this.window.close(selected);
  }
}
