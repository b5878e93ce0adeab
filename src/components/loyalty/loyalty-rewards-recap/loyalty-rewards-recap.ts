/*
 * Compares the customer's available points with the price of a ticket and offers the next step. A
 * customer with loyalty data triggers a rewards request; its answer and the current customer
 * together become the view model, which decides the texts and the button. Base customers get a
 * button that fetches an editorial article on earning points. The others get one that marks the
 * session through StoreHelper and opens the booking search; it is disabled while points are
 * missing.
 */
import { Component, DestroyRef, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, filter, from, map, of, switchMap } from 'rxjs';
import { ScreenName } from '~/models/analytics/screen-name';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { italianNumber } from '~/models/common/italian-number';
import type { Agent } from '~/models/customer/agent';
import { contentDetailFor } from '~/models/editorial/content-detail';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import type { LoyaltyReward } from '~/models/loyalty/loyalty-reward';
import { NavPages } from '~/models/ui/nav-pages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { StoreHelper } from '~/services/booking/store-helper';
import { PlatformInfo } from '~/services/device/platform-info';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { LoyaltyRewardsSvc } from '~/services/loyalty/loyalty-rewards-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';

/** What a ticket costs where the content server names no price. */
const USUAL_POINTS = 800;
/**
 * Looked for as a part of deeplink_params, so other parameters may stand around it.
 */
const HOW_TO_EARN = 'key=how-to-earn-points';
/**
 * Common start of two translation keys, which end in recap_granted and recap_not_granted.
 */
const TEXTS = 'LOYALTY.REWARDS.Tickets.Ticket_short';

/**
 * The result serves the template and is also handed to translate as the parameters of the recap
 * text. Its points field has two meanings: the balance when that suffices, otherwise the
 * shortfall. With 650 points and no rewards, 800 - 650 = 150, so points is 150, actualPoints is
 * 650 and canBuyTicket is false.
 */
function parseViewModel(customer: Agent, rewards: readonly LoyaltyReward[]) {
  const available = customer.LoyaltyInfo?.AvailableLoyaltyPoints ?? 0;
  // The first finite price counts, not the lowest: [2500, 1000] gives 2500, and [NaN, 1300] gives
  // 1300. A price of 0 is finite as well and isn't replaced by the usual one.
  const price = rewards.find(({ points }) => Number.isFinite(points))?.points ?? USUAL_POINTS;
  const missingPoints_short = price - available;
  // A balance equal to the price is enough, since the shortfall is then 0.
  const canBuyTicket = missingPoints_short <= 0;
  return {
    isBase: customer.LoyaltyInfo?.LoyaltyLevel === LoyaltyLevel.Base,
    canBuyTicket,
    recap: `${TEXTS}.${canBuyTicket ? 'recap_granted' : 'recap_not_granted'}`,
    points: italianNumber(canBuyTicket ? available : missingPoints_short),
    actualPoints: available,
  };
}

/** Tells whether the customer's points pay for a ticket, and leads to it or to the way there. */
@Component({
  selector: 'loyalty-rewards-recap',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe],
  template: `
    @if (customer() && modelVM(); as model) {
      <section class="tv-card">
        <h2 class="tv-title">
          {{
            (model.canBuyTicket ? 'LOYALTY.REWARDS.HeaderAward' : 'LOYALTY.REWARDS.Header') | translate | sentenceCase
          }}
        </h2>
        <p [innerHTML]="model.recap | translate: model | safeHtml"></p>
        <p [innerHTML]="'LOYALTY.REWARDS.ClaimGratis' | translate | safeHtml"></p>
        @if (model.isBase) {
          <ion-button fill="outline" expand="block" (click)="showHowToEarnModal()">
            {{ 'LOYALTY.REWARDS.Actions.HowToEarnPoints' | translate | sentenceCase }}
          </ion-button>
        } @else {
          <ion-button fill="outline" expand="block" [disabled]="!model.canBuyTicket" (click)="goToBookingEngine()">
            {{ 'LOYALTY.REWARDS.Actions.BuyWithPoints' | translate | sentenceCase }}
          </ion-button>
        }
      </section>
    }
  `,
  styles: `
    p {
      margin: var(--tv-2) 0 0;
    }
    ion-button {
      margin-block-start: var(--tv-4);
    }
  `,
})
export class LoyaltyRewardsRecapComponent {
  readonly customer = input<Agent | null>();

  private readonly loyaltyRewardsSvc = inject(LoyaltyRewardsSvc);
  private readonly editorialSvc = inject(EditorialSvc);
  private readonly storeHelper = inject(StoreHelper);
  private readonly nav = inject(PageStack);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly isTablet = inject(PlatformInfo).isTablet;
  /**
   * showHowToEarnModal runs on a click, outside an injection context, where takeUntilDestroyed has
   * to be given the DestroyRef.
   */
  private readonly destroyRef = inject(DestroyRef);

  /** The editors put the reward first by which a ticket is measured. */
  private readonly allRewards = toSignal(
    toObservable(this.customer).pipe(
      filter((customer): customer is Agent => !!customer?.LoyaltyInfo),
      switchMap((customer) =>
        from(this.loyaltyRewardsSvc.getTicketRewardsForCustomer(customer, -1, true)).pipe(catchError(() => of(null))),
      ),
    ),
    { initialValue: null },
  );
  /**
   * Null, and so no card, until the first rewards answer, after a failed request and for a
   * customer without LoyaltyInfo. That last check is needed here too, because the filter above
   * lets such a customer pass by and leaves the former rewards in the signal.
   */
  protected readonly modelVM = computed(() => {
    const [customer, rewards] = [this.customer(), this.allRewards()];
    return customer?.LoyaltyInfo && rewards ? parseViewModel(customer, rewards) : null;
  });

  /** Opens nothing over a page to which the customer has gone on meanwhile. */
  showHowToEarnModal(): void {
    // Taken before the request goes out, to be compared with the active page when the answer
    // arrives.
    const page = this.nav.active();
    // A failed request, or an answer whose first page has no matching article, ends quietly and
    // opens nothing.
    this.editorialSvc
      .getEditorialContent(EditorialPageName.FIDELITY_PROGRAM_A)
      .pipe(
        map(({ pages }) => pages[0]?.contents?.find(({ deeplink_params: params }) => params?.includes(HOW_TO_EARN))),
        catchError(() => EMPTY),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((content) => {
        if (content && page === this.nav.active()) void this.showContent(content);
      });
  }

  goToBookingEngine(): void {
    // Set before the push, so that the session is already marked when the search page opens.
    this.storeHelper.setSessionBuyWithLoyalty();
    void this.nav.push(NavPages.BOOKING_SEARCH);
  }

  private async showContent(content: EditorialContent): Promise<void> {
    const reader = { isTablet: this.isTablet, isAnonymous: !this.customer() };
    const isShown = await this.nav.push(NavPages.EDITORIAL_CONTENT_DETAILS, contentDetailFor(content, reader));
    // The analytics screen is reported only when the page did open, which is why the result of
    // push is awaited first.
    if (!isShown) return;
    void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.EditorialsLoyalty, contentName: content.title });
  }
}
