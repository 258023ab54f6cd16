import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText } from '@/lib/http/errorTexts';
import {
  continueMailing,
  fetchSummaryLogs,
  fetchSummaryStatus,
  NO_STORED_CONFIG,
  type SummaryCronConfig,
  type SummaryStatus,
} from './summaryMailingApi';
import type { SummaryDispatchLog, SummarySendJob } from './summaryModel';
import { nextRequest, useHeard } from './useHeard';

const POLL_MS = 4_000;
const CONTINUE_MS = 20_000;

interface Progress {
  job: SummarySendJob | null;
  /** The running mailing's entry of the journal. */
  log: SummaryDispatchLog | null;
}

const NOTHING_RUNS: Progress = { job: null, log: null };

/** Rules, running mailing and journal, as the back end tells them. While letters go out they are followed, and driven on. */
export function useMailingStatus(auth: AuthRecord) {
  const [config, hearConfig] = useHeard<SummaryCronConfig | null>(null);
  const [configError, setConfigError] = useState<string | null>(null);
  const [progress, hearProgress] = useHeard(NOTHING_RUNS);
  const [logs, hearLogs] = useHeard<readonly SummaryDispatchLog[] | null>(null);
  const [journalError, setJournalError] = useState<string | null>(null);

  /** Takes over what an answer tells; what it says nothing of stays. */
  const applyStatus = useCallback(
    (request: number, { config, job }: SummaryStatus) => {
      if (config) hearConfig(request, config);
      if (job !== undefined) hearProgress(request, (old) => (job ? { ...old, job } : NOTHING_RUNS));
    },
    [hearConfig, hearProgress],
  );

  const refreshSummaryStatus = useCallback(async () => {
    const request = nextRequest();
    try {
      const { config, job = null, activeLog } = await fetchSummaryStatus(auth);
      hearProgress(request, { job, log: activeLog });
      hearConfig(request, (known) => config ?? known ?? NO_STORED_CONFIG);
      setConfigError(null);
    } catch (failure) {
      setConfigError(failureText(failure));
    }
  }, [auth, hearConfig, hearProgress]);

  const fetchLogs = useCallback(async () => {
    const request = nextRequest();
    try {
      const loaded = await fetchSummaryLogs(auth);
      hearLogs(request, loaded);
      setJournalError(null);
      return loaded;
    } catch (failure) {
      setJournalError(failureText(failure));
      return [];
    }
  }, [auth, hearLogs]);

  const loadSummaryLogs = useCallback(async () => {
    const loaded = await fetchLogs();
    if (loaded.some(({ isRunning }) => isRunning)) await refreshSummaryStatus();
  }, [fetchLogs, refreshSummaryStatus]);

  const poll = useCallback(() => Promise.all([refreshSummaryStatus(), fetchLogs()]), [refreshSummaryStatus, fetchLogs]);

  // Each call sends a portion of the letters: a second one has to wait until the first has answered.
  const portion = useRef<Promise<void> | null>(null);
  const continueSummaryMailing = useCallback(() => {
    const sendPortion = async () => {
      const request = nextRequest();
      const answer = await continueMailing(auth).catch(() => null);
      if (!answer) return;
      const { job, isRunning } = answer;
      applyStatus(request, { config: null, job: job === undefined && !isRunning ? null : job });
      await loadSummaryLogs();
    };
    portion.current ??= sendPortion().finally(() => {
      portion.current = null;
    });
    return portion.current;
  }, [auth, applyStatus, loadSummaryLogs]);

  const journal = useMemo(() => withActiveLog(logs ?? [], progress.log), [logs, progress.log]);
  const runningLog = journal.find(({ isRunning }) => isRunning) ?? null;
  const running = progress.job ?? runningLog;
  const isRunning = running !== null;

  useEffect(() => void refreshSummaryStatus(), [refreshSummaryStatus]);

  // Hangs on whether letters go out, not on how many: each poll would start the next portion.
  useEffect(() => {
    if (!isRunning) {
      void loadSummaryLogs();
      return;
    }
    void continueSummaryMailing();
    const polling = repeat(poll, POLL_MS);
    const driving = repeat(continueSummaryMailing, CONTINUE_MS);
    return () => {
      clearInterval(polling);
      clearInterval(driving);
    };
  }, [isRunning, loadSummaryLogs, continueSummaryMailing, poll]);

  return {
    config,
    configError,
    journal,
    journalLoading: logs === null && journalError === null,
    journalError,
    /** How far the mailing has come that is on its way. */
    running,
    applyStatus,
    refreshSummaryStatus,
    loadSummaryLogs,
    continueSummaryMailing,
  };
}

/** Runs the job again and again, but not before its last run has ended. */
function repeat(job: () => Promise<unknown>, milliseconds: number) {
  let busy = false;
  return setInterval(async () => {
    if (busy) return;
    busy = true;
    await job();
    busy = false;
  }, milliseconds);
}

function withActiveLog(logs: readonly SummaryDispatchLog[], active: SummaryDispatchLog | null) {
  return active ? [active, ...logs.filter(({ id }) => id !== active.id)] : logs;
}
