import { Component, computed, inject, input } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { loyaltyDocuments } from '~/models/customer/loyalty-documents';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

/** What a customer may agree to and, for a new one, what the registration itself agrees to. */
@Component({
  selector: 'customer-consents',
  imports: [FormField, SafeHtmlPipe, TranslatePipe, TvCheck],
  template: `
    <p class="tv-small tv-muted" [innerHTML]="'FORM.CONSENSUS.MARKETING_INTRO' | translate: documents() | safeHtml"></p>
    <tv-check>
      <input type="checkbox" [formField]="marketing()" />
      {{ 'FORM.CONSENSUS.TIRVO_COMUNICATIONS' | translate }}
    </tv-check>
    <tv-check>
      <input type="checkbox" [formField]="profiling()" />
      {{ 'FORM.CONSENSUS.PROFILED_OFFERS' | translate }}
    </tv-check>
    @if (partners(); as field) {
      <tv-check>
        <input type="checkbox" [formField]="field" />
        {{ 'FORM.CONSENSUS.PARTNERS_COMUNICATIONS' | translate }}
      </tv-check>
    }
    <ng-content />
    @if (isNew()) {
      <p
        class="tv-small tv-muted"
        [innerHTML]="'FORM.CONSENSUS.SIGNUP_PROGRAM' | translate: documents() | safeHtml"
      ></p>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    p {
      margin: var(--tv-1) 0 var(--tv-2);
    }
    p:last-child {
      margin-block: var(--tv-2) 0;
    }
  `,
})
export class CustomerConsents {
  readonly marketing = input.required<FieldTree<boolean>>();
  readonly profiling = input.required<FieldTree<boolean>>();
  /** Not every form asks for it. */
  readonly partners = input<FieldTree<boolean>>();
  readonly isNew = input(false);

  private readonly settings = inject(SettingsSvc);
  protected readonly documents = computed(() => loyaltyDocuments(this.settings.language()));
}
