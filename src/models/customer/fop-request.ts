import type { UpsertFopBody } from '~/models/api/customer-messages';
import { FopOperation } from '~/models/api/customer-messages';
import type { PaymentCode } from '~/models/booking/payment/payment-enums';
import type { PaymentCard, PaymentModel } from '~/models/booking/payment/payment-model';
import { NormalizePaymentCode3DS } from '~/models/booking/rules/refunds';
import { BaseModel } from '~/models/common/base-model';
import { DateHelper } from '~/models/common/date-helper';
import type { Fop } from './fop';

/** All that a customer's profile keeps of a card. */
export type CardRecord = Pick<PaymentCard, 'cardHolder' | 'cardNumber' | 'cardMonth' | 'cardYear' | 'cardCode'>;

/** Of a payment whose card the customer wants to keep: neither its security code nor anything else. */
export function readCardToSave({ card, paymentMethod }: PaymentModel): CardRecord | null {
  if (!card.saveAsPreferred) return null;
  const { cardHolder, cardNumber, cardMonth, cardYear } = card;
  return { cardHolder, cardNumber, cardMonth, cardYear, cardCode: paymentMethod.code };
}

/** Adds a card to the customer's profile, or takes a saved one out of it. */
export class FopRequest extends BaseModel implements Omit<UpsertFopBody, 'Signature' | 'SourceSystem'> {
  OperationType = FopOperation.ADD;
  PaymentMethodCode: PaymentCode | '' = '';
  AccountNumber = '';
  AccountName = '';
  Expiration = '';
  FopId: string | null = null;

  constructor(source?: Partial<FopRequest> | null) {
    super();
    this.assign(source);
  }

  compose(source: CardRecord, operation: FopOperation.ADD): void;
  compose(source: Fop, operation: FopOperation.DELETE): void;
  compose(source: CardRecord | Fop, operation: FopOperation.ADD | FopOperation.DELETE): void {
    this.OperationType = operation;
    this.assign('FopId' in source ? readSavedCard(source) : readCard(source));
  }
}

/** A card is good until the last minute of its month. */
function readCard({ cardCode, cardNumber, cardHolder, cardMonth, cardYear }: CardRecord): Partial<FopRequest> {
  return {
    PaymentMethodCode: cardCode ? NormalizePaymentCode3DS(cardCode, '3DS') : '',
    AccountNumber: cardNumber ?? '',
    AccountName: cardHolder ?? '',
    Expiration: DateHelper.DateToJsonItaly(new Date(Number(cardYear), Number(cardMonth) + 1, 0), 'endOf'),
  };
}

const readSavedCard = ({ FopId, PaymentMethodeCode, AccountNumber, AccountName, Expiration }: Fop) => ({
  FopId: String(FopId),
  PaymentMethodCode: PaymentMethodeCode as PaymentCode,
  AccountNumber,
  AccountName,
  Expiration,
});
