import { BusinessAccountErrorCode, ErrorCode } from '../../src/models/api/error-code';
import type { Fault } from '../frame/faults';

const answerTo = (at: string, answer: object): Fault => ({ at, answer: { status: 200, body: JSON.stringify(answer) } });

/** The ways in which the purchase of a travel pack can go wrong, as ready-made faults. */
export const SHOP_SCENARIOS = {
  packNotAcknowledged: [answerTo('CreateProductOrder', {}), answerTo('FinalizeProductOrderPayment', {})],
  packAddressKnown: [{ at: 'CreateProductOrder', answer: { code: ErrorCode.CustomerEmailAlreadyInDb } }],
  packBusinessKnown: [
    { at: 'CreateProductOrder', answer: { code: BusinessAccountErrorCode.AgencyDuplicatePartitaIva } },
  ],
  /** The pack is bought, but the app waits in vain to hear of it. */
  packAnswerLost: [
    { at: 'CreateProductOrder', afterWork: true, answer: 'none' },
    { at: 'FinalizeProductOrderPayment', afterWork: true, answer: 'none' },
  ],
  invoiceRefused: [answerTo('RequestInvoice', { AcquiredRequest: false })],
} satisfies Record<string, readonly Fault[]>;
