import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { form, FormField, hidden, required, validate } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { fits, fitsOnceTyped } from '~/components/ui/forms/fits';
import { submitForm } from '~/components/ui/forms/submit-form';
import { TvCta } from '~/components/ui/tv-cta';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { ScreenName } from '~/models/analytics/screen-name';
import type { CustomerWriteAnswer } from '~/models/api/customer-messages';
import { ErrorApi } from '~/models/api/error-api';
import { joinPhone, phoneInGroups } from '~/models/booking/passengers/passenger-entry';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { FormValidators } from '~/models/common/form-validators';
import type { CustomerContact } from '~/models/customer/customer-contact';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { CustomerLists } from '~/services/customer/customer-lists';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { StackView } from '~/services/ui/navigation/stack-view';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { LoaderUI } from '~/services/ui/overlays/loader-ui';

export interface AddressBookUpsertParams {
  /** The whole book as it was read: it is sent back with the change. */
  readonly list: readonly CustomerContact[];
  readonly action: 'ADD' | 'EDIT';
  /** Where the contact stands in the list; -1 for a new one. */
  readonly pos: number;
  readonly model?: CustomerContact;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ProfileAddressBookUpsertPage: AddressBookUpsertParams;
  }
}

const NEW_CONTACT: CustomerContact = {
  name: '',
  surname: '',
  email: '',
  phone: '',
  usercode: '',
  paxType: PaxType.Adult,
  source: 'typed',
  addToContacts: false,
};

/** Adds somebody to the customer's address book, or changes an entry. */
@Component({
  selector: 'profile-address-book-form',
  imports: [
    FormField,
    IonContent,
    LoginNotifierComponent,
    SentenceCasePipe,
    TranslatePipe,
    TrimInputTextDirective,
    TvCta,
    TvField,
    TvPageHeader,
  ],
  templateUrl: './profile-address-book-upsert.html',
})
export class ProfileAddressBookUpsertPage extends TraceablePage {
  readonly params = input.required<AddressBookUpsertParams>();
  override readonly screenName = ScreenName.ProfileAddressBookUpsert;

  private readonly customerLists = inject(CustomerLists);
  private readonly alertUI = inject(AlertUI);
  private readonly loaderUI = inject(LoaderUI);
  private readonly nav = inject(PageStack);
  private readonly view = inject(StackView);
  private readonly changes = this.customerLists.changes;

  protected readonly model = computed<CustomerContact>(() => ({ ...NEW_CONTACT, ...this.params().model }));
  private readonly values = linkedSignal(() => {
    const { name, surname, email, phone, usercode } = this.model();
    return { name, surname, email, phone, usercode };
  });
  protected readonly paxForm = form(this.values, (path) => {
    // What is hidden can't be wrong.
    const isChild = () => this.model().paxType === PaxType.Child;
    hidden(path.email, { when: isChild });
    hidden(path.phone, { when: isChild });
    hidden(path.usercode, { when: isChild });

    required(path.name, { message: 'ERROR_MSG_BOX.NAME' });
    required(path.surname, { message: 'ERROR_MSG_BOX.SURNAME' });
    validate(path.name, fitsOnceTyped(FormValidators.AlphaWithSpacesBetween, 'ERROR_MSG_BOX.NAME'));
    validate(path.surname, fitsOnceTyped(FormValidators.AlphaWithSpacesBetween, 'ERROR_MSG_BOX.SURNAME'));
    validate(path.email, fits(FormValidators.EmailNotRequired, 'ERROR_MSG_BOX.EMAIL'));
    validate(path.phone, fits(phoneInGroups, 'ERROR_MSG_BOX.PHONE_MOBILE'));
    validate(path.usercode, fits(FormValidators.NumbersOnly, 'ERROR_MSG_BOX.CUSTOMER_ID'));
  });

  /** Its list would undo what was saved since. */
  isOver(): boolean {
    return this.changes !== this.customerLists.changes;
  }

  /** Without the list that it belongs to, a contact would take the place of all others. */
  static canEnter({ list }: Partial<AddressBookUpsertParams>): boolean {
    return list !== undefined;
  }

  protected submit(): void {
    submitForm(this.paxForm, () => {
      const values = this.values();
      this.updateAddressBook({ ...this.model(), ...values, phone: joinPhone(values.phone) });
    });
  }

  private updateAddressBook(contact: CustomerContact): void {
    const { list, action, pos } = this.params();
    if (action === 'EDIT' && pos < 0) return;
    const contacts = action === 'EDIT' ? list.with(pos, contact) : [...list, contact];
    const uncover = this.loaderUI.cover();
    this.customerLists
      .upsertCustomerContacts(contacts, { invalidSessionRetries: 1 })
      .pipe(finalize(uncover))
      .subscribe({
        next: (answer) => this.finish(answer),
        error: (error: ErrorApi) => this.alertUI.showAlertByErrorApi(error, 'PROFILE'),
      });
  }

  private finish({ AcquiredRequest, Warnings }: CustomerWriteAnswer): void {
    if (AcquiredRequest) {
      // A link may have opened another page meanwhile.
      if (this.view.shown()) void this.nav.pop();
      return;
    }
    const warning = Warnings?.[0];
    const error = warning ? this.customerLists.warning2ErrorApi(warning) : new ErrorApi();
    this.alertUI.showAlertByErrorApi(error, 'PROFILE', { details: warning?.Details });
  }
}
