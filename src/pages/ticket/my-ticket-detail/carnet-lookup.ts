import { inject } from '@angular/core';
import { catchError, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { AssetSearchRequest } from '~/models/shop/asset-search-request';
import type { Carnet } from '~/models/shop/carnet';
import type { Ticket } from '~/models/ticket/ticket';
import { CarnetReducers } from '~/services/shop/carnet-reducers';
import { ProductSvc } from '~/services/shop/product-svc';

const notFound = () => new ErrorApi({ code: 'CARNET_ASSET_REFERENCES_NOT_FOUND', isServerSide: true });

/** Finds the carnet that has paid a ticket: whatever is changed is paid by it too. */
export class CarnetLookup {
  private readonly productSvc = inject(ProductSvc);
  private readonly carnetReducer = inject(CarnetReducers);

  /** One value. A failure comes as one too. */
  retrieveAssetCarnet(ticket: Ticket): Observable<Carnet | ErrorApi> {
    const { assetID, partnerIdHolder } = ticket.getAssetCarnetReferencesByPayments() ?? {};
    if (!assetID) return of(notFound());
    const request = new AssetSearchRequest();
    const email = partnerIdHolder ? null : ticket.contactEmail;
    request.createForSingleAsset(this.productSvc.auth, assetID, email, null, partnerIdHolder);
    return this.productSvc.retrieveCarnetByID(request).pipe(
      map((answer) => {
        if (answer instanceof ErrorApi) return answer;
        const [asset] = answer.Assets ?? [];
        return (asset && this.carnetReducer.createCarnet(asset)) ?? notFound();
      }),
      catchError((failure: unknown) => of(this.productSvc.httpErrorMapping(failure))),
    );
  }
}
