import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { TvCta } from '~/components/ui/tv-cta';
import { TvMessage } from '~/components/ui/tv-message';
import { TvSkeleton } from '~/components/ui/tv-skeleton';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import type { BookContact } from '~/models/booking/passengers/contact-choice';
import { findChosen, findFree, hasPlace } from '~/models/booking/passengers/contact-choice';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import type { ContactList } from './contact-list';

export interface AddressBookParams {
  readonly list: ContactList;
  /** Who travels so far, the booking's contact first. */
  readonly passengers: readonly Passenger[];
  /** The list is that of a staff offer. */
  readonly hasOffer: boolean;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    AddressBookWindow: AddressBookParams;
  }
  interface WindowResults {
    AddressBookWindow: readonly BookContact[];
  }
}

/** Who of the address book travels. Closes with the chosen contacts, or with nothing when it was only looked at. */
@Component({
  selector: 'address-book-window',
  imports: [IonContent, SentenceCasePipe, TranslatePipe, TvCheck, TvCta, TvMessage, TvSkeleton, TvWindowHeader],
  templateUrl: './address-book-window.html',
  styles: `
    li {
      display: block;
      padding: var(--tv-1) var(--tv-4);
    }
    .places {
      margin: var(--tv-4) var(--tv-4) 0;
    }
  `,
})
export class AddressBookWindow {
  readonly params = input.required<AddressBookParams>();

  private readonly window = inject<OpenWindow<readonly BookContact[]>>(OpenWindow);

  protected readonly list = computed(() => this.params().list);
  protected readonly contacts = computed(() => this.list().contacts());
  /** Positions in the list, in the order in which they were chosen. */
  protected readonly selected = linkedSignal(() => findChosen(this.params().passengers, this.contacts() ?? []));
  private readonly chosen = computed(() => {
    const contacts = this.contacts() ?? [];
    return this.selected().map((position) => contacts[position]);
  });
  private readonly free = computed(() => findFree(this.params().passengers, this.chosen(), this.params().hasOffer));
  protected readonly freePlaces = computed(() => this.free().length);
  /** Grown-ups can't travel there. Nobody knows who of a staff offer is one. */
  protected readonly childPlaces = computed(() =>
    this.params().hasOffer ? 0 : this.free().filter(({ paxType }) => paxType === PaxType.Child).length,
  );

  /** Whoever is chosen can be left out again. */
  protected isOpenTo(position: number): boolean {
    const { passengers, hasOffer } = this.params();
    const contact = this.contacts()?.[position];
    return this.selected().includes(position) || (!!contact && hasPlace(contact, passengers, this.chosen(), hasOffer));
  }

  protected toggleItem(position: number): void {
    const selected = this.selected();
    const chosen = selected.indexOf(position);
    if (chosen >= 0) this.selected.set(selected.toSpliced(chosen, 1));
    else if (this.isOpenTo(position)) this.selected.set([...selected, position]);
  }

  protected confirm(): void {
    void this.window.close(this.chosen());
  }

  protected dismiss(): void {
    void this.window.close();
  }
}
