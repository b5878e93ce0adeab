import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { ErrorApi } from '~/models/api/error-api';
import type {
  AvailableAmountAnswer,
  GetAccountByReferenceBody,
  GetProductsAvailabilityAnswer,
  GetProductsAvailabilityBody,
  RequestInvoiceAnswer,
  RequestInvoiceBody,
  RetrieveProductAssetsAnswer,
  RetrieveProductAssetsBody,
  RetrieveVoucherAmountBody,
} from '~/models/api/product-messages';
import { ProductCustomerType } from '~/models/api/product-messages';
import { SessionIntent } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import type { AssetSearchRequest } from '~/models/shop/asset-search-request';
import type { InvoiceRequest } from '~/models/shop/invoice-request';
import type { ProductsSearch } from '~/models/shop/products-search';
import { ApiBase } from '~/services/api/api-base';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SessionApiBase } from '~/services/api/session-api-base';

const { product } = ENV.api;
const UNKNOWN_HOLDER = -1;
const ASSETS_TIMEOUT_MSEC = 360_000;

/** The client of the product manager, which sells packs of trips. */
@Injectable({ providedIn: 'root' })
export class ProductSvc extends SessionApiBase {
  /** A failure comes as a value. */
  getProductsAvailability(
    search: Partial<ProductsSearch>,
    subIntent = SessionIntent.BuyProductCarnetTirvo,
    options: ApiCallOptions = {},
  ): Observable<GetProductsAvailabilityAnswer | ErrorApi> {
    return this.post<GetProductsAvailabilityBody, GetProductsAvailabilityAnswer>(
      product.getProductsAvailability,
      () => ({ ...this.findHolder(subIntent), ...this.envelope(), ...search }),
      { timeoutRetries: 1, ...options },
    ).pipe(this.relogin(1), this.failureAsValue());
  }

  /** Packs of trips that somebody has bought. A failure comes as a value. */
  retrieveProductAssets(
    request: AssetSearchRequest,
    options?: ApiCallOptions,
  ): Observable<RetrieveProductAssetsAnswer | ErrorApi> {
    return this.findAssets(product.retrieveProductAssets, request, options);
  }

  /** With the trips left at this moment. A failure comes as a value. */
  retrieveProductAssetsRealTime(
    request: AssetSearchRequest,
    options?: ApiCallOptions,
  ): Observable<RetrieveProductAssetsAnswer | ErrorApi> {
    return this.findAssets(product.retrieveProductAssetsRealTime, request, options);
  }

  /** The request names one pack. A failure comes as a value. */
  retrieveCarnetByID(request: AssetSearchRequest): Observable<RetrieveProductAssetsAnswer | ErrorApi> {
    return this.retrieveProductAssetsRealTime(request);
  }

  /** Of what was paid last. */
  requestInvoice(invoice: InvoiceRequest, options: ApiCallOptions = {}): Observable<RequestInvoiceAnswer> {
    const CustomerId = this.auth.currentInfo.Agent?.CustomerId ?? null;
    return this.post<RequestInvoiceBody, RequestInvoiceAnswer>(
      product.requestInvoice,
      () => ({ ...this.envelope(), InvoiceProfile: { ...invoice.toPlainObj(), CustomerId } }),
      { timeoutRetries: 1, ...options },
    );
  }

  retrieveVoucherAmount(reference: string, options: ApiCallOptions = {}): Observable<AvailableAmountAnswer> {
    return this.post<RetrieveVoucherAmountBody, AvailableAmountAnswer>(
      product.retrieveVoucherAmount,
      () => ({ ...this.envelope(), VoucherReference: reference, CurrencyCode: Currency.Euro }),
      { timeoutRetries: 1, ...options },
    );
  }

  getAccountByReference(
    reference: string,
    currency = Currency.Euro,
    options: ApiCallOptions = {},
  ): Observable<AvailableAmountAnswer> {
    return this.post<GetAccountByReferenceBody, AvailableAmountAnswer>(
      product.getAccountByReference,
      () => ({ ...this.envelope(), AccountReference: reference, CurrencyCode: currency }),
      options,
    ).pipe(this.relogin(options.invalidSessionRetries || 1));
  }

  private findAssets(
    path: string,
    request: AssetSearchRequest,
    options: ApiCallOptions = {},
  ): Observable<RetrieveProductAssetsAnswer | ErrorApi> {
    return this.post<RetrieveProductAssetsBody, RetrieveProductAssetsAnswer>(
      path,
      () => ({ ...this.envelope(), ...request.toPlainObj() }),
      { timeoutMSec: ASSETS_TIMEOUT_MSEC, ...options },
    ).pipe(this.relogin(1), this.failureAsValue());
  }

  private findHolder(subIntent: SessionIntent): Pick<GetProductsAvailabilityBody, 'Buyer' | 'Holder' | 'IDHolder'> {
    const customer = this.auth.currentInfo.Agent;
    const asBuyer = (type: ProductCustomerType, IDHolder: string | number = UNKNOWN_HOLDER) => ({
      Buyer: type,
      Holder: type,
      IDHolder,
    });
    if (ApiBase.IsZolvenaCtx()) return asBuyer(ProductCustomerType.Zolvena, customer?.CorporateInfo?.IdPartner);
    if (subIntent === SessionIntent.BuyProductCarnetBusiness) return asBuyer(ProductCustomerType.ZolvenaLight);
    return asBuyer(ProductCustomerType.Customer, customer?.CustomerId);
  }
}
