import { type Context, Hono } from 'hono';
import { asText, isRecord } from '@/lib/wire/record';
import { behindConsoleToken, type ConsoleEnv } from './consoleToken';
import { ApiError } from './request';
import { createSample, type Sample } from './sample/sample';

export interface BackendOptions {
  /** How many shipments the sample holds, besides the special ones. */
  shipments?: number;
  /** "Today" of the sample. */
  now?: Date;
  /** Every answer comes this much later. */
  delayMs?: number;
  /** Requests to paths that begin with one of these get a gateway's error page: status 503 and HTML. */
  failing?: readonly string[];
}

/** Each area has its routes in a file of its own, found here by itself, and keeps what it is told in memory. */
const AREAS = import.meta.glob<(sample: Sample) => Hono>(['./routes/*.ts', '!./routes/*.test.ts'], {
  eager: true,
  import: 'default',
});

/** What lies in this folder answers only with the console's token: its handlers need no check of their own. */
const CONSOLE_AREAS = import.meta.glob<(sample: Sample) => Hono<ConsoleEnv>>(
  ['./routes/console/*.ts', '!./routes/console/*.test.ts'],
  { eager: true, import: 'default' },
);

/** Stands in for the carrier's back end, with data of its own for each call. Runs in a server and in a browser. */
export function createBackend({
  shipments = 400,
  now = new Date(),
  delayMs = 0,
  failing = [],
}: BackendOptions = {}): Hono {
  const sample = createSample(now, shipments);
  const app = new Hono();

  app.use('/api/*', async (c, next) => {
    await next();
    if (c.res.status >= 400) await noteFailure(sample, c);
  });
  app.use('/api/*', async (c, next) => {
    if (delayMs > 0) await new Promise((resolve) => setTimeout(resolve, delayMs));
    if (failing.some((prefix) => c.req.path.startsWith(prefix))) return c.html(GATEWAY_ERROR, 503);
    await next();
  });
  for (const area of Object.values(AREAS)) app.route('/api', area(sample));
  for (const area of Object.values(CONSOLE_AREAS)) app.route('/api', behindConsoleToken(area(sample), sample));

  app.notFound((c) => c.json({ error: 'API route not found', path: c.req.path }, 404));
  app.onError((error, c) => {
    if (error instanceof ApiError) return c.json({ error: error.message }, error.status);
    console.error(error);
    return c.json({ error: 'Внутренняя ошибка сервера' }, 500);
  });
  return app;
}

/** Enters a refused or failed request in the journal: its path and the answer's reason, nothing that it carried. */
async function noteFailure({ requestErrors, clock }: Sample, { req, res }: Context): Promise<void> {
  const answer: unknown = await res
    .clone()
    .json()
    .catch(() => null);
  const reason = isRecord(answer) ? asText(answer.error) : '';
  requestErrors.save({
    id: requestErrors.nextId(),
    created_at: clock().toISOString(),
    method: req.method,
    status_code: res.status,
    path: req.path,
    ...(reason && { error_message: reason }),
  });
}

const GATEWAY_ERROR = `<!doctype html><title>503</title><h1>503 Service Temporarily Unavailable</h1>`;
