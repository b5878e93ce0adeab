/*
 * Sells a lounge or an upgrade for an existing ticket in a modal: the currency comes first, then
 * the stations. Entering the view refreshes the customer's session, and the answer is parsed into
 * `solution`. Choosing a currency starts a `cart`, and each later choice sets the cart that a
 * model function returns. What the template shows is computed from these two signals and the
 * params. The order is fixed, as a currency can be chosen only with a solution, and a station only
 * with a cart.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, timer } from 'rxjs';
import type { Subscription } from 'rxjs';
import { TvNotice } from '~/components/ui/tv-notice';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import { TvSkeleton } from '~/components/ui/tv-skeleton';
import type { StandaloneCart } from '~/models/ticket/standalone/standalone-cart';
import {
  addOrRemoveInCart,
  chooseCurrency,
  chooseInCart,
  getModalResponse,
  getStationsSelectors,
} from '~/models/ticket/standalone/standalone-cart';
import type { AncillarySolution, StandaloneAction } from '~/models/ticket/standalone/standalone-offers';
import {
  getCurrenciesSelector,
  getServiceTargetByAction,
  parseSolution,
} from '~/models/ticket/standalone/standalone-offers';
import type { StandaloneCurrency, StandaloneModalResponse } from '~/models/ticket/standalone/standalone-response';
import { BENEFIT_FAKE_CURRENCY } from '~/models/ticket/standalone/standalone-response';
import type { Ticket } from '~/models/ticket/ticket';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { AmountPipe } from '~/pipes/ui/amount';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { StandaloneSvc } from '~/services/ticket/standalone/standalone-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface AncillaryStandaloneParams {
  readonly action: StandaloneAction;
  readonly ticket: Ticket;
}

/**
 * Declaration merging: it adds this modal's types to the shared tables and leaves nothing at run
 * time.
 */
declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    AncillaryStandaloneModal: AncillaryStandaloneParams;
  }
  interface WindowResults {
    AncillaryStandaloneModal: StandaloneModalResponse;
  }
}

/** Or the waiting flickers. */
const LEAST_WAIT_MSEC = 500;

/** Adds a lounge or an upgrade to a finished ticket: first how it is paid, then on which journeys. */
@Component({
  selector: 'ancillary-standalone-modal',
  imports: [AmountPipe, IonButton, PriceTextPipe, SentenceCasePipe, TranslatePipe, TvNotice, TvSheetHeader, TvSkeleton],
  templateUrl: './ancillary-standalone-modal.html',
  styleUrl: './ancillary-standalone-modal.css',
})
export class AncillaryStandaloneModal {
  readonly params = input.required<AncillaryStandaloneParams>();

  private readonly standaloneSvc = inject(StandaloneSvc);
  private readonly window = inject<OpenWindow<StandaloneModalResponse>>(OpenWindow);
  /**
   * Kept so that leaving the view can stop the refresh and the timer together.
   */
  private waiting?: Subscription;

  /** Known once the customer's points are up to date. */
  protected readonly solution = signal<AncillarySolution | null>(null);
  /**
   * Null until a currency is chosen. Another choice of currency starts it afresh, without the
   * stations picked before.
   */
  private readonly cart = signal<StandaloneCart | null>(null);

  protected readonly BENEFIT_CURRENCY_REF = BENEFIT_FAKE_CURRENCY;
  protected readonly isLounge = computed(() => this.params().action === TicketOperation.EditLounge);
  /**
   * The common start of the translation keys: a target `X` gives `BOOKING.ANCILLARY.X.Standalone`.
   */
  protected readonly texts = computed(
    () => `BOOKING.ANCILLARY.${getServiceTargetByAction(this.params().action)}.Standalone`,
  );
  protected readonly paxTotal = computed(() => this.params().ticket.passengerWithSeatsTotal);
  protected readonly currencies = computed(() => {
    const solution = this.solution();
    return solution ? getCurrenciesSelector(solution) : [];
  });
  protected readonly currencySelected = computed(() => this.cart()?.currency);
  /**
   * Empty until there is a cart, so stations appear only after a currency is chosen.
   */
  protected readonly stations = computed(() => {
    const [solution, cart] = [this.solution(), this.cart()];
    return solution && cart ? getStationsSelectors(solution, cart) : [];
  });
  protected readonly showStationSelector = computed(
    () => this.params().ticket.journeyIn !== null && this.stations().length > 0,
  );
  /**
   * True without a cart as well as with an empty one, since `undefined` and 0 both count as false.
   */
  protected readonly isActionDisabled = computed(() => !this.cart()?.items.length);
  /** Nothing can pay, or what was chosen is not enough for anything. */
  protected readonly refusal = computed(() => {
    // While the answer is awaited there is nothing to refuse yet, although `currencies` is empty
    // then too.
    if (!this.solution()) return null;
    if (this.currencies().length === 0) return 'notOffered';
    // `every` is true for an empty list, so without the length check the notice would show before
    // a currency is chosen. A station already selected keeps it away even if that station is
    // disabled.
    const isBeyondReach = this.stations().length > 0 && this.stations().every((it) => it.disabled && !it.selected);
    return isBeyondReach ? 'notCovered' : null;
  });

  ionViewWillEnter(): void {
    // `forkJoin` emits when both have completed, so the slower one decides: an answer after 200 ms
    // takes effect at 500 ms, one after 800 ms at 800 ms.
    const session = this.standaloneSvc.refreshAuthInfo();
    // Nothing can be tapped meanwhile but the way out, so the screen needs no lock.
    this.waiting = forkJoin([session, timer(LEAST_WAIT_MSEC)]).subscribe(([{ Agent }]) => {
      const { action, ticket } = this.params();
      this.solution.set(parseSolution(action, ticket, Agent ?? null));
      // A single currency is no choice, so it is taken at once. This must follow `solution.set`,
      // from which `currencies` is computed. With none or several, the cart stays null.
      const [only, ...others] = this.currencies();
      if (only && others.length === 0) this.onCurrencySelection(only.currency);
    });
  }

  /**
   * An answer that comes after leaving would otherwise still fill the signals.
   */
  ionViewWillLeave(): void {
    this.waiting?.unsubscribe();
  }

  protected onCurrencySelection(currency: StandaloneCurrency): void {
    this.cart.set(chooseCurrency(this.solution()!, currency));
  }

  protected onLoungeSelection(id: string, event: Event): void {
    this.choose(addOrRemoveInCart, id, event);
  }

  protected onUpgradeSelection(id: string, event: Event): void {
    this.choose(chooseInCart, id, event);
  }

  /**
   * Closes with undefined when the traveller backs out, and also when a confirmation comes before
   * there is a cart.
   */
  protected dismiss(isConfirmed: boolean): void {
    const [solution, cart] = [this.solution(), this.cart()];
    void this.window.close(isConfirmed && solution && cart ? getModalResponse(solution, cart) : undefined);
  }

  /**
   * Both kinds of selection pass here and differ only in the function that returns the next cart.
   * That cart decides the tick: if it lacks the id, the input is unticked again, whatever the
   * browser did on the tap.
   */
  private choose(change: typeof addOrRemoveInCart, id: string, { target }: Event): void {
    const cart = change(this.solution()!, this.cart()!, id);
    this.cart.set(cart);
    // The browser has marked it already, also when it is refused.
    (target as HTMLInputElement).checked = cart.items.some((item) => item.id === id);
  }
}
