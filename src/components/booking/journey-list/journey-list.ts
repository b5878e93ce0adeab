import { afterRenderEffect, Component, computed, DestroyRef, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LeaveNowHeaderComponent } from '~/components/booking/leave-now-header/leave-now-header';
import { rowsInSteps } from '~/components/ui/rows-in-steps';
import { TvSkeleton } from '~/components/ui/tv-skeleton';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { arePricesPerPerson } from '~/models/booking/journeys/journey-item';
import type { JourneyView, SideView } from '~/models/booking/journeys/side-view';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import type { ComponentEvent } from '~/models/ui/component-event';
import { JourneyItemComponent } from './journey-item';

const TRAINS_AT_ONCE = 8;

/** The trains of one side. */
@Component({
  selector: 'journey-list',
  imports: [JourneyItemComponent, LeaveNowHeaderComponent, TranslatePipe, TvSkeleton],
  templateUrl: './journey-list.html',
  styleUrls: ['../panel.css', './journey-list.css'],
  host: { '[class.folded]': '!isVisible()' },
})
export class JourneyListComponent {
  /** Null while they are searched. */
  readonly journeys = input.required<SideView | null>();
  readonly identity = input.required<BookingIdentity>();
  readonly paxs = input<JourneyPaxs | null>(null);
  readonly isVisible = input(true);
  /** The stations may differ from train to train. */
  readonly showRoute = input(false);
  /** The journey of the ticket that is changed. */
  readonly keyInTicket = input<string | null>();
  /** Only trains at this fare can be chosen. */
  readonly fareBasisSelectable = input<string | null>();
  readonly hasPromoCodeTyped = input(false);
  readonly infoBoat = input<SeaConnectionInfo | null>();

  readonly selectItem = output<ComponentEvent<JourneyView, JourneyItemComponent>>();

  /** When a train with a price made for this customer was last seen in full for the first time; -1 for never. */
  crmPromotionViewed_trackingTime = -1;

  protected readonly rows = rowsInSteps(
    computed(() => this.journeys() ?? []),
    TRAINS_AT_ONCE,
    ({ journeySellKey }) => journeySellKey,
  );

  protected readonly arePricesPerPerson = computed(() =>
    arePricesPerPerson(this.journeys() ?? [], this.identity(), this.paxs()),
  );

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private promotionsInView: IntersectionObserver | undefined;
  private readonly watched = new WeakSet<Element>();

  constructor() {
    afterRenderEffect(() => {
      this.rows();
      if (!this.hasPromoCodeTyped()) this.watchPromotions();
    });
    inject(DestroyRef).onDestroy(() => this.promotionsInView?.disconnect());
  }

  protected isSelectable({ fareElected }: JourneyView): boolean {
    const fareBasis = this.fareBasisSelectable();
    return !fareBasis || fareElected?.FareBasisCode === fareBasis;
  }

  protected hasCrmPromotionBPrice({ hasCrmPromotion }: JourneyView): boolean {
    return !this.hasPromoCodeTyped() && hasCrmPromotion === true;
  }

  private watchPromotions(): void {
    for (const row of this.host.querySelectorAll('[has-crm-promotion]')) {
      if (this.watched.has(row)) continue;
      this.watched.add(row);
      this.promotionsInView ??= new IntersectionObserver((rows) => this.notePromotions(rows), { threshold: 1 });
      this.promotionsInView.observe(row);
    }
  }

  private notePromotions(rows: readonly IntersectionObserverEntry[]): void {
    for (const { target } of rows.filter(({ isIntersecting }) => isIntersecting)) {
      this.crmPromotionViewed_trackingTime = Date.now();
      this.promotionsInView?.unobserve(target);
    }
  }
}
