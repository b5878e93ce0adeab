import type { FinalizeBookingFields, ManagePaymentAnswer } from '~/models/api/booking-messages';
import { Currency } from '~/models/common/currency';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { Cart } from '~/models/booking/cart/cart';
import { BaseModel } from '~/models/common/base-model';
import type { LoyaltyBenefit } from '~/models/loyalty/loyalty-benefit-parser';
import { TicketSpecialType } from '~/models/ticket/ticket-vocabulary';

/** What is asked of FinalizeBooking, which turns a paid booking into a ticket. */
export class FinalizeBookingRequest extends BaseModel implements FinalizeBookingFields {
  LoyaltyTransactionId: string | null = null;
  AssetNumber: string | null = null;
  JourneySpecialOperation?: { IsLoyaltyGiftBooking: boolean };
  IdPartner?: string;
  ProductName?: string;

  constructor(source?: Partial<FinalizeBookingRequest> | null) {
    super();
    this.assign(source);
  }

  /** Without a payment, the booking itself stands for its answer. */
  composeFromState(
    { identity, stateHelper }: Cart,
    answer: Pick<ManagePaymentAnswer, 'LoyaltyTransactionId'> | null,
  ): void {
    if (isPaidInPoints(identity)) this.LoyaltyTransactionId = answer?.LoyaltyTransactionId ?? null;
    if (identity.isSessionBuyTicket(Currency.LoyaltyPoint) || identity.isSessionEditTicket(Currency.LoyaltyPoint)) {
      this.addLoyaltyGift(stateHelper.isSpecialType(TicketSpecialType.LoyaltyGiftBooking));
    }
    this.addCarnet(identity);
  }

  addLoyaltyGift(IsLoyaltyGiftBooking = true): void {
    this.JourneySpecialOperation = { IsLoyaltyGiftBooking };
  }

  /** The benefit that pays an ancillary of this booking. */
  addLoyaltyBenefit(benefit: Pick<LoyaltyBenefit, 'productName'> | null | undefined): void {
    if (benefit?.productName) this.ProductName = benefit.productName;
  }

  private addCarnet(identity: BookingIdentity): void {
    if (identity.isSessionBuyWithCarnet()) {
      this.AssetNumber = identity.carnet?.carnetId ?? null;
      if (identity.carnet?.isBusiness) this.IdPartner = identity.carnet.customerHolder.id;
    } else if (identity.isSessionEditTicket(Currency.Carnet)) {
      const carnet = identity.ticket?.asset;
      this.AssetNumber = carnet && 'carnetId' in carnet ? carnet.carnetId : null;
    }
  }
}

/** The end of the booking then names the payment. */
export const isPaidInPoints = (identity: BookingIdentity): boolean =>
  identity.isSessionBuyWithLYP() || identity.isSessionEditAncillaryStandalone(Currency.LoyaltyPoint);
