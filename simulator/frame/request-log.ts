import type { Clock } from './clock';

/** One request, as tests look at it. */
export interface Call {
  readonly time: Date;
  readonly method: string;
  readonly path: string;
  /** "HoldBooking" for a back-end operation, otherwise the path. */
  readonly name: string;
  readonly query: Readonly<Record<string, string>>;
  /** The JSON value or text that was sent. */
  readonly body: unknown;
  /** Undefined while there is no answer. */
  status?: number;
  /** The back end's number, when the answer is a failure that has one. */
  code?: number;
  milliseconds?: number;
}

const LENGTH_LIMIT = 1000;

export class RequestLog {
  readonly calls: Call[] = [];

  constructor(private readonly clock: Clock) {}

  /** The calls of one operation or path, oldest first. */
  of(name: string): Call[] {
    return this.calls.filter((call) => call.name === name);
  }

  clear(): void {
    this.calls.length = 0;
  }

  async open(request: Request): Promise<Call> {
    const { pathname, searchParams } = new URL(request.url);
    const [, operation] = /\.svc\/(\w+)$/.exec(pathname) ?? [];
    const call: Call = {
      time: this.clock.now(),
      method: request.method,
      path: pathname,
      name: operation ?? pathname,
      query: Object.fromEntries(searchParams),
      body: readBody(await request.clone().text()),
    };
    this.calls.push(call);
    if (this.calls.length > LENGTH_LIMIT) this.calls.shift();
    return call;
  }

  async close(call: Call, response: Response, milliseconds: number): Promise<void> {
    call.status = response.status;
    call.milliseconds = Math.round(milliseconds);
    if (response.ok) return;
    const { Code: code } = readBody(await response.clone().text()) as { Code?: number };
    call.code = code;
  }
}

function readBody(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return text;
  }
}

const SECRET = /password|verificationcode|cvv/i;
const CARD_NUMBER = /^[\d ]{12,22}$/;

/** A copy without passwords and security codes, with only the last digits of card numbers. */
export function mask(value: unknown): unknown {
  if (typeof value === 'string' && CARD_NUMBER.test(value)) return `•••• ${value.slice(-4)}`;
  if (Array.isArray(value)) return value.map(mask);
  if (typeof value !== 'object' || value === null) return value;

  const isSecretField = 'FieldName' in value && SECRET.test(String(value.FieldName));
  return Object.fromEntries(
    Object.entries(value).map(([key, part]) => {
      const secret = SECRET.test(key) || (isSecretField && key === 'FieldValue');
      return [key, secret && part ? '••••' : mask(part)];
    }),
  );
}
