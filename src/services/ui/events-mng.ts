import { Injectable } from '@angular/core';
import type { Subscription } from 'rxjs';
import { Subject } from 'rxjs';
import type { PushArchiveItem } from '~/models/analytics/push-message';
import type { AppEvent, AppEventPayload } from '~/models/ui/app-event';

/** What the events carry that say more than the general payload: one line for each. */
export interface EventPayloads {
  [AppEvent.PushMessage]: AppEventPayload<readonly PushArchiveItem[], { appStatus?: 'active' | 'background' }>;
}

type PayloadOf<Event extends string> = Event extends keyof EventPayloads ? EventPayloads[Event] : AppEventPayload;

/**
 * Lets parts of the app tell each other things without knowing each other. `publish` returns after all handlers
 * have run. What belongs to one page goes through its inputs and outputs instead.
 */
@Injectable({ providedIn: 'root' })
export class EventsMng {
  /** A label that the owner of the instance gives it. */
  instanceId = '';

  private readonly channels = new Map<string, Subject<unknown>>();

  publish<Event extends string>(event: Event, payload?: PayloadOf<Event>): void {
    this.channels.get(event)?.next(payload ?? {});
  }

  subscribe<Event extends string>(event: Event, handler: (payload: PayloadOf<Event>) => void): Subscription {
    const channel = this.channels.get(event) ?? new Subject<unknown>();
    this.channels.set(event, channel);
    return channel.subscribe((payload) => handler(payload as PayloadOf<Event>));
  }

  /** Drops every handler of the event, or of all events. */
  destroy(event?: string): void {
    for (const name of event === undefined ? [...this.channels.keys()] : [event]) {
      this.channels.get(name)?.complete();
      this.channels.delete(name);
    }
  }
}
