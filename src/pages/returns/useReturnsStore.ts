import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { mergeTdIntoWorkbook } from '@/lib/returns/customsMerge';
import { normalizeReturnsWorkbook } from '@/lib/returns/normalize';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import type { ReturnsCarrier } from './customs/carriers';
import {
  fetchReturnsSheet,
  isConflictFailure,
  listReturnsCarriers,
  type ReturnsJobReply,
  type ReturnsSourceFile,
} from './returnsClient';
import { queueSave, settleSaves, useSaveRefusal } from './saveQueue';

/** The saved session that is open, with the files that it was made of. */
export interface OpenSession {
  jobId: string;
  files: readonly ReturnsSourceFile[];
}

const NO_CARRIERS: readonly ReturnsCarrier[] = [];

export type ReturnsStore = ReturnType<typeof useReturnsStore>;

/** What the parts of the page share: the workbook on the screen and the session that it belongs to. */
export function useReturnsStore({ login, password }: AuthRecord) {
  const auth = useMemo(() => ({ login, password }), [login, password]);
  const [session, setSession] = useState<OpenSession | null>(null);
  const [workbook, setWorkbook] = useState<ReturnsWorkbook | null>(null);
  const [activeTab, setActiveTab] = useState('itog');
  const [isCollapsed, setCollapsed] = useState(false);
  const [isCustomsOpen, setCustomsOpen] = useState(false);
  const [pageError, setPageError] = useState<string | null>(null);
  const [running, setRunning] = useState<ReadonlySet<symbol>>(new Set());
  const carriers = useLatestLoad(() => listReturnsCarriers(auth), [auth]);

  // Whatever goes on after an answer starts from these, not from what was drawn when it began.
  const latest = useRef<{ workbook: ReturnsWorkbook | null; session: OpenSession | null }>({
    workbook: null,
    session: null,
  });
  const current = useCallback(() => latest.current.workbook, []);
  const currentJobId = useCallback(() => latest.current.session?.jobId ?? null, []);
  /** Shows a workbook without saving it. */
  const show = useCallback((next: ReturnsWorkbook | null) => {
    latest.current.workbook = next;
    setWorkbook(next);
  }, []);
  const openSession = useCallback((next: OpenSession | null) => {
    latest.current.session = next;
    setSession(next);
  }, []);
  const fail = useCallback((failure: unknown, fallback?: string) => setPageError(failureText(failure, fallback)), []);

  /** Shows an edited workbook and has it saved. The customs texts are kept, whatever the edit knew of them. */
  const apply = useCallback(
    (next: ReturnsWorkbook, pauseMs?: number) => {
      const before = latest.current.workbook;
      const merged = before ? mergeTdIntoWorkbook(before, next) : next;
      show(merged);
      const jobId = currentJobId();
      if (jobId !== null) queueSave(auth, jobId, merged, pauseMs);
    },
    [auth, show, currentJobId],
  );

  const jobId = session?.jobId;
  const refusal = useSaveRefusal(auth, jobId);
  // The status beside the title tells of conflicts.
  const saveError = refusal && !isConflictFailure(refusal) ? failureText(refusal, 'Ошибка сохранения в БД') : null;
  // What the server has refused gets another chance on leaving.
  useEffect(() => () => void (jobId && settleSaves(auth, jobId)), [auth, jobId]);

  /** Marks the page as busy until the given function is called. */
  const startBusy = useCallback(() => {
    const run = Symbol('run');
    setRunning((old) => new Set(old).add(run));
    return () => setRunning((old) => new Set([...old].filter((other) => other !== run)));
  }, []);

  /** Runs a job while the page is busy. It may go on until `isOpen` turns false: then another session is on the screen. */
  const runBusy = async (job: (isOpen: () => boolean) => Promise<void>, fallback: string) => {
    const startedIn = currentJobId();
    const isOpen = () => currentJobId() === startedIn;
    const endBusy = startBusy();
    setPageError(null);
    try {
      await job(isOpen);
    } catch (failure) {
      if (isOpen()) fail(failure, fallback);
    }
    endBusy();
  };

  /** The workbook of a server's answer, whole: a large itog comes in an answer of its own. */
  const readWorkbook = useCallback(
    async (reply: ReturnsJobReply): Promise<ReturnsWorkbook | null> => {
      const { workbook: stored, job } = reply;
      if (!stored) return null;
      const sheets = await Promise.all(
        stored.sheets.map((sheet) =>
          sheet.id === 'itog' && sheet.itogDeferred ? fetchReturnsSheet(auth, String(job.id), 'itog') : sheet,
        ),
      );
      return mergeTdIntoWorkbook(stored, normalizeReturnsWorkbook({ ...stored, sheets }));
    },
    [auth],
  );

  return {
    auth,
    session,
    openSession,
    currentJobId,
    workbook,
    current,
    show,
    apply,
    activeTab,
    setActiveTab,
    isCollapsed,
    setCollapsed,
    isCustomsOpen,
    setCustomsOpen,
    pageError: pageError ?? saveError,
    setPageError,
    fail,
    isBusy: running.size > 0,
    startBusy,
    runBusy,
    readWorkbook,
    carriers: carriers.data ?? NO_CARRIERS,
    carriersLoading: carriers.loading,
    carriersError: carriers.error,
    reloadCarriers: carriers.reload,
  };
}
