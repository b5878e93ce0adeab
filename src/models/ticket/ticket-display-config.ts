import { FeeCode } from '~/models/booking/charges/fee-code';

/** What a ticket shows and offers. "_OUT" and "_IN" tell the journey. */
export interface TicketDisplayConfig {
  readonly bigTotalOnTop: boolean;
  readonly bigTotalOnBottom: boolean;
  /** The payments are shown apart in money and points. */
  readonly showTotalCPSplit: boolean;
  readonly showRecapFees: boolean;
  readonly excludeFees: readonly FeeCode[];
  readonly headerSummary: boolean;
  readonly totalOfJourney: boolean;
  readonly carnetRecap: boolean;
  readonly contactEmail: boolean;
  /** The buttons of what can be bought for the ticket alone. */
  readonly canShowStandaloneTools: boolean;
  readonly canEditJrn_OUT: boolean;
  readonly canEditJrn_IN: boolean;
  readonly canLeaveNow_OUT: boolean;
  readonly canLeaveNow_IN: boolean;
  readonly canUpgrade_OUT: boolean;
  readonly canUpgrade_IN: boolean;
  readonly canLounge_OUT: boolean;
  readonly canLounge_IN: boolean;
  readonly canCancel_OUT: boolean;
  readonly canCancel_IN: boolean;
  readonly canCancelAll: boolean;
  readonly canChangeName: boolean;
  readonly canChangeSeats_OUT: boolean;
  readonly canChangeSeats_IN: boolean;
  readonly canJoinTirvoStar: boolean;
  /** Totals read as refunds. */
  readonly showAsTotalDeleted: boolean;
  readonly showEditActions: boolean;
  readonly showSeatNumber: boolean;
  readonly hideSeaPartnerLink: boolean;
  readonly showConfirmFareLockActions: boolean;
  /** A promotion is not named by its own code. */
  readonly promoAsGeneric: boolean;
  readonly showVoucherApplied: boolean;
}

const COMMON = {
  showTotalCPSplit: true,
  showRecapFees: true,
  canLeaveNow_OUT: false,
  canLeaveNow_IN: false,
  canUpgrade_OUT: false,
  canUpgrade_IN: false,
  canLounge_OUT: false,
  canLounge_IN: false,
  canCancelAll: false,
  canChangeSeats_OUT: false,
  canChangeSeats_IN: false,
  canJoinTirvoStar: false,
  showAsTotalDeleted: false,
  showSeatNumber: true,
  hideSeaPartnerLink: false,
  showConfirmFareLockActions: false,
  promoAsGeneric: true,
  showVoucherApplied: true,
};

/** Right after the purchase. */
export const CONFIG_FOR_BUY_INTENT: TicketDisplayConfig = {
  ...COMMON,
  bigTotalOnTop: true,
  bigTotalOnBottom: false,
  excludeFees: [FeeCode.REFUND_OPTION_OUTBOUND, FeeCode.REFUND_OPTION_INBOUND],
  headerSummary: true,
  totalOfJourney: false,
  carnetRecap: true,
  contactEmail: true,
  canShowStandaloneTools: false,
  canEditJrn_OUT: false,
  canEditJrn_IN: false,
  canCancel_OUT: false,
  canCancel_IN: false,
  canChangeName: false,
  showEditActions: false,
};

/** Where the ticket can be changed. */
export const CONFIG_FOR_EDIT_INTENT: TicketDisplayConfig = {
  ...COMMON,
  bigTotalOnTop: false,
  bigTotalOnBottom: true,
  excludeFees: [],
  headerSummary: false,
  totalOfJourney: true,
  carnetRecap: false,
  contactEmail: false,
  canShowStandaloneTools: true,
  canEditJrn_OUT: true,
  canEditJrn_IN: true,
  canCancel_OUT: true,
  canCancel_IN: true,
  canChangeName: true,
  showEditActions: true,
};
