import { Component, input, linkedSignal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { PersonalDataNotice } from '~/components/customer/personal-data-notice';
import { fits } from '~/components/ui/forms/fits';
import { submitForm } from '~/components/ui/forms/submit-form';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { joinPhone, phoneInGroups } from '~/models/booking/passengers/passenger-entry';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { FormValidators } from '~/models/common/form-validators';
import { StoreHelper } from '~/services/booking/store-helper';

const { AlphaWithSpacesBetween, EmailNotRequired, PartitaIvaItaly } = FormValidators;

/** Who will hold a travel pack; of a business also what its invoice needs. */
@Component({
  selector: 'product-passenger-form',
  imports: [FormField, PersonalDataNotice, TranslatePipe, TrimInputTextDirective, TvField, TvIcon],
  templateUrl: './product-passenger-form.html',
})
export class ProductPassengerFormComponent {
  /** What the form begins with. */
  readonly passenger = input<Partial<Passenger>>({});

  protected readonly isBuyCarnetBusinessFlow = StoreHelper.IsFlow_buyCarnetBusiness;

  private readonly model = linkedSignal(() => {
    const { name = '', surname = '', email = '', legalName = '', partitaIva = '', phone = '' } = this.passenger();
    return { name, surname, email, email2: '', legalName, partitaIva, phone };
  });

  readonly theForm = form(this.model, (path) => {
    const mandatory = [
      [path.name, AlphaWithSpacesBetween, 'ERROR_MSG_BOX.NAME'],
      [path.surname, AlphaWithSpacesBetween, 'ERROR_MSG_BOX.SURNAME'],
      [path.email, EmailNotRequired, 'ERROR_MSG_BOX.EMAIL'],
      [path.email2, EmailNotRequired, 'ERROR_MSG_BOX.EMAIL'],
    ] as const;
    const ofBusiness = [
      [path.legalName, AlphaWithSpacesBetween, 'ERROR_MSG_BOX.COMPANY_NAME'],
      [path.partitaIva, PartitaIvaItaly, 'ERROR_MSG_BOX.VAT_NUMBER'],
    ] as const;
    for (const [field, rule, message] of [...mandatory, ...(this.isBuyCarnetBusinessFlow ? ofBusiness : [])]) {
      required(field, { message });
      validate(field, fits(rule, message));
    }
    if (this.isBuyCarnetBusinessFlow) validate(path.phone, fits(phoneInGroups, 'ERROR_MSG_BOX.PHONE_MOBILE'));
    validate(path.email2, ({ value, valueOf }) => {
      const isMismatched = value() !== '' && valueOf(path.email) !== '' && value() !== valueOf(path.email);
      return isMismatched ? { kind: 'mismatched', message: 'ERROR_MSG_BOX.EMAILS_MISMATCHED' } : null;
    });
  });

  /** Whoever has been entered; nobody while something is wrong, which is shown then. */
  submit(): Partial<Passenger> | null {
    let passenger: Partial<Passenger> | null = null;
    submitForm(this.theForm, () => {
      const { name, surname, email, legalName, partitaIva, phone } = this.model();
      const ofBusiness = this.isBuyCarnetBusinessFlow ? { legalName, partitaIva, phone: joinPhone(phone) } : {};
      passenger = { name, surname, email, ...ofBusiness };
    });
    return passenger;
  }
}
