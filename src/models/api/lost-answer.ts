import { ErrorApi } from './error-api';

/** The back end has said neither yes nor no. */
export const isAnswerLost = (failure: unknown): boolean =>
  !(failure instanceof ErrorApi) || !failure.isServerSide || !(Number(failure.code) > 0);
