/**
 * The error record of every back-end call. Many clients emit it as a value instead of failing:
 * tell it apart with `instanceof`.
 */
export class ErrorApi {
  /** The back end's number, -1 when it gave none; a few errors made by the app use a text. */
  code?: number | string;
  message?: string;
  details?: string;
  isServerSide = false;
  /** "TimeoutError" for a time-out, "Api warning" for a converted warning. */
  httpName?: string;
  /** What the code that caught the error attaches: a monitoring detail, or the request that failed. */
  contextData?: unknown;

  constructor(fields: Partial<ErrorApi> = {}) {
    Object.assign(this, fields);
  }
}
