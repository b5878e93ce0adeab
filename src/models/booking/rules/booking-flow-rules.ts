import {
  ApplyClassOfSvcRules,
  ApplyFareBasisRestrictions,
  ApplyFareBasisRules,
} from '~/models/booking/fares/fare-filters';
import {
  IsEditableRuleForPaxInPNR_Email_Phone,
  IsEditableRuleForPaxInPNR_Name_CustomerId,
  TicketContainsSomePaxsEditable,
} from './editable-passengers';
import {
  ApplyProductUpgradeRule,
  ApplyRule_validatePromoReserved,
  CheckSearchAnomalies,
  HasLoyaltyEligibleForLYP,
  IsEligibleForSnakeMode,
} from './eligibility';
import { ApplyRule_deltaAmountForEditTicket, ApplyRule_journeyAmountElected } from './journey-amounts';
import { ApplyRulePassengers, ApplyRulePassengersWL, RuleValidatePetOnSearch } from './passenger-counts';
import {
  FindPaymentMethodsUnknown,
  GetPaymentsRefundable,
  GetPaymentsRefundedStatus,
  GetRefundMethodsForPayment,
  NormalizePaymentCode3DS,
} from './refunds';
import {
  ApplyFilterForDayReturnFares,
  ApplyRule_validateEditJourneySelection,
  FindFareBaseRestrictionsSuitable,
} from './round-trip';
import { IsTrainBusRoute, IsWhiteLabelCtx } from './route-kinds';

/** The rules of the booking flow under one name, for screens and services. None of them changes what it is given. */
export const BookingFlowRules = {
  IsWhiteLabelCtx,
  IsTrainBusRoute,
  CheckSearchAnomalies,
  HasLoyaltyEligibleForLYP,

  ApplyRulePassengers,
  ApplyRulePassengersWL,
  RuleValidatePetOnSearch,
  IsEligibleForSnakeMode,
  ApplyRule_validatePromoReserved,
  IsEditableRuleForPaxInPNR_Email_Phone,
  IsEditableRuleForPaxInPNR_Name_CustomerId,
  TicketContainsSomePaxsEditable,

  ApplyRule_journeyAmountElected,
  ApplyRule_deltaAmountForEditTicket,
  ApplyProductUpgradeRule,
  ApplyClassOfSvcRules,
  ApplyFareBasisRules,
  ApplyFareBasisRestrictions,
  ApplyRule_validateEditJourneySelection,
  ApplyFilterForDayReturnFares,
  FindFareBaseRestrictionsSuitable,

  GetRefundMethodsForPayment,
  GetPaymentsRefundedStatus,
  GetPaymentsRefundable,
  FindPaymentMethodsUnknown,
  NormalizePaymentCode3DS,
};
