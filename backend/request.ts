import type { Context } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { isRecord, type WireRecord } from '@/lib/wire/record';

/** Answered as `{ error }` with its status. */
export class ApiError extends Error {
  readonly status: ContentfulStatusCode;

  constructor(status: ContentfulStatusCode, message: string) {
    super(message);
    this.status = status;
  }
}

/** The JSON object of a request; an empty one when the body is anything else. */
export async function readBody(c: Context): Promise<WireRecord> {
  const body: unknown = await c.req.json().catch(() => null);
  return isRecord(body) ? body : {};
}
