import type { RequestInvoiceAnswer, RequestInvoiceBody } from '../../src/models/api/product-messages';
import type { Manager } from '../frame/operations';

/** Of the product manager. */
export const invoices = {
  /** The request log has the invoices: nobody else reads them. */
  RequestInvoice: ({ InvoiceProfile }: RequestInvoiceBody): RequestInvoiceAnswer => ({
    AcquiredRequest: !!InvoiceProfile.SurnameLegalName,
  }),
} satisfies Manager;
