export enum PersonType {
  Natural = 0,
  Legal = 1,
}

/** Whom an invoice is made out to. */
export interface InvoiceProfile {
  readonly personType: PersonType;
  /** Only of a person. */
  readonly name?: string;
  readonly surnameLegalName: string;
  readonly fiscalCode: string;
  readonly email: string;
  readonly nation: string | number;
  readonly province: string;
  readonly city: string;
  readonly streetType: string;
  readonly streetName: string;
  readonly houseNumber: string;
  readonly zipCode: string;
  /** The one that automatic invoices use. */
  readonly defaultProfile: boolean;

  /** Only of a company. */
  readonly partitaIva?: string;
  readonly recipientCode?: string;
  readonly flagGruppoIva?: boolean;
  readonly flagOnlus?: boolean;

  /** Typed for a company that splits its payments; never kept by the back end. */
  readonly flagSplitPayment?: boolean;
  readonly iban?: string;
  readonly swift?: string;
  readonly bankName?: string;
  readonly bankAccountHolder?: string;
  readonly bankAccountNumber?: string;
}
