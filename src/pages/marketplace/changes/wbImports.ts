import { useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText, unexplainedText } from '@/lib/http/errorTexts';
import { asText } from '@/lib/wire/record';
import type { WbSection } from '../useWbSection';
import { postWbMultipart, refreshWbSummary, type WbUploadAnswer } from '../wbClient';
import type { WbTab } from '../wbRecords';

/** New records only, or also those that are known by their key. */
export type WbImportMode = 'append' | 'upsert';

export const MAX_WB_FILES = 15;
const PAGE_TEXT_SHOWN = 280;

/** Why a file was refused: in the back end's words, else in those of whatever answered in its place. */
export function wbUploadFailure({ status, data, rawText }: WbUploadAnswer): string {
  if (status === 413) {
    return '413 — тело запроса слишком большое (лимит хостинга Vercel ~4.5 МБ на один POST). Уменьшите файл или используйте свой сервер без этого ограничения.';
  }
  // The page that comes with a good status is about something else.
  const page = status < 400 ? '' : rawText.replace(/\s+/g, ' ').trim().slice(0, PAGE_TEXT_SHOWN);
  const reason = asText(data.error) || (page.startsWith('{') ? '' : page) || unexplainedText(status);
  return reason + requestMark(data.request_id);
}

/** By this the request is found in the back end's logs. */
const requestMark = (id: unknown): string => (asText(id) ? ` [${asText(id)}]` : '');

/** Sends the files one after another; a refused one stops nobody. Gives what to tell, or null when all is well. */
export async function importWbFiles(auth: AuthRecord, tab: WbTab, files: readonly File[], mode: WbImportMode) {
  const failures: string[] = [];
  let rebuild = false;
  for (const file of files) {
    const form = new FormData();
    form.set('file', file);
    form.set('mode', mode);
    const answer = await postWbMultipart(auth, `${tab}/import`, form);
    if (answer.ok) rebuild ||= answer.data.summaryRebuildAsync === true;
    else failures.push(`«${file.name}»: ${wbUploadFailure(answer)}`);
  }
  const done = files.length - failures.length;
  const summary = done > 0 ? [`Готово: ${done} из ${files.length}. Ошибки:`] : [];
  return { done, rebuild, message: failures.length > 0 ? [...summary, ...failures].join('\n') : null };
}

/** Both imports of the section. Files chosen while one runs wait for their turn. */
export function useWbImports(section: WbSection) {
  const [running, setRunning] = useState(0);
  const queue = useRef(Promise.resolve());
  const latest = useRef(section);
  latest.current = section;

  const inTurn = (job: () => Promise<void>, fallback: string) => {
    setRunning((count) => count + 1);
    queue.current = queue.current.then(async () => {
      latest.current.report(null);
      try {
        await job();
      } catch (failure) {
        latest.current.report(failureText(failure, fallback));
      }
      setRunning((count) => count - 1);
    });
  };

  const importFiles = (files: readonly File[], mode: WbImportMode) => {
    const { auth, view, report } = section;
    if (files.length > MAX_WB_FILES) {
      report(`Можно загрузить максимум ${MAX_WB_FILES} файлов за раз`);
      return;
    }
    inTurn(async () => {
      const { done, rebuild, message } = await importWbFiles(auth, view.tab, files, mode);
      if (rebuild) await refreshWbSummary(auth);
      if (done > 0) {
        latest.current.lines.forgetAll(view.tab);
        latest.current.reload();
      }
      // Nothing to tell: what has failed elsewhere meanwhile still stands.
      if (message) latest.current.report(message);
    }, 'Ошибка импорта');
  };

  const importWbLogistics = ([file]: readonly File[]) => {
    if (!file) return;
    inTurn(async () => {
      const form = new FormData();
      form.set('file', file);
      const { ok, status, data } = await postWbMultipart(section.auth, 'logistics-import', form);
      if (!ok) throw new Error((asText(data.error) || unexplainedText(status)) + requestMark(data.request_id));
      latest.current.reload();
    }, 'Ошибка импорта логистики');
  };

  return { importing: running > 0, importFiles, importWbLogistics };
}
