import { Component, input } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { FormField, required, schema, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { fits } from '~/components/ui/forms/fits';
import { TvField } from '~/components/ui/forms/tv-field';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { recognizeCreditCardType } from '~/models/booking/payment/card-brand';
import { FormValidators } from '~/models/common/form-validators';

/** A card as it is typed: the month as it is printed, the number perhaps with blanks. */
export interface TypedCard {
  readonly holder: string;
  readonly number: string;
  readonly month: string;
  readonly year: string;
}

export const EMPTY_CARD: TypedCard = { holder: '', number: '', month: '', year: '' };

export const readDigits = (number: string): string => number.replace(/\s/g, '');

export const cardSchema = schema<TypedCard>((path) => {
  required(path.holder, { message: 'ERROR_MSG_BOX.NAME_SURNAME' });
  validate(path.holder, fits(FormValidators.AlphaWithSpacesBetween, 'ERROR_MSG_BOX.NAME_SURNAME'));
  required(path.number, { message: 'ERROR_MSG_BOX.CC_NUMBER' });
  validate(path.number, ({ value }) => {
    const digits = readDigits(value());
    if (!/^\d{1,16}$/.test(digits)) return { kind: 'number', message: 'ERROR_MSG_BOX.CC_NUMBER' };
    return recognizeCreditCardType(digits) ? null : { kind: 'brand', message: 'ERROR_MSG_BOX.CC_NOT_RECOGNIZED' };
  });
  required(path.month);
  required(path.year);
});

const MONTHS = Array.from({ length: 12 }, (_, index) => String(index + 1).padStart(2, '0'));
const YEARS_OFFERED = 10;

/** What is printed on the front of a card. A button with the attribute `end` stands inside the number's field. */
@Component({
  selector: 'card-fields',
  imports: [FormField, TranslatePipe, TrimInputTextDirective, TvField],
  template: `
    <tv-field [label]="'BOOKING.PAYMENT.CC_NAME_SURNAME' | translate">
      <input
        trimInputText
        autocomplete="cc-name"
        autocapitalize="words"
        enterkeyhint="next"
        [formField]="fields().holder"
      />
    </tv-field>
    <tv-field [label]="'BOOKING.PAYMENT.CC_NUMBER' | translate">
      <input
        trimInputText
        inputmode="numeric"
        autocomplete="cc-number"
        enterkeyhint="next"
        [formField]="fields().number"
      />
      <ng-content select="[end]" ngProjectAs="[end]" />
    </tv-field>
    <div class="tv-fields-row">
      <tv-field [label]="'BOOKING.PAYMENT.CC_MONTH' | translate">
        <select autocomplete="cc-exp-month" [formField]="fields().month">
          <option value=""></option>
          @for (month of months; track month) {
            <option [value]="month">{{ month }}</option>
          }
        </select>
      </tv-field>
      <tv-field [label]="'BOOKING.PAYMENT.CC_YEAR' | translate">
        <select autocomplete="cc-exp-year" [formField]="fields().year">
          <option value=""></option>
          @for (year of expire_years; track year) {
            <option [value]="year">{{ year }}</option>
          }
        </select>
      </tv-field>
    </div>
  `,
  host: { class: 'tv-fields' },
})
export class CardFields {
  readonly fields = input.required<FieldTree<TypedCard>>();

  protected readonly months = MONTHS;
  protected readonly expire_years = Array.from({ length: YEARS_OFFERED }, (_, index) =>
    String(new Date().getFullYear() + index),
  );
}
