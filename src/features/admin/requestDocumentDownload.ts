/*
 * Asks the download path for one document through `adminRequest` and narrows the untyped answer to
 * content, name and HTML mark, or throws.
 */
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import { DOWNLOAD_PATH } from '@/lib/http/endpoints';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { asText, isRecord } from '@/lib/wire/record';
import { adminRequest } from './adminRequest';

/** As `downloadBase64Document` takes it. */
export interface DownloadedDocument {
  data: string;
  /** Not every document comes with a name. */
  name?: string;
  isHtml: boolean;
}

/** Fetches a document of any customer. */
export async function requestDocumentDownload(
  token: string,
  request: DocumentDownloadRequest,
): Promise<DownloadedDocument> {
  const { data, name, isHtml } = await adminRequest(token, DOWNLOAD_PATH, {
    json: request,
    // The first text found is shown: the body's error, then its `message`, then the fixed
    // sentence.
    failure: (body) => errorTextFromBody(body, messageOf(body) || 'Не удалось получить документ'),
  });
  if (typeof data !== 'string' || !data) throw new Error('Документ не найден');
  // An empty name becomes undefined, and a mark such as "true" or 1 counts as no HTML.
  return { data, name: asText(name) || undefined, isHtml: isHtml === true };
}

function messageOf(body: unknown): string {
  return isRecord(body) ? asText(body.message) : '';
}
