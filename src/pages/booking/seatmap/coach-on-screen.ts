import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, defer, finalize, map, switchMap } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import type { SeatAvailabilityResponse } from '~/models/booking/seats/seat-records';
import { SeatMapVYXSvc } from '~/services/booking/seats/seat-map-vyx-svc';
import { afterPaint } from '~/services/ui/after-paint';
import { LoaderUI } from '~/services/ui/overlays/loader-ui';

/** The drawing of the coach that is shown, and the one that was asked for. */
export class CoachOnScreen {
  private readonly seatMapVYXSvc = inject(SeatMapVYXSvc);
  private readonly loaderUI = inject(LoaderUI);

  readonly svg = signal('');
  readonly coach = signal('');
  /** Marked at once, while its drawing is on the way. */
  readonly wanted = signal('');
  readonly isLoading = signal(false);

  private readonly requests = new Subject<{ answer: SeatAvailabilityResponse | null; coach: string }>();

  private callOff: () => void = () => undefined;

  constructor(onError: (error: ErrorApi) => void) {
    inject(DestroyRef).onDestroy(() => this.callOff());
    this.requests
      .pipe(
        switchMap(({ answer, coach }) => this.load(answer, coach).pipe(map((drawing) => ({ coach, drawing })))),
        takeUntilDestroyed(inject(DestroyRef)),
      )
      .subscribe(({ coach, drawing }) => {
        if (drawing instanceof ErrorApi) {
          this.wanted.set(this.coach());
          onError(drawing);
          return;
        }
        this.svg.set(drawing);
        this.coach.set(coach);
      });
  }

  /** The tap is answered first, with the mark on the coach. */
  show(answer: SeatAvailabilityResponse | null, coach: string): void {
    this.wanted.set(coach);
    this.callOff();
    this.callOff = afterPaint(() => this.requests.next({ answer, coach }));
  }

  /** For another train, whose coaches may be others under the same numbers. */
  clear(): void {
    this.svg.set('');
    this.coach.set('');
  }

  /** A drawing that the phone has already comes without a loader. */
  private load(answer: SeatAvailabilityResponse | null, coach: string) {
    return defer(() => {
      const { EquipmentType = '', EquipmentTypeSuffix = null } = answer?.Equipment ?? {};
      let isHere = false;
      const drawing = this.seatMapVYXSvc.getCompartmentSVG(EquipmentType, EquipmentTypeSuffix, coach).pipe(
        finalize(() => {
          isHere = true;
          if (!this.isLoading()) return;
          this.isLoading.set(false);
          void this.loaderUI.dismiss();
        }),
      );
      queueMicrotask(() => {
        if (isHere) return;
        this.isLoading.set(true);
        void this.loaderUI.present({ seeThrough: true });
      });
      return drawing;
    });
  }
}
