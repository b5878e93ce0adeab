import type { AssignCongiuntiSeatsAnswer, AssignCongiuntiSeatsBody } from '../../src/models/api/operation-messages';
import { SeatChangeResult } from '../../src/models/api/operation-messages';
import { ErrorCode } from '../../src/models/api/error-code';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Manager } from '../frame/operations';
import { openToAll } from '../frame/operations';
import { ticketStore } from './booking/ticket/ticket-store';

export const operationManager = {
  /** The passengers keep their seats: only the outcome is told, one for each. */
  AssignCongiuntiSeats: openToAll(({ PNR }: AssignCongiuntiSeatsBody, { operator }): AssignCongiuntiSeatsAnswer => {
    const file = operator.state.of(ticketStore).get(PNR);
    if (!file) throw new BackEndFailure(ErrorCode.DataNotRecognized);
    return { Results: file.passengers.map(() => SeatChangeResult.Changed) };
  }),
} satisfies Manager;
