import { Hono } from 'hono';
import { ENV } from '../../src/config/env';
import type { Operator } from '../frame/operator';
import { Slot } from '../frame/state';

export interface MonitoringLine {
  readonly time: Date;
  /** Failures of calls come to an address of their own. */
  readonly kind: 'log' | 'failure';
  readonly text: string;
}

export const monitoringLines = new Slot<MonitoringLine[]>(() => []);

const { loggingCall, apiFailureCall } = ENV.appMonitoring.api;

/** Keeps the lines that the app reports. A blocked device sends its line in the query, where blocks let it pass. */
export function monitoringRoutes(operator: Operator): Hono {
  const keep = (kind: MonitoringLine['kind'], url: string, body: string) => {
    const query = new URL(url).search.slice(1);
    const line = { time: operator.clock.now(), kind, text: query ? decodeURIComponent(query) : body };
    operator.state.of(monitoringLines).push(line);
  };
  return new Hono()
    .post(`/${loggingCall}`, async (c) => {
      keep('log', c.req.url, await c.req.text());
      return c.text('OK');
    })
    .post(`/${apiFailureCall}`, async (c) => {
      keep('failure', c.req.url, await c.req.text());
      return c.text('OK');
    });
}
