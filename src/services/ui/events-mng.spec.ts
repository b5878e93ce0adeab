import { AppEvent } from '~/models/ui/app-event';
import { EventsMng } from './events-mng';

describe('EventsMng', () => {
  const heard: string[] = [];
  let bus: EventsMng;

  beforeEach(() => {
    heard.length = 0;
    bus = new EventsMng();
  });

  it('has told every handler of this bus when publish returns', () => {
    const payload = { data: [], params: { appStatus: 'active' } } as const;
    const received: unknown[] = [];
    const ended = bus.subscribe(AppEvent.PushMessage, () => heard.push('ended'));
    bus.subscribe(AppEvent.PushMessage, (sent) => received.push(sent));
    new EventsMng().subscribe(AppEvent.PushMessage, () => heard.push('another bus'));
    ended.unsubscribe();

    bus.publish(AppEvent.PushMessage, payload);

    expect(received[0]).toBe(payload);
    expect(heard).toEqual([]);
  });

  it('lets a handler destroy its own event, and hears later subscribers', () => {
    bus.subscribe('anc:ready', () => {
      heard.push('first');
      bus.destroy('anc:ready');
    });
    bus.subscribe('anc:ready', () => heard.push('dropped'));

    bus.publish('anc:ready');
    bus.publish('anc:ready');
    bus.subscribe('anc:ready', () => heard.push('new'));
    bus.publish('anc:ready');

    expect(heard).toEqual(['first', 'new']);
  });

  it('drops the handlers of all events at once', () => {
    bus.subscribe('a', () => heard.push('a'));
    bus.subscribe('b', () => heard.push('b'));
    bus.destroy();
    bus.publish('a');
    bus.publish('b');
    expect(heard).toEqual([]);
  });
});
