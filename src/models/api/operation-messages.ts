/** The messages of the operation manager. */

/** What became of the seats on one journey, on a fare whose seats are sold together. */
export enum SeatChangeResult {
  Changed = 0,
  Failed = 1,
  NotEligible = 2,
}

/** The booking is named by its code and its first passenger: no session is needed. */
export interface AssignCongiuntiSeatsBody {
  PNR: string;
  FirstName: string;
  LastName: string;
  SourceSystem: number;
}

export interface AssignCongiuntiSeatsAnswer {
  Results?: SeatChangeResult[] | null;
}
