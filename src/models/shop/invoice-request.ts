import { BaseModel } from '~/models/common/base-model';
import type { InvoiceProfile, PersonType } from './invoice-profile';

/** The back end's numbers of a place come as they are in the profile. */
export interface InvoiceAddress {
  Nation: string | number;
  City: string;
  Province: string | number;
  StreetType: string | number;
  StreetName: string;
  HouseNumber: string;
  ZipCode: string;
}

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
    const { nation, city, province, streetType, streetName, houseNumber, zipCode } = profile;
    this.assign({
      Name: profile.name,
      SurnameLegalName: profile.surnameLegalName,
      PartitaIva: profile.partitaIva || null,
      FiscalCode: profile.fiscalCode || null,
      Email: profile.email,
      RecipientCode: profile.recipientCode?.toUpperCase() || null,
      Address: {
        Nation: nation,
        City: city,
        Province: province,
        StreetType: streetType,
        StreetName: streetName,
        HouseNumber: houseNumber,
        ZipCode: String(zipCode ?? ''),
      },
      PersonType: profile.personType,
      ...known({
        FlagOnlus: profile.flagOnlus,
        FlagGruppoIva: profile.flagGruppoIva,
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

const known = (fields: object) => Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null));
