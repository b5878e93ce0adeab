/*
 * Wraps the itinerary of one journey in a window, passes the journey on from the params and closes
 * when the itinerary asks for it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ItineraryComponent } from '~/components/travel/itinerary/itinerary';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface ItineraryModalParams {
  readonly data?: JourneyView;
}

/**
 * Has no entry in `WindowResults`, as the window closes without a value.
 */
declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ItineraryModal: ItineraryModalParams;
  }
}

/** The course of a booked journey, over the page that tells of it. */
@Component({
  selector: 'itinerary-modal',
  imports: [ItineraryComponent],
  template: `
    @if (datasource(); as journey) {
      <div class="itinerary-modal">
        <itinerary [datasource]="journey" [showDismissBtn]="true" (dismiss)="dismiss()" />
      </div>
    }
  `,
})
export class ItineraryModal {
  readonly params = input<ItineraryModalParams>({});

  protected readonly datasource = computed(() => this.params().data);

  private readonly window = inject(OpenWindow);

  protected dismiss(): void {
    void this.window.close();
  }
}
