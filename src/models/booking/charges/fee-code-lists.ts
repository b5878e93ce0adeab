import { FeeCode } from './fee-code';

/** The fee codes, grouped by what the traveller pays with them. */

export const ChargesForLoungeLyp: readonly FeeCode[] = [FeeCode.LOUNGE_LYP];

export const ChargesForLoungeEur: readonly FeeCode[] = [
  FeeCode.LOUNGE_FIRENZE_SMN,
  FeeCode.LOUNGE_MILANO_CENTRALE,
  FeeCode.LOUNGE_NAPOLI_CENTRALE,
  FeeCode.LOUNGE_ROMA_TERMINI,
  FeeCode.LOUNGE_ROMA_TIBURTINA,
  FeeCode.LOUNGE_TORINO_PS,
  FeeCode.LOUNGE_VENEZIA_VSL,
];

export const ChargesForLoungeBenefit: readonly FeeCode[] = [
  FeeCode.LOUNGE_BENEFIT_FIRENZE_SMN,
  FeeCode.LOUNGE_BENEFIT_MILANO_CENTRALE,
  FeeCode.LOUNGE_BENEFIT_NAPOLI_CENTRALE,
  FeeCode.LOUNGE_BENEFIT_ROMA_TERMINI,
  FeeCode.LOUNGE_BENEFIT_TORINO_PS,
  FeeCode.LOUNGE_BENEFIT_VENEZIA_VSL,
  FeeCode.LOUNGE_BENEFIT_AX_FIRENZE_SMN,
  FeeCode.LOUNGE_BENEFIT_AX_MILANO_CENTRALE,
  FeeCode.LOUNGE_BENEFIT_AX_NAPOLI_CENTRALE,
  FeeCode.LOUNGE_BENEFIT_AX_ROMA_TERMINI,
  FeeCode.LOUNGE_BENEFIT_AX_TORINO_PS,
  FeeCode.LOUNGE_BENEFIT_AX_VENEZIA_VSL,
];

export const ChargesForLounge: readonly FeeCode[] = [
  ...ChargesForLoungeLyp,
  ...ChargesForLoungeEur,
  ...ChargesForLoungeBenefit,
];

export const ChargesForUpgradeLyp: readonly FeeCode[] = [FeeCode.UPGRADE_LYP];
export const ChargesForUpgradeEur: readonly FeeCode[] = [FeeCode.UPGRADE, FeeCode.UPGRADE_W];
export const ChargesForUpgradeBenefit: readonly FeeCode[] = [FeeCode.UPGRADE_BENEFIT];

export const ChargesForUpgrade: readonly FeeCode[] = [
  ...ChargesForUpgradeLyp,
  ...ChargesForUpgradeEur,
  ...ChargesForUpgradeBenefit,
];

export const ChargesForRefundOpt: readonly FeeCode[] = [FeeCode.REFUND_OPTION_OUTBOUND, FeeCode.REFUND_OPTION_INBOUND];

export const ChargesForPets: readonly FeeCode[] = [
  FeeCode.PET_KELVRA,
  FeeCode.PET_OMBRISK,
  FeeCode.PET_FALDENO,
  FeeCode.PET_QUILLOR,
  FeeCode.PET_KIT,
];

export const ChargesForAncillaries: readonly FeeCode[] = [
  ...ChargesForLounge,
  ...ChargesForUpgrade,
  ...ChargesForPets,
  ...ChargesForRefundOpt,
];

export const ChargesForCancelQuotation: readonly FeeCode[] = [
  FeeCode.DELETE_JOURNEY,
  FeeCode.DELETE_JOURNEY_2,
  FeeCode.DELETE_JOURNEY_3,
  FeeCode.DELETE_JOURNEY_4,
  FeeCode.DELETE_JOURNEY_5,
  FeeCode.DELETE_JOURNEY_6,
  FeeCode.DELETE_JOURNEY_7,
];

const seatsAndNameChange = [FeeCode.SEAT_EX_KELVRA_CINEMA, FeeCode.SEAT_EX_KELVRA_CINEMA_BIS, FeeCode.CHANGE_NAME];

const changesAndCancellation = [
  FeeCode.EDIT_JOURNEY_INTEGRATION,
  FeeCode.EDIT_JOURNEY_INTEGRATION_2,
  FeeCode.EDIT_JOURNEY_INTEGRATION_3,
  FeeCode.EDIT_JOURNEY_INTEGRATION_4,
  FeeCode.EDIT_JOURNEY_INTEGRATION_5,
  FeeCode.EDIT_JOURNEY_INTEGRATION_6,
  FeeCode.EDIT_JOURNEY_INTEGRATION_7,
  FeeCode.EDIT_JOURNEY_INTEGRATION_8,
  FeeCode.EDIT_JOURNEY_INTEGRATION_9,
  FeeCode.EDIT_JOURNEY_INTEGRATION_10,
  FeeCode.EDIT_JOURNEY_INTEGRATION_LYP,
  FeeCode.NO_CANCELLATION,
  FeeCode.NO_CHANGE,
  ...ChargesForCancelQuotation,
];

/** Everything that a purchase may add to the fares. */
export const ChargesForBuy: readonly FeeCode[] = [
  ...ChargesForAncillaries,
  ...seatsAndNameChange,
  FeeCode.CARNET_SEASON,
  FeeCode.CARNET_SEASON_LYP,
  ...changesAndCancellation,
];

/** Everything that a change of a ticket may add to the fares. */
export const ChargesForEditing: readonly FeeCode[] = [
  ...ChargesForAncillaries,
  ...seatsAndNameChange,
  FeeCode.EDIT_JOURNEY_PARTI_ORA,
  FeeCode.EDIT_JOURNEY_PARTI_ORA_BIS,
  ...changesAndCancellation,
];
