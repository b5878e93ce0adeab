import { catchError, defer, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { VyxContentRequest, VyxContentResponse } from '~/models/api/content-records-messages';
import { ErrorApi } from '~/models/api/error-api';
import { DataHelper } from '~/models/common/data-helper';
import type { XmlOptions } from '~/models/common/xml-reader';
import { ApiBase } from '~/services/api/api-base';

/** A content record as the app keeps it. */
export interface VyxRecord<Document> {
  vyxContent: Document;
  /** The back end's checksum of the document. */
  md5: string;
  /** When it came, in milliseconds since 1970. */
  lastSync: number;
}

/** The base of the services that read the operator's content records: XML documents, each under a number. */
export abstract class VyxApiBase<Document> extends ApiBase {
  protected readonly xmlOptions: XmlOptions = {};
  /** The message of the failure when the document cannot be read. */
  protected readonly parseFailure: string = 'VYX_PARSING_FAIL';

  protected fetch(ContentID: number): Observable<VyxContentResponse> {
    return this.post<VyxContentRequest, VyxContentResponse>(ENV.api.booking.getVYXContent, () => ({
      ContentID,
      MD5checksum: '',
      SourceSystem: ApiBase.SOURCE_SYSTEM,
    }));
  }

  /** Fails with the service's own message when the document is missing or damaged. */
  protected readRecord({ Data, MD5checksum: md5 }: VyxContentResponse): Observable<VyxRecord<Document>> {
    return defer(() => of({ vyxContent: this.read(Data), md5, lastSync: Date.now() })).pipe(
      catchError((failure: unknown) =>
        throwError(() => new ErrorApi({ message: this.parseFailure, details: String(failure) })),
      ),
    );
  }

  protected read(data: VyxContentResponse['Data']): Document {
    return DataHelper.ByteArray2Json<Document>(data, false, this.xmlOptions);
  }
}
