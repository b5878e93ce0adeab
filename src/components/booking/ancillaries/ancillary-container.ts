import type { OnInit } from '@angular/core';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { skip } from 'rxjs';
import { TvSkeleton } from '~/components/ui/tv-skeleton';
import { AnalyticsAncillaryAction } from '~/models/analytics/analytics-value';
import type { AncillarySolutionMap, AncillarySolutions } from '~/models/booking/ancillaries/ancillary-solutions';
import { changeEdits } from '~/models/booking/ancillaries/change-edits';
import { readEditsAtStart } from '~/models/booking/ancillaries/edits-at-start';
import type { LoyaltyBenefitMng } from '~/models/booking/ancillaries/loyalty-benefit-mng';
import { readUpgrade } from '~/models/booking/ancillaries/read-upgrade';
import type { RefundOptionSolutions } from '~/models/booking/ancillaries/refund-option';
import type { AncillaryEditingAction, AncillaryEditingRequests } from '~/models/booking/hold/ancillary-edits';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { AncillaryOperation } from '~/models/booking/hold/ancillary-service';
import { endsBooking } from '~/models/booking/hold/hold-answer';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { JourneySide } from '~/models/reference/journey-enums';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AncillaryFlow } from '~/services/booking/ancillaries/ancillary-flow';
import { FailedStep } from '~/services/booking/failed-step';
import { holdWhatFollows } from '~/services/ui/bring-into-view';
import { StackView } from '~/services/ui/navigation/stack-view';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';
import { UpsertFlowExtraRules } from '~/store/booking/booking-actions';
import { storeBooking, storeHoldReq } from '~/store/booking/booking-selectors';
import { AncillaryLoungeCardComponent } from './lounge-card';
import { AncillaryLoyaltyBenefitInfoComponent } from './loyalty-benefit-info';
import { AncillaryPetCardComponent, AncillaryPetKitCardComponent } from './pet-cards';
import { AncillaryUpgradeCardComponent } from './upgrade-card';

/** What the check has found. After a failed one there are no solutions. */
export interface AncillaryAvailability {
  readonly data: { readonly solutions: AncillarySolutionMap; readonly isSnakeMode: boolean };
  readonly params: { readonly error?: unknown };
}

const WARNING = { delay: 350, duration: 3600, position: 'top' } as const;

const listBySide = <Offer>(offers: Partial<Record<JourneySide, readonly Offer[]>> = {}) =>
  Object.values(JourneySide).flatMap((side) => (offers[side] ?? []).map((offer) => ({ side, offer })));

/**
 * Asks once what can be added to the booking, sells it, and knows what was chosen: the page puts `editingRequests()`
 * into its hold.
 */
@Component({
  selector: 'ancillary-container',
  imports: [
    AncillaryLoungeCardComponent,
    AncillaryLoyaltyBenefitInfoComponent,
    AncillaryPetCardComponent,
    AncillaryPetKitCardComponent,
    AncillaryUpgradeCardComponent,
    TranslatePipe,
    TvSkeleton,
  ],
  templateUrl: './ancillary-container.html',
  styleUrl: './ancillary-container.css',
})
export class AncillaryContainerComponent implements OnInit {
  readonly availabilityResponse = output<AncillaryAvailability>();

  private readonly store = inject(Store);
  private readonly ancillaryFlow = inject(AncillaryFlow);
  private readonly failedStep = inject(FailedStep);
  private readonly alertUI = inject(AlertUI);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly overlayWatch = inject(OverlayWatch);
  private readonly view = inject(StackView);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The booking for which everything here is offered. */
  private readonly booking = this.store.selectSignal(storeBooking)();
  private readonly identity = this.booking.cart.identity;
  protected readonly passengers = this.booking.cart.paxs ?? ONE_ADULT;

  private readonly status = signal<'processing' | 'completed'>('processing');
  private readonly edits = signal<AncillaryEditingRequests>({});
  private readonly ssrAvailable = signal<AncillarySolutionMap>({});
  protected readonly benefit = signal<LoyaltyBenefitMng | null>(null);

  readonly preloadState = this.status.asReadonly();
  readonly editingRequests = this.edits.asReadonly();

