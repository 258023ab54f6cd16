import { useRef, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { askUser } from '@/lib/browser/ask';
import { randomId } from '@/lib/browser/randomId';
import { holdPageDuring } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { isUlSheet } from '@/lib/returns/columns';
import { withUlSettingsOf } from '@/lib/returns/editUlSheets';
import { recomputeItogAndFix } from '@/lib/returns/recompute';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import {
  createReturnsJob,
  loadReturnsJob,
  processReturnsJob,
  saveReturnsWorkbook,
  uploadReturnsFiles,
} from '../returnsClient';
import { queueSave, replaceStored, settleSaves, unsavedWorkbook } from '../saveQueue';
import type { ReturnsSessions } from '../sessions/useReturnsSessions';
import type { OpenSession, ReturnsStore } from '../useReturnsStore';
import {
  buildLocalWorkbook,
  type ChosenFiles,
  hasLists,
  NO_FILES,
  readAnew,
  readRemarks,
  uploadItems,
  withoutListsOf,
} from './chosenFiles';
import { rebuildSession, withStopWordsOf } from './rebuildSession';

/** A workbook is made of the files alone. */
const REBUILD_QUESTION =
  'Таблица соберётся заново из файлов. Удалённые строки и УЛ вернутся, а переводы, отметки, лист FIX и таможенные документы пропадут. Номера и даты УЛ, номера ТД, перевозчики и STOP-слова останутся. Продолжить?';

/** What stays of the workbook that the new one replaces. */
const withSettingsOf = (old: ReturnsWorkbook | null, made: ReturnsWorkbook): ReturnsWorkbook =>
  old ? withStopWordsOf(old, withUlSettingsOf(old, made)) : made;

interface UploadProgress {
  current: number;
  total: number;
  fileName: string;
}

interface UploadInputs {
  store: ReturnsStore;
  sessions: ReturnsSessions;
  files: ChosenFiles;
  setFiles: (update: (old: ChosenFiles) => ChosenFiles) => void;
}

export type ReturnsUpload = ReturnType<typeof useReturnsUpload>;

/** The way from chosen files to a saved session. */
export function useReturnsUpload({ store, sessions, files, setFiles }: UploadInputs) {
  const { auth, session, isBusy, setPageError, fail } = store;
  const [uploadProgress, setUploadProgress] = useState<UploadProgress | null>(null);
  const [previewing, setPreviewing] = useState(false);
  const { otpravkaFile } = files;

  const showFromStart = (workbook: ReturnsWorkbook, tab = 'itog') => {
    store.show(workbook);
    store.setActiveTab(tab);
    store.setCollapsed(false);
  };

  /** The files that were read last. */
  const previewed = useRef<ChosenFiles | null>(null);
  /** The preview as it was made, before anybody worked on it. */
  const built = useRef<{ files: ChosenFiles; workbook: ReturnsWorkbook } | null>(null);
  // What the page itself makes of the files, until a session is open.
  const isPreviewed = session === null && !isBusy;
  useAsyncEffect(
    async (isCurrent) => {
      if (session) {
        previewed.current = null;
        built.current = null;
      }
      // Nothing is built twice: that would undo what has been corrected since.
      const isDone = !isPreviewed || (previewed.current === files && store.current() !== null);
      setPreviewing(!isDone && otpravkaFile !== null && hasLists(files));
      if (isDone) return;
      try {
        const workbook = await buildLocalWorkbook(files);
        const remarks = workbook ? await readRemarks(files) : [];
        if (!isCurrent()) return;
        const preview = workbook && withSettingsOf(built.current && store.current(), workbook);
        built.current = preview && { files, workbook: preview };
        if (preview) showFromStart(preview);
        else store.show(null);
        if (remarks.length > 0) setPageError(remarks.join('\n'));
      } catch (failure) {
        if (!isCurrent()) return;
        // What a closed session has left on the screen is no preview of these files.
        if (previewed.current === null) store.show(null);
        fail(failure, 'Не удалось собрать таблицу из файлов');
      }
      if (!isCurrent()) return;
      previewed.current = files;
      setPreviewing(false);
    },
    [files, isPreviewed],
  );

  /** Packing lists by their ids, with the session that has got them. They may stay chosen. */
  const sentTo = useRef(new Map<string, string>());
  /** What the server has made the open session of. */
  const processed = useRef({ jobId: '', files: NO_FILES });

  const upload = async (jobId: string, chosen: ChosenFiles) => {
    const items = uploadItems(chosen).filter(({ id }) => id === undefined || sentTo.current.get(id) !== jobId);
    const markSent = (count: number) => {
      for (const { id } of items.slice(0, count)) if (id !== undefined) sentTo.current.set(id, jobId);
    };
    await uploadReturnsFiles(auth, jobId, items, (current, total, fileName) => {
      markSent(current - 1);
      setUploadProgress({ current, total, fileName });
    });
    markSent(items.length);
  };

  /** The session's workbook with all edits, also when another session has been opened since. */
  const editedWorkbook = (jobId: string) =>
    store.currentJobId() === jobId ? store.current() : unsavedWorkbook(auth, jobId);

  /** Shows a new result, as long as the session is still the open one. */
  const takeOver = (jobId: string, stored: OpenSession['files'], workbook: ReturnsWorkbook | null) => {
    if (store.currentJobId() !== jobId) return;
    store.openSession({ jobId, files: stored });
    if (workbook) store.show(workbook);
  };

  /** Stores the page's own result. Lists whose files did not arrive could not be read again: their rows travel with it. */
  const storeLocal = async (jobId: string, local: ReturnsWorkbook, reason: string) => {
    const isOpen = store.currentJobId() === jobId;
    const newest = editedWorkbook(jobId) ?? local;
    const sheets = newest.sheets.map((sheet) => (isUlSheet(sheet) ? { ...sheet, ulLocallyEdited: true } : sheet));
    // A preview knows only whole STOP words.
    const workbook = recomputeItogAndFix({ ...newest, sheets });
    if (!isOpen) return saveReturnsWorkbook(auth, jobId, workbook);
    store.apply(workbook);
    await settleSaves(auth, jobId);
    const { files: stored } = await loadReturnsJob(auth, jobId).catch(() => ({ files: [] }));
    if (store.currentJobId() !== jobId) return;
    store.openSession({ jobId, files: stored });
    setPageError(`${reason}. Показана локальная сборка — можно работать с таблицей.`);
  };

  /** The page's table, which people may have worked on, judged by the server's STOP words. */
  const fillSession = async (jobId: string, read: ChosenFiles, local: ReturnsWorkbook) => {
    const process = async () => {
      await processReturnsJob(auth, jobId);
      processed.current = { jobId, files };
      const { files: stored, workbook: made } = await loadReturnsJob(auth, jobId);
      const edited = editedWorkbook(jobId) ?? local;
      const workbook = made ? withStopWordsOf(made, edited) : edited;
      takeOver(jobId, stored, workbook);
      return workbook;
    };
    try {
      await upload(jobId, read);
      setUploadProgress(null);
      await replaceStored(auth, jobId, process, (workbook) => workbook);
    } catch (failure) {
      setUploadProgress(null);
      await storeLocal(jobId, local, failureText(failure, 'Ошибка обработки на сервере')).catch(() => undefined);
    }
  };

  const runBusy = (job: () => Promise<void>, fallback: string) =>
    store.runBusy(() => job().finally(() => setUploadProgress(null)), fallback);

  const handleProcess = () =>
    runBusy(async () => {
      if (!otpravkaFile) throw new Error('Прикрепите документ отправка');
      if (!hasLists(files)) throw new Error('Прикрепите хотя бы один упаковочный лист');
      const isWanted = sessions.beginOperation();
      setUploadProgress({ current: 0, total: uploadItems(files).length, fileName: 'сборка…' });
      const read = await readAnew(files);
      const preview = built.current?.files === files ? store.current() : null;
      const local = preview ?? (await buildLocalWorkbook(read));
      if (!local || !isWanted()) return;
      previewed.current = files;
      if (!preview) built.current = { files, workbook: local };
      showFromStart(local);
      const title = otpravkaFile.name.replace(/\.xlsx?$/i, '') || 'Возврат из КГД';
      const jobId = await createReturnsJob(auth, title);
      // Another session may have been opened meanwhile; this one is then filled all the same.
      if (isWanted()) store.openSession({ jobId, files: [] });
      await fillSession(jobId, read, local);
      sessions.refreshJobs();
    }, 'Ошибка обработки');

  const handleAddUlToSession = () =>
    runBusy(async () => {
      const jobId = store.currentJobId();
      if (jobId === null) return;
      const added = processed.current.jobId === jobId ? withoutListsOf(files, processed.current.files) : files;
      if (!hasLists(added)) throw new Error('Выберите УЛ для добавления в сессию');
      const read = await readAnew({ ...added, otpravkaFile: null });
      // What nobody can read would stay in the session and stop every further attempt.
      const remarks = await readRemarks(read, store.current());
      if (store.current() && !askUser([...remarks, REBUILD_QUESTION].join('\n\n'))) return;
      await upload(jobId, read);
      setUploadProgress(null);
      const rebuild = async () => {
        const stored = await store.readWorkbook(await loadReturnsJob(auth, jobId));
        const before = () => editedWorkbook(jobId) ?? stored;
        try {
          const { files: all, workbook: made } = await rebuildSession(auth, jobId);
          const workbook = made && withSettingsOf(before(), made);
          takeOver(jobId, all, workbook);
          if (workbook && store.currentJobId() === jobId) showFromStart(workbook, 'kgd');
          return workbook;
        } catch (failure) {
          // The server may have made the new one all the same. Until a further attempt the one before counts.
          const old = before();
          if (old) queueSave(auth, jobId, old);
          throw failure;
        }
      };
      await replaceStored(
        auth,
        jobId,
        () => holdPageDuring(rebuild),
        (workbook) => workbook,
      );
      // Lists chosen during the run are still to be added.
      setFiles((old) => withoutListsOf(old, files));
      sessions.refreshJobs();
    }, 'Ошибка добавления УЛ');

  /** Other files bring another preview. */
  const mayRebuild = () => {
    const workbook = isPreviewed && built.current && store.current();
    return !workbook || workbook === built.current?.workbook || askUser(REBUILD_QUESTION);
  };

  /** Also the one that is still opening. */
  const closeSession = () => {
    sessions.beginOperation();
    store.openSession(null);
  };

  return {
    uploadProgress,
    previewing: previewing && isPreviewed,
    handleOtpravkaChange: (chosen: readonly File[]) => {
      if (!mayRebuild()) return;
      setFiles((old) => ({ ...old, otpravkaFile: chosen[0] ?? null }));
      closeSession();
      if (!chosen[0]) store.show(null);
      store.setCollapsed(false);
      setPageError(null);
    },
    addUlFiles: (chosen: readonly File[], priority: 1 | 2) => {
      if (chosen.length === 0 || !mayRebuild()) return;
      const list = priority === 1 ? 'ulPrio1' : 'ulPrio2';
      const added = chosen.map((file) => ({ id: randomId(12), file }));
      setFiles((old) => ({ ...old, [list]: [...old[list], ...added] }));
      if (session === null) store.setCollapsed(false);
      setPageError(null);
    },
    removeUl: (id: string) => {
      if (!mayRebuild()) return;
      const without = (lists: ChosenFiles['ulPrio1']) => lists.filter((entry) => entry.id !== id);
      setFiles((old) => ({ ...old, ulPrio1: without(old.ulPrio1), ulPrio2: without(old.ulPrio2) }));
      closeSession();
      store.setCollapsed(false);
      setPageError(null);
    },
    handleProcess,
    handleAddUlToSession,
    canProcess: session === null && otpravkaFile !== null && hasLists(files) && !isBusy,
    canAddUlToSession: session !== null && hasLists(files) && !isBusy,
  };
}
