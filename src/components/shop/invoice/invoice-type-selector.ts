import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCheck } from '~/components/ui/forms/tv-check';
import type { InvoiceMode } from '~/models/shop/invoice-entry';
import { ProfileType } from '~/models/shop/invoice-entry';
import { PersonType } from '~/models/shop/invoice-profile';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** "select" asks step by step, as during a payment; "upsert" has the kinds that a profile can be kept for. */
export type InvoiceSelectorMode = 'select' | 'upsert';

const LABELS = {
  [ProfileType.Private]: 'BOOKING.INVOICE.NATURAL_PERSON',
  [ProfileType.CompanySingle]: 'BOOKING.INVOICE.LEGAL_PERSON',
  [ProfileType.CompanyGroup]: 'BOOKING.INVOICE.LEGAL_GROUP',
};
const { Private, CompanySingle, CompanyGroup } = ProfileType;
let count = 0;

/** Asks whom the invoice is made out to. It shows what the form knows and reports what the traveller says. */
@Component({
  selector: 'invoice-type-selector',
  imports: [SafeHtmlPipe, TranslatePipe, TvCheck],
  template: `
    @if (selectorMode() === 'select') {
      <fieldset class="tv-choices">
        <legend [innerHTML]="'BOOKING.INVOICE.INVOICE_TYPE_SELECTOR.PERSON_TYPE' | translate | safeHtml"></legend>
        @for (person of persons(); track person) {
          <label class="tv-choice">
            <input
              type="radio"
              class="tv-choice-input"
              [name]="name + '-person'"
              [checked]="personMode() === person"
              (change)="onPersonModeChange(person)"
            />
            <span class="tv-choice-body">
              <span>{{
                labels[person === personType.Natural ? profileType.Private : profileType.CompanySingle] | translate
              }}</span>
            </span>
          </label>
        }
      </fieldset>
    }
    @if (selectorMode() === 'select' && personMode() === personType.Legal) {
      <section class="tv-card">
        <p [innerHTML]="'BOOKING.INVOICE.INVOICE_TYPE_SELECTOR.SPLIT_PAYMENT' | translate | safeHtml"></p>
        <tv-check>
          <input type="checkbox" [checked]="mode()?.splitMode" (change)="onSplitModeChange(!mode()?.splitMode)" />
          {{ 'BOOKING.INVOICE.SPLIT_PAYMENT_ON' | translate }}
        </tv-check>
      </section>
    }
    @if (kinds(); as kinds) {
      <fieldset class="tv-choices">
        <legend
          [class.tv-sr-only]="selectorMode() === 'upsert'"
          [innerHTML]="question() | translate | safeHtml"
        ></legend>
        @for (kind of kinds; track kind) {
          <label class="tv-choice">
            <input
              type="radio"
              class="tv-choice-input"
              [name]="name + '-kind'"
              [checked]="mode()?.profileMode === kind"
              (change)="onCompanyModeChange(kind)"
            />
            <span class="tv-choice-body"
              ><span>{{ labels[kind] | translate }}</span></span
            >
          </label>
        }
      </fieldset>
    }
  `,
  styles: `
    p {
      margin: 0 0 var(--tv-1);
    }
    legend {
      font: var(--tv-text-body);
    }
  `,
})
export class InvoiceTypeSelectorComponent {
  readonly selectorMode = input<InvoiceSelectorMode>('select');
  readonly legalPersonOnly = input(false);
  readonly mode = input<InvoiceMode | null>(null);
  readonly changeRequest = output<InvoiceMode>();

  protected readonly name = `invoice-type-${++count}`;
  protected readonly labels = LABELS;
  protected readonly personType = PersonType;
  protected readonly profileType = ProfileType;

  protected readonly personMode = computed(() => {
    const mode = this.mode();
    return mode && (mode.profileMode === Private ? PersonType.Natural : PersonType.Legal);
  });
  protected readonly persons = computed(() =>
    this.legalPersonOnly() ? [PersonType.Legal] : [PersonType.Natural, PersonType.Legal],
  );
  protected readonly kinds = computed(() => {
    if (this.selectorMode() === 'upsert') return [Private, CompanySingle, CompanyGroup];
    return this.personMode() === PersonType.Legal ? [CompanySingle, CompanyGroup] : null;
  });
  protected readonly question = computed(() =>
    this.selectorMode() === 'upsert'
      ? 'BOOKING.INVOICE.INVOICE_HOLDER'
      : 'BOOKING.INVOICE.INVOICE_TYPE_SELECTOR.COMPANY',
  );

  protected onPersonModeChange(person: PersonType): void {
    const profileMode = person === PersonType.Natural ? Private : null;
    this.changeRequest.emit({ profileMode, splitMode: false, splitModeSelected: false });
  }

  protected onSplitModeChange(splitMode: boolean): void {
    this.changeRequest.emit({ profileMode: this.mode()?.profileMode ?? null, splitMode, splitModeSelected: true });
  }

  protected onCompanyModeChange(profileMode: ProfileType): void {
    this.changeRequest.emit({ profileMode, splitMode: this.mode()?.splitMode ?? false, splitModeSelected: true });
  }
}
