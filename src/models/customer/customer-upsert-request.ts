import type { Gender } from './customer-profile';

export enum CustomerOperationType {
  /** A registration. */
  ADD = 0,
  /** A change of the customer who is logged in. */
  MODIFY = 1,
}

export enum CustomerType {
  Light = 0,
  Red = 1,
  Gold = 2,
  Customer = 3,
  Corporate = 4,
}

/** A registration or a change of the profile, as its forms give it. */
export interface CustomerUpsertRequest {
  readonly OperationType: CustomerOperationType;
  /** Only for a registration. */
  readonly RequestedCustomerType?: CustomerType;
  readonly Customer: CustomerFormValues;
}

/** An address is never left empty: its texts are "-", nation and street type 0, the province -1. */
export interface CustomerFormValues {
  readonly name: string;
  readonly surname: string;
  readonly email: string;
  readonly passwordGroup: { readonly password: string };
  readonly gender: Gender | null;
  readonly birthDate: Date | null;
  readonly phone_mobile: string;
  readonly invitation_code: string;
  readonly streetType: number;
  readonly streetName: string;
  readonly houseNumber: string;
  readonly city: string;
  readonly zipCode: string;
  readonly nation: number;
  readonly province: number;
  readonly consensus_program: boolean;
  readonly consensus_partner: boolean;
  readonly consensus_profiling: boolean;
  readonly consensus_kdr: boolean;
}
