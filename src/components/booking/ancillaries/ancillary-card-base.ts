import type { Signal } from '@angular/core';
import { computed, Directive, input, output } from '@angular/core';
import type { AncillaryRuleSolution } from '~/models/booking/ancillaries/ancillary-solutions';
import { isChosen } from '~/models/booking/ancillaries/change-edits';
import type {
  AncillaryEditingAction,
  AncillaryEditingRequests,
  AncillaryServiceTarget,
} from '~/models/booking/hold/ancillary-edits';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';

/** One offer. What is chosen is known by the list of edits alone; a card tells what the traveller wants changed. */
@Directive()
export abstract class AncillaryCardBase<Target extends AncillaryServiceTarget, Data> {
  abstract readonly type: Target;

  readonly ssrInfo = input.required<AncillaryRuleSolution<Data>>();
  readonly passengers = input<JourneyPaxs>(ONE_ADULT);
  readonly edits = input<AncillaryEditingRequests>({});
  readonly action = output<AncillaryEditingAction<Target>>();

  /** What the offer is in an edit. */
  protected abstract readonly editData: Signal<AncillaryEditingAction<Target>['data']>;

  readonly isSsrSelected = computed(() => isChosen(this.edits(), this.type, this.editData()));

  protected toggle(): void {
    this.action.emit({ action: this.isSsrSelected() ? 'remove' : 'add', data: this.editData() });
  }
}
