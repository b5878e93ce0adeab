/** What parts of the app tell each other over the event bus. */
export enum AppEvent {
  PushMessage = 'app:push-message',
  AuthFlowSwitchState = 'app:auth-flow-switch-state',
  MasterPaymentPnlReady = 'app:master-payment-panel-ready',
  PaymentInSessionRemoved = 'app:payment-in-session-removed',
  /** Told between the payment panels by their own outputs, not over the bus. */
  SubmitPaymentRequest = 'app:submit-payment-request',
  ClosePaymentPanel = 'app:close-payment-panel',
}

export interface AppEventPayload<Data = unknown, Params = unknown> {
  data?: Data;
  params?: Params;
}
