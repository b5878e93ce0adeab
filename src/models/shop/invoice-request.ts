import type { InvoiceAddress } from '~/models/api/customer-messages';
import { BaseModel } from '~/models/common/base-model';
import type { InvoiceProfile, PersonType } from './invoice-profile';
import { known, writeInvoiceHolder } from './invoice-profile-message';

const NO_ADDRESS: InvoiceAddress = {
  Nation: 0,
  City: '',
  Province: 0,
  StreetType: 0,
  StreetName: '',
  HouseNumber: '',
  ZipCode: '',
};

/** Asks for the invoice of what was just paid. Fields that the profile lacks are not sent. */
export class InvoiceRequest extends BaseModel {
  /** The client fills it in. */
  CustomerId: string | null = '';
  Name?: string = '';
  SurnameLegalName?: string = '';
  PartitaIva: string | null = '';
  FiscalCode: string | null = '';
  Email?: string = '';
  RecipientCode: string | null = '';
  Address = NO_ADDRESS;
  PersonType?: PersonType;
  FlagOnlus?: boolean;
  FlagGruppoIva?: boolean;
  FlagSplitPayment?: boolean;
  IBAN?: string;
  Swift?: string;
  BankName?: string;
  BankAccountHolder?: string;
  BankAccountNumber?: string;

  compose(profile: Partial<InvoiceProfile>): void {
    this.assign({
      ...writeInvoiceHolder(profile),
      ...known({
        FlagSplitPayment: profile.flagSplitPayment,
        IBAN: profile.iban,
        Swift: profile.swift,
        BankName: profile.bankName,
        BankAccountHolder: profile.bankAccountHolder,
        BankAccountNumber: profile.bankAccountNumber,
      }),
    });
  }
}
