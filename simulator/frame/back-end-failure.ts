import type { BusinessAccountErrorCode } from '../../src/models/api/error-code';
import { ErrorCode } from '../../src/models/api/error-code';
import type { ApiWarning } from '../../src/models/api/envelope';

/** Thrown by an operation that refuses: the caller gets the HTTP status with a body of code, message and details. */
export class BackEndFailure extends Error {
  constructor(
    readonly code: ErrorCode | BusinessAccountErrorCode,
    message = ErrorCode[code] ?? 'Failure',
    readonly details = '',
    readonly status = 500,
  ) {
    super(message);
  }

  get body(): ApiWarning {
    return { Code: this.code, Message: this.message, Details: this.details };
  }
}