  protected readonly types = AncillaryServiceTarget;
  protected readonly headerMode = computed(() => this.benefit()?.getBenefitUxRecap().headerMode ?? 'none');
  protected readonly lounges = computed(() => listBySide(this.ssrAvailable().Lounge));
  protected readonly upgrades = computed(() =>
    listBySide(this.ssrAvailable().ProductUpgrade).filter(({ offer }) => readUpgrade(offer.data, this.passengers)),
  );
  protected readonly pets = computed(() =>
    listBySide(this.ssrAvailable().Pet).map(({ side, offer }) => ({
      offer,
      route: this.routeOf(side),
      hasKit: !!offer.data.AmountPetPetMiniKit,
    })),
  );
  protected readonly showContainer = computed(() =>
    [this.lounges(), this.upgrades(), this.pets()].some((offers) => offers.length > 0),
  );
  /** The cart bar sells it. */
  readonly refundOption = computed<RefundOptionSolutions | null>(() => {
    const { outbound, inbound } = this.ssrAvailable().RefundOption ?? {};
    return outbound ? { outbound, inbound } : null;
  });
  /** A ticket may have it already. */
  readonly isRefundOptSelected = computed(() => {
    const [edit] = this.edits().RefundOption ?? [];
    if (edit) return edit.action === 'add';
    return !this.identity.isSessionBuy() && this.refundOption()?.outbound[0].data.Selected === true;
  });

  private check?: Subscription;
  /** What the answer to the check leads to. */
  private readonly nextStep = signal<(() => void) | null>(null);

  constructor() {
    // A link may have led to another page: it hears nothing of this one, which goes on once it is shown again.
    effect(() => {
      const takeStep = this.view.shown() ? this.nextStep() : null;
      if (!takeStep) return;
      this.nextStep.set(null);
      untracked(takeStep);
    });
    inject(DestroyRef).onDestroy(() => this.disposeServices());
    // Taken out where the booking is paid, the option must not come back with the next hold.
    this.store
      .select(storeHoldReq)
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe((request) => {
        if (request?.AncillaryService?.ErasabilityOption?.Operation !== AncillaryOperation.Delete) return;
        const removal = { action: 'remove', data: null } as const;
        this.edits.update((edits) =>
          changeEdits(edits, AncillaryServiceTarget.RefundOption, removal, this.identity.isSessionBuy()),
        );
      });
  }

  ngOnInit(): void {
    this.check = this.ancillaryFlow.getAvailableSolutions(this.booking.cart).subscribe({
      next: (solutions) => this.nextStep.set(() => this.offer(solutions)),
      error: (error: unknown) => this.nextStep.set(() => this.goWithout(error)),
    });
  }

  /** Gives up a check that still runs. */
  disposeServices(): void {
    this.check?.unsubscribe();
    this.nextStep.set(null);
    this.status.set('completed');
  }

  selectRefundOption(isSelected: boolean): void {
    this.onSSRAction(AncillaryServiceTarget.RefundOption, { action: isSelected ? 'add' : 'remove', data: null });
  }

  protected onSSRAction<Target extends AncillaryServiceTarget>(
    target: Target,
    edit: AncillaryEditingAction<Target>,
  ): void {
    this.edits.update((edits) => changeEdits(edits, target, edit, this.identity.isSessionBuy()));
    this.benefit.update((benefit) => benefit?.updateSelected(target, edit) ?? null);
    this.report(edit);
  }

  private report({ action, data }: AncillaryEditingAction): void {
    const done = action === 'remove' ? AnalyticsAncillaryAction.Remove : AnalyticsAncillaryAction.Add;
    if (data && 'station' in data) void this.analyticsSvc.trackEventAncillaryLounge(done, data.station);
    if (data && 'segmentKey' in data) void this.analyticsSvc.trackEventAncillaryUpgrade(done);
  }

  private offer({ solution, warns, flowExtraInfo, benefit, isSnakeMode }: AncillarySolutions): void {
    const warning = this.ancillaryFlow.getWarningsOnHold({ Warnings: warns });
    if (warning) this.alertUI.showToast(warning, 'BOOKING', WARNING);
    this.store.dispatch(UpsertFlowExtraRules(flowExtraInfo));
    this.keepPlace();
    this.ssrAvailable.set(solution);
    this.benefit.set(benefit);
    for (const { target, edit } of readEditsAtStart(solution)) this.onSSRAction(target, edit);
    this.status.set('completed');
    this.availabilityResponse.emit({ data: { solutions: solution, isSnakeMode }, params: {} });
  }

  /** Nothing is offered then, and the booking goes on where it can. */
  private goWithout(error: unknown): void {
    if (endsBooking(error)) this.failedStep.report(error, this.identity);
    this.store.dispatch(UpsertFlowExtraRules({}));
    this.keepPlace();
    this.status.set('completed');
    this.availabilityResponse.emit({ data: { solutions: {}, isSnakeMode: false }, params: { error } });
  }

  /** The forms below stay where they are, or at least nothing else gets a tap that was meant for them. */
  private keepPlace(): void {
    const settle = holdWhatFollows(this.host);
    const read = () => void (settle() && this.overlayWatch.ignoreTaps());
    afterNextRender({ read }, { injector: this.injector });
  }

  private routeOf(side: JourneySide) {
    const { dep, arr } = this.booking.route;
    return side === JourneySide.Outbound ? { dep, arr } : { dep: arr, arr: dep };
  }
}
