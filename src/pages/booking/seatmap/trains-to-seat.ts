import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import type { FreeGroupInfo } from '~/components/booking/seats/seatmap-actions';
import type { Cart } from '~/models/booking/cart/cart';
import { BookingFlowRules } from '~/models/booking/rules/booking-flow-rules';
import { findSeatOnTrain } from '~/models/booking/seats/passenger-seats';
import type { SeatMapPolicy } from '~/models/booking/seats/seat-records';
import { areSeatsBooked } from '~/models/booking/seats/seat-rules';
import { JourneySide } from '~/models/reference/journey-enums';
import { BookingSvc } from '~/services/booking/booking-svc';
import { SeatMapFlow } from '~/services/booking/seats/seat-map-flow';
import { SeatOffers } from '~/services/booking/seats/seat-offers';
import { storeCart } from '~/store/booking/booking-selectors';

const NO_POLICY: SeatMapPolicy = { hidePreAssignedSeat: false, applyPetRule: false };

/** The trains on which seats can be chosen, one after the other, and who is choosing on the present one. */
export class TrainsToSeat {
  private readonly seatMapFlow = inject(SeatMapFlow);
  private readonly seatOffers = inject(SeatOffers);
  private readonly bookingSvc = inject(BookingSvc);

  private readonly reachable = this.seatMapFlow.initSeatMapSession();
  private readonly position = signal(0);

  /** The page's own, with every seat as soon as it is taken. */
  readonly cart = signal<Cart>(inject(Store).selectSignal(storeCart)());
  readonly passengers = computed(() => this.cart().passengerWithSeatsDetail);

  /** What is known of the train follows each new answer. */
  readonly info = computed(() => {
    const atEntry = this.reachable[this.position()];
    return this.seatOffers.getSeatsInfoBySegment(atEntry.segment.segmentKey) ?? atEntry;
  });
  readonly segment = computed(() => this.info().segment);
  readonly segmentKey = computed(() => this.segment().segmentKey);
  readonly seatsMap = computed(() => this.info().seatsMap);
  readonly assignments = computed(() => this.seatMapFlow.getAssignmentMapBySegment(this.segmentKey()));

  readonly side = computed(() => this.cart().getSideBySegmentKey(this.segmentKey()) ?? JourneySide.Outbound);
  private readonly journey = computed(() => this.cart().getJourney_bySideInterface()[this.side()]);
  readonly product = computed(() => {
    const journey = this.journey();
    return journey ? BookingFlowRules.ApplyProductUpgradeRule(journey) : undefined;
  });
  /** As it was when the train's turn came: numbers that are hidden stay so until everybody has chosen anew. */
  readonly policy = signal(NO_POLICY);

  /** Nobody needs to choose. */
  readonly areSeatsBooked = computed(() => areSeatsBooked(this.segmentKey(), this.cart()));

  readonly passengerNumber = signal(0);
  private readonly passenger = computed(() =>
    this.passengers().find(({ passengerNumber }) => passengerNumber === this.passengerNumber()),
  );
  readonly passengerName = computed(() => {
    const passenger = this.passenger();
    return passenger ? `${passenger.name} ${passenger.surname}` : '';
  });
  readonly passengerSeat = computed(() => {
    const passenger = this.passenger();
    return passenger ? findSeatOnTrain(passenger, this.side(), this.segment().trainNumber) : null;
  });

  readonly freeGroupInfo = computed((): FreeGroupInfo => {
    const { freeGroupItem } = this.info();
    const byPrice = freeGroupItem?.loyaltyOverride ? 'LoyaltyLevel' : 'Fee';
    return {
      visibilityReason: this.policy().applyPetRule ? 'Pet' : freeGroupItem ? byPrice : 'none',
      groupRule: freeGroupItem && this.seatOffers.getGroupRuleByCode(freeGroupItem.groupKey),
      user: this.bookingSvc.customerInSession,
      productSelected: this.product(),
      fare: this.journey()?.fareElected,
    };
  });

  constructor() {
    this.begin(0);
  }

  get isLast(): boolean {
    return this.position() === this.reachable.length - 1;
  }

  next(): void {
    this.begin(this.position() + 1);
  }

  /** The first passenger's seat goes with the dog: the next one begins, where there is one. */
  private begin(position: number): void {
    this.position.set(position);
    const policy = this.seatMapFlow.getSeatMapPolicyBySegment(this.segmentKey(), this.side(), this.cart());
    this.policy.set(policy);
    this.passengerNumber.set(policy.applyPetRule && this.cart().passengerWithSeatsTotal > 1 ? 1 : 0);
  }
}
