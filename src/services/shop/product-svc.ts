import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import { Language } from '~/config/language';
import type { ErrorApi } from '~/models/api/error-api';
import type {
  AvailableAmountAnswer,
  CreateProductOrderAnswer,
  CreateProductOrderBody,
  FinalizeProductOrderPaymentAnswer,
  FinalizeProductOrderPaymentBody,
  GetAccountByReferenceBody,
  GetProductsAvailabilityAnswer,
  GetProductsAvailabilityBody,
  RequestInvoiceAnswer,
  RequestInvoiceBody,
  RetrieveBookingDetailsFromAssetAnswer,
  RetrieveBookingDetailsFromAssetBody,
  RetrieveProductAssetsAnswer,
  RetrieveProductAssetsBody,
  RetrieveVoucherAmountBody,
} from '~/models/api/product-messages';
import { ProductCustomerType } from '~/models/api/product-messages';
import { SessionIntent } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import type { AssetSearchRequest } from '~/models/shop/asset-search-request';
import type { Carnet } from '~/models/shop/carnet';
import type { InvoiceRequest } from '~/models/shop/invoice-request';
import type { ProductBuyer, ProductOrder, ProductOrderFinalize } from '~/models/shop/product-order';
import type { ProductsSearch } from '~/models/shop/products-search';
import { AssetProductType } from '~/models/shop/products-search';
import { ApiBase } from '~/services/api/api-base';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SessionApiBase } from '~/services/api/session-api-base';
import { DeviceCommonData } from '~/services/device/device-common-data';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

const { product } = ENV.api;
const UNKNOWN_HOLDER = -1;
const ASSETS_TIMEOUT_MSEC = 360_000;
const ORDER_TIMEOUT_MSEC = 240_000;
const FINALIZE_TIMEOUT_MSEC = 120_000;

/** The client of the product manager, which sells packs of trips. */
@Injectable({ providedIn: 'root' })
export class ProductSvc extends SessionApiBase {
  private readonly settings = inject(SettingsSvc);
  private readonly commonData = inject(DeviceCommonData);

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

  /** Never sent again after a time-out: nobody knows whether the first order was taken. */
  createProductOrder(order: ProductOrder, options: ApiCallOptions = {}): Observable<CreateProductOrderAnswer> {
    return this.post<CreateProductOrderBody, CreateProductOrderAnswer>(
      product.createProductOrder,
      () => this.createProductOrderApiReq(order),
      { timeoutMSec: ORDER_TIMEOUT_MSEC, ...options },
    ).pipe(this.relogin(options.invalidSessionRetries ?? 1));
  }

  /** Pays an order, once the card's issuer or PayPal has agreed. */
  finalizeProductOrder(
    { orderID, payment, pax }: ProductOrderFinalize,
    options: ApiCallOptions = {},
  ): Observable<FinalizeProductOrderPaymentAnswer> {
    return this.post<FinalizeProductOrderPaymentBody, FinalizeProductOrderPaymentAnswer>(
      product.finalizeProductOrderPayment,
      () => ({ OrderID: orderID, Payment: payment.toPlainObj(), ...this.envelope(), ...this.readContact(pax) }),
      { timeoutMSec: FINALIZE_TIMEOUT_MSEC, ...options },
    );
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

  /** The trips that were booked with a pack. */
  retrieveBookingDetailsFromAsset(
    { carnetId, customerHolder }: Pick<Carnet, 'carnetId' | 'customerHolder'>,
    options: ApiCallOptions = {},
  ): Observable<RetrieveBookingDetailsFromAssetAnswer> {
    return this.post<RetrieveBookingDetailsFromAssetBody, RetrieveBookingDetailsFromAssetAnswer>(
      product.retrieveBookingDetailsFromAsset,
      () => ({
        ...this.envelope(),
        AssetId: carnetId,
        ...(ApiBase.IsZolvenaCtx()
          ? { PartitaIva: this.auth.currentInfo.Agent?.CorporateInfo?.VatNumber ?? '' }
          : { Email: customerHolder.email }),
      }),
      { timeoutMSec: ASSETS_TIMEOUT_MSEC, ...options },
    );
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

  /** Leaves the order as it is, so that it can be sent anew after a login. */
  private createProductOrderApiReq({ identity, product: chosen, pax, payment }: ProductOrder): CreateProductOrderBody {
    const [{ ProductItemID, Price, LoyaltyPoints, Promotion }] = chosen.ProductItem;
    const { StartPayPalPayment: payPal, ...node } = payment.toPlainObj();
    const points = LoyaltyPoints ?? null;
    const PaymentFields = [...(node.PaymentFields ?? []), { FieldName: 'POINTS', FieldValue: String(points) }];
    return {
      Payment: points === null ? node : { ...node, PaymentFields },
      ...this.envelope(),
      ...this.readHolder(pax, ApiBase.IsTirvoCtx() && identity.isSessionBuyCarnetBusiness()),
      ProductID: ProductItemID,
      Price: Promotion?.PromotionPrice ?? Price,
      ...(Promotion && { PromotionID: Promotion.PromotionID }),
      ProductType: points ? AssetProductType.CarnetLoyalty : AssetProductType.Carnet,
      ...(payPal && {
        StartPayPalPayment: { ...payPal, Culture: this.settings.language() === Language.IT ? 0 : 1 },
      }),
      ...this.readContact(pax),
    };
  }

  private readHolder(pax: ProductBuyer, isBusiness: boolean): Pick<CreateProductOrderBody, 'BuyerID' | 'HolderID'> {
    const isGuest = this.auth.isAnonymousUser();
    const id = isGuest ? null : this.findBuyerId(isBusiness);
    return {
      BuyerID: id,
      HolderID: id,
      ...(isGuest && { Email: pax.email, Firstname: pax.name, Lastname: pax.surname }),
      ...(isBusiness && { PartitaIVA: pax.partitaIva, LegalName: pax.legalName }),
    };
  }

  private findBuyerId(isBusiness: boolean): CreateProductOrderBody['BuyerID'] {
    const customer = this.auth.currentInfo.Agent;
    if (!customer) return '';
    if (ApiBase.IsZolvenaCtx()) return customer.CorporateInfo?.IdPartner ?? '';
    return isBusiness ? null : customer.CustomerId;
  }

  private readContact({ phone = '', email }: ProductBuyer) {
    return this.commonData.getCommonData([{ BookingContactPhone: phone, BookingContactEmailAddress: email }]);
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
