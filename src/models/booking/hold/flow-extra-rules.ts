/** Rules that the back end adds to the booking when it is asked for ancillaries. */
export interface FlowExtraRules {
  readonly tirvoStarRegistrationRules?: {
    /** The loyalty sign-up is offered while booking. */
    readonly powerOn: boolean;
    readonly paxNumber: number;
    readonly invitationCode: string;
  };
}
