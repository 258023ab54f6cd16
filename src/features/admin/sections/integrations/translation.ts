/*
 * Talks to the back end's translation sandbox: one request asks which keys are set, another sends
 * lines to translate in a chosen mode. The answer to a translation is handed on unread, as
 * `unknown`, while the status is read into fixed fields.
 */
import { errorTextFromBody, unexplainedText } from '@/lib/http/errorTexts';
import { requestJson } from '@/lib/http/request';
import { asText, isRecord } from '@/lib/wire/record';
import { requestReport } from './requestReport';

export interface TranslationSandboxStatus {
  yandexConfigured: boolean;
  yandexKeyHint: string;
  folderIdConfigured: boolean;
  folderIdHint: string;
}

/** The text alone, as the name of goods, or behind the article that stands before it on a parcel. */
export type TranslationMode = 'direct' | 'productNames' | 'fivepost';

export const TRANSLATION_SAMPLE_TEXT = [
  'jewelry components',
  'usb adapter',
  '0460 jewelry components',
  '0460 usb adapter',
].join('\n');

const PATH = '/api/admin-yandex-translate-sandbox';

export async function fetchTranslationSandboxStatus(token: string): Promise<TranslationSandboxStatus> {
  // Either field marks the body as a status, even if the request failed. Flags that are absent
  // then read as false and hints as "".
  const answer = await requestReport(token, PATH, ['yandexConfigured', 'folderIdConfigured']);
  const status = isRecord(answer) ? answer : {};
  return {
    yandexConfigured: Boolean(status.yandexConfigured),
    yandexKeyHint: asText(status.yandexKeyHint),
    folderIdConfigured: Boolean(status.folderIdConfigured),
    folderIdHint: asText(status.folderIdHint),
  };
}

export function runTranslationSandbox(
  token: string,
  mode: TranslationMode,
  texts: readonly string[],
): Promise<unknown> {
  return requestJson(PATH, {
    token,
    json: { mode, texts },
    failure: (body, { status }) => errorTextFromBody(body, unexplainedText(status)),
  });
}

/**
 * Takes line ends of both kinds and drops blank lines: "usb adapter\r\n\r\n  case " gives ["usb
 * adapter", "case"]. Blank input gives an empty list.
 */
export function linesToTranslate(text: string): string[] {
  return text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter(Boolean);
}
