import { Component, inject, input, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Station } from '~/models/reference/station';
import type { RideJourney } from '~/models/travel/ride';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { UberSvc } from '~/services/travel/uber-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';

/** A row that offers rides to and from a journey's stations. It stays empty where the taxi partner does not drive. */
@Component({
  selector: 'uber-selector',
  imports: [TranslatePipe, TvIcon],
  template: `
    @if (isPresentable()) {
      <button
        type="button"
        class="tv-row uber-row ui-state"
        aria-haspopup="dialog"
        [class.is-open]="stateUI() === 'open'"
        [class.is-closed]="stateUI() === 'close'"
        (click)="showSolutions()"
      >
        <tv-icon class="uber-left" name="car" />
        <span class="uber-center">{{ 'PARTNERS.Uber.selectorHead' | translate }}</span>
        <tv-icon class="uber-right" name="chevron-forward" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
    }
  `,
})
export class UberSelectorComponent implements OnInit {
  readonly journey = input<RideJourney | null>();

  private readonly uberSvc = inject(UberSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly nav = inject(PageStack);
  private readonly windows = inject(Windows);

  protected readonly isPresentable = signal(false);
  protected readonly stationsAvailable = signal<readonly Station[]>([]);
  protected readonly stateUI = signal<'open' | 'close'>('close');

  /** Decided once, so that the row does not come and go under a finger. */
  ngOnInit(): void {
    const journey = this.journey();
    if (!journey) return;
    const { isPresentable, stations } = this.uberSvc.applyPresentationRule(journey);
    this.isPresentable.set(isPresentable);
    this.stationsAvailable.set(stations);
  }

  protected async showSolutions(): Promise<void> {
    const journey = this.journey();
    if (!journey) return;
    const isTicketDetail = this.nav.active()?.name === NavPages.TICKET;
    const pageCtx = isTicketDetail ? UberSvc.PageCtx_TicketDetail : UberSvc.PageCtx_BookingSuccess;
    this.stateUI.set('open');
    try {
      const params = { journey, stations: this.stationsAvailable() };
      const window = await this.windows.open('UberSolutionsModal', params, {
        cssClass: 'tv-modal-fit uber-solutions-modal',
      });
      const option = await window.willClose;
      if (!option) return;
      this.uberSvc.launchUber(option, journey, pageCtx);
      const mode = this.uberSvc.getRideRequestMode(option.side, journey);
      void this.analyticsSvc.trackEventUberService(pageCtx, option, mode);
    } finally {
      this.stateUI.set('close');
    }
  }
}
