/** What some components tell the page that holds them, with themselves, for pages that call back. */
export interface ComponentEvent<Payload, Emitter> {
  readonly payload: Payload;
  readonly emitter: Emitter;
}
