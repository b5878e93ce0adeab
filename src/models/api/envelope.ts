/** The fields that open most request bodies, before the operation's own. */
export interface ApiEnvelope {
  /** The session token; absent from Login and GetVYXContent. */
  Signature?: string | null;
  /** The platform code; absent from the calls that send only the session token. */
  SourceSystem?: number;
}

/** A warning of a successful answer; the body of a failed one has the same fields. */
export interface ApiWarning {
  Code: number;
  Message: string;
  Details: string;
}

/** What any answer may carry beside the operation's own fields. */
export interface ApiAnswer {
  Signature?: string | null;
  Warnings?: ApiWarning[] | null;
}

export enum SourceSystemPlatform {
  ANDROID = 2,
  /** iOS, and also every browser. */
  IOS = 3,
  ZOLVENA_ANDROID = 6,
  ZOLVENA_IOS = 7,
}
