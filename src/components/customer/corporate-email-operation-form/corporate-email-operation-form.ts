// STUB
import { Component, input } from '@angular/core';
import type { CustomerProfile } from '~/models/customer/customer-profile';

@Component({ selector: 'corporate-email-operation-form', template: '' })
export class CorporateEmailOperationFormComponent {
  readonly retrievedCustomer = input.required<CustomerProfile>();
}
