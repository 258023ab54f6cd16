import { parseJson } from '@/lib/wire/json';
import { isWebPage, readText } from './errorTexts';

// The one place that decides whether an answer is one. A gateway's waiting page, a host that gives its start page for every
// address, a captive network: all of them answer in place of the back end, with a web page and often with a good status.
// Taken for success, that would be an empty list, or something saved that never arrived.

/** The body of the browser's answers is text, that of the native shell's is parsed JSON or text. */
export function isAccepted(status: number, body: unknown): boolean {
  return status >= 200 && status <= 299 && !isWebPage(body);
}

export interface JsonAnswer {
  /** The status is 200 to 299. That alone is no success: see `accepted`. */
  ok: boolean;
  /** The back end itself has answered, and has not refused. */
  accepted: boolean;
  status: number;
  /** The parsed body; an empty object when the body is not JSON. */
  data: unknown;
  isJson: boolean;
  /** Something on the way has answered in place of the back end. */
  isWebPage: boolean;
  /** The body as it came. */
  text: string;
  /** For callers that need its headers; the body has been read. */
  res: Response;
}

/** Fails when a good answer breaks off halfway: it must not pass for an empty one. */
export async function readAnswer(res: Response): Promise<JsonAnswer> {
  const text = await readText(res).catch((failure) => {
    if (res.ok) throw failure;
    return '';
  });
  return describeAnswer(res, text);
}

function describeAnswer(res: Response, text: string): JsonAnswer {
  const { ok, status } = res;
  const parsed = parseJson(text);
  const isJson = parsed !== undefined;
  return {
    ok,
    accepted: isAccepted(status, text),
    status,
    data: isJson ? parsed : {},
    isJson,
    isWebPage: isWebPage(text),
    text,
    res,
  };
}

const HTML_PAGE = /^\s*<(?:!doctype\s+html|html|head)\b/i;
/** Spreadsheets may be written in HTML. They come under a type of their own. */
const PAGE_TYPE = /^(?:text\/(?:html|plain)|$)/;

/** The file in an answer, or what has come in its place. */
export async function readFileAnswer(res: Response): Promise<Blob | JsonAnswer> {
  if (!res.ok) return readAnswer(res);
  const file = await res.blob();
  const isPage = PAGE_TYPE.test(file.type) && HTML_PAGE.test(await file.slice(0, 500).text());
  return isPage ? describeAnswer(res, await file.text()) : file;
}
