import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLatest, useLatestLoad } from '@/lib/async/latest';
import { askUser } from '@/lib/browser/ask';
import { useToday } from '@/lib/dates/useToday';
import {
  deleteReturnsJob,
  listReturnsJobs,
  loadReturnsJob,
  type ReturnsSession,
  renameReturnsJob,
} from '../returnsClient';
import { replaceStored, requireSaved, settleSaves, unsavedWorkbook } from '../saveQueue';
import { type ChosenFiles, NO_FILES, withoutListsOf } from '../upload/chosenFiles';
import { rebuildSession } from '../upload/rebuildSession';
import type { ReturnsStore } from '../useReturnsStore';

export function returnsSessionTitle({ title, otpravka_filename, id }: ReturnsSession): string {
  return title.trim() || otpravka_filename || `Сессия ${id}`;
}

const NONE: readonly ReturnsSession[] = [];

/** After which yesterday's session is opened anew, where that has failed. */
const REOPENING_PAUSE_MS = 15_000;

interface GivenTitles {
  since: readonly ReturnsSession[] | null;
  titles: Readonly<Record<string, string>>;
}

export type ReturnsSessions = ReturnType<typeof useReturnsSessions>;

interface SessionsInputs {
  store: ReturnsStore;
  files: ChosenFiles;
  setFiles: (update: (old: ChosenFiles) => ChosenFiles) => void;
}

