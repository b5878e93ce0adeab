import type { Http2Bindings, HttpBindings } from '@hono/node-server';
import { createAdaptorServer } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { once } from 'node:events';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import { appFiles } from './frame/app-files';
import { NetworkGone } from './frame/fault-effects';
import type { Simulator } from './simulator';
import { createSimulator } from './simulator';

export interface ServedSimulator {
  /** Without a final "/". */
  readonly address: string;
  readonly simulator: Simulator;
  close(): Promise<void>;
}

interface ServeOptions {
  /** 0 takes any free one. */
  readonly port: number;
  /** A built app, which then opens at the operator's own address. */
  readonly appFolder?: string;
}

/** Pictures that the operator's web site shows. */
const pictureOf = appFiles(resolve(fileURLToPath(import.meta.url), '../public'));

/** Small answers are sent as they are, which takes an answer that tells how long it is. */
async function measured(response: Response): Promise<Response> {
  if (!response.body) return response;
  const body = await response.arrayBuffer();
  const answer = new Response(body, response);
  answer.headers.set('content-length', String(body.byteLength));
  return answer;
}

/** The operator behind a good web server, which compresses what it answers. The app's files come compressed already. */
const behindWebServer = ({ fetch }: Simulator) =>
  new Hono()
    .use(compress())
    .all('*', async ({ req }) => measured(await fetch(req.raw)))
    .onError((error) => {
      throw error;
    });

/** Serves a simulator of its own over HTTP. */
export async function serveSimulator({ port, appFolder }: ServeOptions): Promise<ServedSimulator> {
  const simulator = createSimulator();
  const operator = behindWebServer(simulator);
  const fileOf = appFolder ? appFiles(appFolder) : () => undefined;

  const fetch = async (request: Request, { outgoing }: HttpBindings | Http2Bindings): Promise<Response> => {
    try {
      return (await fileOf(request)) ?? (await pictureOf(request)) ?? (await operator.fetch(request));
    } catch (error) {
      // The network is gone, or the caller has given up: there is nobody to answer.
      if (!outgoing.destroyed && !(error instanceof NetworkGone)) throw error;
      outgoing.destroy();
      return RESPONSE_ALREADY_SENT;
    }
  };
  const server = createAdaptorServer({ fetch, overrideGlobalObjects: false }) as Server;
  server.listen(port, 'localhost');
  await once(server, 'listening');

  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    simulator,
    close: async () => {
      server.close();
      server.closeAllConnections();
      await once(server, 'close');
    },
  };
}

if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  const { values } = parseArgs({ options: { port: { type: 'string', default: '4300' }, app: { type: 'string' } } });
  const { address, close } = await serveSimulator({ port: Number(values.port), appFolder: values.app });
  console.log(`The simulated operator answers at ${address}/_simulator/`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void close());
}
