import { Component, signal } from '@angular/core';
import { disabled, form, FormField, required, validate } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { AddressFields } from '~/components/ui/forms/address-fields';
import { addressRules } from '~/components/ui/forms/address-rules';
import { fits } from '~/components/ui/forms/fits';
import { submitForm } from '~/components/ui/forms/submit-form';
import { TvCheck } from '~/components/ui/forms/tv-check';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { LoyaltyGiftViewComponent } from '~/components/booking/loyalty-gift/loyalty-gift-view';
import { TvNotice } from '~/components/ui/tv-notice';
import { TvPanel } from '~/components/ui/tv-panel';
import { InputTitleCaseDirective } from '~/directives/ui/input-title-case';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { Currency } from '~/models/common/currency';
import { FormValidators } from '~/models/common/form-validators';
import { PriceTextPipe } from '~/pipes/booking/price-text';

/** All that forms are made of, and what stands around them. */
@Component({
  selector: 'gallery-forms',
  imports: [
    AddressFields,
    FormField,
    InputTitleCaseDirective,
    IonButton,
    PriceTextPipe,
    TrimInputTextDirective,
    TvCheck,
    TvField,
    TvIcon,
    LoyaltyGiftViewComponent,
    TvNotice,
    TvPanel,
  ],
  templateUrl: './gallery-forms.html',
})
export class GalleryForms {
  protected readonly euro = Currency.Euro;
  protected readonly kinds = [
    { name: 'Low Cost', text: 'No changes, no refund', price: 39.9 },
    { name: 'Flex', text: 'Change it any time, 80% back when you cancel', price: 1154.9 },
  ];
  protected readonly panel = signal('');
  protected readonly locations = {
    streetTypes: [{ key: '19', label: 'VIA' }],
    nations: [{ key: '0', label: 'ITALIA' }],
    provinces: [{ key: '12', label: 'MILANO' }],
  };

  protected readonly model = signal({
    name: 'Marco Bianchi',
    email: 'marco.bianchi@',
    code: '10077',
    birth: '',
    month: '09',
    cvv: '',
    address: {
      ...{ streetType: '19', streetName: 'Manzoni', houseNumber: '', city: 'Milano', zipCode: '201' },
      ...{ nation: '0', province: '12' },
    },
    gender: '1',
    kind: 'Low Cost',
    offers: true,
    terms: false,
    news: true,
  });
  protected readonly form = form(this.model, (path) => {
    required(path.name);
    validate(path.email, fits(FormValidators.EmailNotRequired, 'ERROR_MSG_BOX.EMAIL'));
    disabled(path.code);
    required(path.birth);
    required(path.month);
    required(path.cvv);
    addressRules(path.address);
    required(path.address.houseNumber, { message: 'ERROR_MSG_BOX.HOUSE_NUMBER' });
    required(path.terms);
  });

  constructor() {
    this.form.email().markAsTouched();
  }

  protected chooseBirth(): void {
    this.form.birth().value.set('12/06/1990');
  }

  protected submit(): void {
    submitForm(this.form, () => this.model.update((model) => ({ ...model, cvv: '' })));
  }
}
