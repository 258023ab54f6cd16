import { useCallback, useEffect, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { failureText } from '@/lib/http/errorTexts';
import type { CarryOn } from '../../sectionTypes';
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

interface Progress {
  job: SummarySendJob | null;
  /** The running mailing's entry of the journal. */
  log: SummaryDispatchLog | null;
}

const NOTHING_RUNS: Progress = { job: null, log: null };

/**
 * The portion of letters that is being sent. Each request sends one: the next has to wait until it was answered, also when the
 * section was closed and opened again meanwhile.
 */
let portion: Promise<boolean> | null = null;

/**
 * Rules, running mailing and journal, as the back end tells them. While letters go out they are followed here, and the
 * console has the next ones sent, also when the section is closed.
 */
export function useMailingStatus(auth: AuthRecord, carryOn: CarryOn) {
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
      return null;
    }
  }, [auth, hearLogs]);

  /** Gives whether the journal knows of a mailing on its way. */
  const loadSummaryLogs = useCallback(async () => {
    const loaded = await fetchLogs();
    const isRunning = loaded?.some((log) => log.isRunning) ?? false;
    if (isRunning) await refreshSummaryStatus();
    return isRunning;
  }, [fetchLogs, refreshSummaryStatus]);

  const poll = useCallback(() => Promise.all([refreshSummaryStatus(), fetchLogs()]), [refreshSummaryStatus, fetchLogs]);

  /** Gives whether there are more letters to send, as far as anybody knows. */
  const continueSummaryMailing = useCallback(() => {
    const sendPortion = async () => {
      const request = nextRequest();
      const answer = await continueMailing(auth).catch(() => null);
      if (!answer) return true;
      const { job, isRunning } = answer;
      applyStatus(request, { config: null, job: job === undefined && !isRunning ? null : job });
      return (await loadSummaryLogs()) || isRunning;
    };
    portion ??= sendPortion().finally(() => {
      portion = null;
    });
    return portion;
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
    carryOn(continueSummaryMailing);
    const polling = repeat(poll, POLL_MS);
    return () => clearInterval(polling);
  }, [isRunning, loadSummaryLogs, continueSummaryMailing, poll, carryOn]);

  const isOver = logs !== null && !isRunning;
  useEffect(() => {
    if (isOver) carryOn(null);
  }, [isOver, carryOn]);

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
