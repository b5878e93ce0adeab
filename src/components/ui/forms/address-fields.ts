import { Component, computed, input } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { TvField } from '~/components/ui/forms/tv-field';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { nameCase } from '~/models/common/name-case';
import type { LocationData, LocationEntry } from '~/services/reference/assets-svc';
import type { AddressEntry } from './address-rules';

const inNameCase = (entries: readonly LocationEntry[] = []) =>
  entries.map(({ key, label }) => ({ key, label: nameCase(label) }));

/** The fields of a postal address, for a card of fields. Their form has the `addressRules`. */
@Component({
  selector: 'address-fields',
  imports: [FormField, TranslatePipe, TrimInputTextDirective, TvField],
  templateUrl: './address-fields.html',
  styleUrl: './address-fields.css',
  host: { '[class.required]': 'required()' },
})
export class AddressFields {
  /** The form, or the part of it that holds the address. */
  readonly address = input.required<Readonly<Record<keyof AddressEntry, FieldTree<string>>>>();
  readonly locations = input<LocationData>();
  /** All of it has to be filled in, and says so. */
  readonly required = input(false);

  protected readonly streetTypes = computed(() => inNameCase(this.locations()?.streetTypes));
  protected readonly nations = computed(() => inNameCase(this.locations()?.nations));
  protected readonly provinces = computed(() => inNameCase(this.locations()?.provinces));
  protected readonly star = computed(() => (this.required() ? ' *' : ''));
}
