import { errorTextFromBody, httpStatusMessage } from '@/lib/http/errorTexts';
import { ApiError, bearerHeaders, fetchJson } from '@/lib/http/request';
import { isRecord } from '@/lib/wire/record';

/**
 * For endpoints that report on services which may be down: a failed status can carry the report all the same. Without
 * any of its `fields` it is a plain failure, which must not pass for a report of nothing.
 */
export async function requestReport(token: string, path: string, fields: readonly string[]): Promise<unknown> {
  const { accepted, status, data, isWebPage } = await fetchJson(path, { headers: bearerHeaders(token) });
  if (accepted || (isRecord(data) && fields.some((field) => field in data))) return data;
  throw new ApiError(status, errorTextFromBody(data, httpStatusMessage(status)), isWebPage);
}
