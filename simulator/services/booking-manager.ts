import { createHash } from 'node:crypto';
import type { VyxContentRequest, VyxContentResponse } from '../../src/models/api/content-records-messages';
import { ErrorCode } from '../../src/models/api/error-code';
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
    if (!compose) throw new BackEndFailure(ErrorCode.VyxContentNotRetrieved, `No content ${ContentID}`);
    const xml = `<?xml version="1.0" encoding="utf-8"?>${writeXml(compose(operator.clock.italy()))}`;
    return {
      Data: Array.from(new TextEncoder().encode(xml)),
      MD5checksum: createHash('md5').update(xml).digest('hex'),
    };
  }),
} satisfies Manager;
