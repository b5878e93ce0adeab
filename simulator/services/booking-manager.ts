import { createHash } from 'node:crypto';
import type { VyxContentRequest, VyxContentResponse } from '../../src/models/api/content-records-messages';
import { ErrorCode } from '../../src/models/api/error-code';
import { COACH_DRAWINGS } from '../data/booking/coach-drawing';
import { CONTENT_DOCUMENTS } from '../data/content-documents';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Manager } from '../frame/operations';
import { openToAll } from '../frame/operations';
import { writeXml } from '../frame/xml';
import { searchOperations } from './booking/availability';
import { holdOperations } from './booking/hold';
import { finalizeOperations } from './booking/payment/finalize';
import { paymentOperations } from './booking/payment/payments';
import { seatMapOperations } from './booking/seat-map';
import { laterPurchaseOperations } from './booking/ticket/later-purchases';
import { ticketOperations } from './booking/ticket/tickets';

/** Each concern of the booking session has its file in `booking/`. */
export const bookingManager = {
  ...searchOperations,
  ...holdOperations,
  ...seatMapOperations,
  ...paymentOperations,
  ...finalizeOperations,
  ...ticketOperations,
  ...laterPurchaseOperations,

  GetVYXContent: openToAll(({ ContentID }: VyxContentRequest, { operator }): VyxContentResponse => {
    const compose = CONTENT_DOCUMENTS[ContentID];
    const content = compose
      ? `<?xml version="1.0" encoding="utf-8"?>${writeXml(compose(operator.clock.italy()))}`
      : COACH_DRAWINGS.get(ContentID)?.();
    if (!content) throw new BackEndFailure(ErrorCode.VyxContentNotRetrieved, `No content ${ContentID}`);
    return {
      Data: Array.from(new TextEncoder().encode(content)),
      MD5checksum: createHash('md5').update(content).digest('hex'),
    };
  }),
} satisfies Manager;