/** The saved sessions, one of which can be open. The newest opens by itself. */
export function useReturnsSessions({ store, files, setFiles }: SessionsInputs) {
  const { auth, setPageError, fail } = store;
  const list = useLatestLoad(() => listReturnsJobs(auth), [auth]);
  /** Names given here since the list was loaded. */
  const [given, setGiven] = useState<GivenTitles>({ since: null, titles: {} });
  if (given.since !== list.data) setGiven({ since: list.data, titles: {} });
  const jobs = (list.data ?? NONE).map((job) => ({ ...job, title: given.titles[job.id] ?? job.title }));
  const [loadingJobId, setLoadingJobId] = useState<string | null>(null);
  const [renamingJobId, setRenamingJobId] = useState<string | null>(null);
  const begin = useLatest();
  const endOpening = useRef<() => void>(() => undefined);
  const hasBegun = useRef(false);

  /** Whatever is still opening no longer counts. Gives a test that turns false with the next operation. */
  const beginOperation = () => {
    hasBegun.current = true;
    endOpening.current();
    endOpening.current = () => undefined;
    setLoadingJobId(null);
    return begin();
  };

  /** What the server has of the session. Files without a result are put together first. */
  const fetchJob = async (jobId: string, isCurrent: () => boolean) => {
    const reply = await loadReturnsJob(auth, jobId);
    // A result that has not arrived is still there.
    const hasResult = reply.workbook !== null || reply.job.has_workbook;
    if (hasResult || reply.files.length === 0 || unsavedWorkbook(auth, jobId) || !isCurrent()) return reply;
    const rebuild = () => rebuildSession(auth, jobId);
    await replaceStored(auth, jobId, rebuild, ({ workbook }) => workbook);
    await settleSaves(auth, jobId);
    return isCurrent() ? loadReturnsJob(auth, jobId) : reply;
  };

  /** Takes the files away that were chosen before. Packing lists chosen since are for this session. */
  const loadJob = async (jobId: string, chosenBefore = files) => {
    const isCurrent = beginOperation();
    setPageError(null);
    setLoadingJobId(jobId);
    endOpening.current = store.startBusy();
    store.openSession(null);
    store.show(null);
    try {
      // What is still on its way would be missing in the answer.
      await settleSaves(auth, jobId);
      if (!isCurrent()) return;
      const reply = await fetchJob(jobId, isCurrent);
      if (!isCurrent()) return;
      // Edits that the server keeps refusing are worth more than what it has.
      const workbook = unsavedWorkbook(auth, jobId) ?? (await store.readWorkbook(reply));
      if (!isCurrent()) return;
      if (!workbook && (reply.job.has_workbook || reply.job.status === 'ready')) {
        throw new Error('Не удалось загрузить сохранённый результат сессии. Повторите открытие.');
      }
      store.setActiveTab('itog');
      store.setCollapsed(false);
      store.setCustomsOpen(workbook?.tdPrepared !== undefined);
      store.openSession({ jobId, files: reply.files });
      store.show(workbook);
      setFiles((old) => ({ ...withoutListsOf(old, chosenBefore), otpravkaFile: null }));
      if (reply.job.error_message) setPageError(reply.job.error_message);
    } catch (failure) {
      if (isCurrent()) fail(failure, 'Ошибка загрузки сессии');
    }
    if (isCurrent()) beginOperation();
  };

  const handleDeleteJob = async (jobId: string) => {
    if (!askUser('Удалить сессию и все файлы из БД?')) return;
    // One that is still opening is given up; one that is being made out of files goes on.
    if (loadingJobId !== null) beginOperation();
    const openJobId = store.currentJobId();
    try {
      await replaceStored(auth, jobId, () => deleteReturnsJob(auth, jobId));
      // Also when something else has been begun meanwhile: the session is gone.
      if (store.currentJobId() === jobId) {
        store.openSession(null);
        store.show(null);
        store.setCollapsed(false);
      }
      setRenamingJobId((old) => (old === jobId ? null : old));
      list.reload();
    } catch (failure) {
      if (store.currentJobId() === openJobId) fail(failure, 'Ошибка удаления');
    }
  };

  /** Tells whether the name was taken over. The field closes itself: by then another may have been opened. */
  const saveRenameJob = async (jobId: string, draft: string): Promise<boolean> => {
    if (!draft.trim()) {
      setPageError('Введите название сессии');
      return false;
    }
    try {
      const title = await renameReturnsJob(auth, jobId, draft);
      setGiven(({ since, titles }) => ({ since, titles: { ...titles, [jobId]: title } }));
      // One that is on its way would bring the old name.
      list.reload();
      setPageError(null);
      return true;
    } catch (failure) {
      fail(failure, 'Ошибка переименования');
      return false;
    }
  };

  // Whoever has chosen files or a session by now is not interrupted. What was drawn last may not know of it yet.
  const openNewest = useEffectEvent(() => {
    if (!list.data || hasBegun.current) return;
    hasBegun.current = true;
    const [newest] = list.data;
    // Nobody has asked for it: packing lists that were chosen before stay, too.
    if (newest) void loadJob(String(newest.id), NO_FILES);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as soon as there is a list
  useEffect(() => openNewest(), [list.data]);

  const today = useToday();
  const shownOn = useRef(today);
  const openAnew = useEffectEvent(async (day: string) => {
    const jobId = store.currentJobId();
    const before = shownOn.current;
    if (before === day || (jobId && unsavedWorkbook(auth, jobId))) return;
    shownOn.current = day;
    if (jobId === null) return;
    try {
      // A device wakes up before its network does.
      await listReturnsJobs(auth);
      // A field hands over what is typed in it when it is left.
      if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
      await requireSaved(auth, jobId);
      if (store.currentJobId() === jobId) await loadJob(jobId, NO_FILES);
    } catch {
      shownOn.current = before;
    }
  });
  // Colleagues have gone on with it since yesterday, until somebody is back at this page: the next edit here would put the
  // old state in the place of theirs.
  useEffect(() => {
    if (store.isBusy) return;
    const open = () => void (document.hasFocus() && openAnew(today));
    open();
    window.addEventListener('focus', open);
    const timer = setInterval(open, REOPENING_PAUSE_MS);
    return () => {
      window.removeEventListener('focus', open);
      clearInterval(timer);
    };
  }, [today, store.isBusy]);

  return {
    jobs,
    loadingJobs: list.loading,
    jobsError: list.error,
    refreshJobs: list.reload,
    loadingJobId,
    loadJob,
    handleDeleteJob,
    renamingJobId,
    startRenameJob: (jobId: string | null) => {
      setRenamingJobId(jobId);
      setPageError(null);
    },
    saveRenameJob,
    beginOperation,
  };
}
